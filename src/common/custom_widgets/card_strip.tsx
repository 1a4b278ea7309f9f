import { type FocusEvent, type ReactNode, type UIEvent, useId, useState } from 'react'
import type { UiState } from '../../core/bloc/states_events'
import { S } from '../../texts/l10n'
import { AppDefaultShimmer } from './app_default_shimmer'
import styles from './card_strip.module.css'
import { LoadAgain } from './load_again'

interface Props<Item extends { id: number }> {
  title: string
  outcome: UiState<readonly Item[]>
  onRetry: () => void
  onViewAll: () => void
  /** Stands in place of the cards when there are none. */
  empty: ReactNode
  /** Draws a card. */
  children: (item: Item) => ReactNode
}

/** Cards that the user swipes through one by one. It keeps its height, whatever comes of the request. */
export function CardStrip<Item extends { id: number }>(props: Props<Item>) {
  const { title, outcome, onRetry, onViewAll, empty, children } = props
  const titleId = useId()
  const [index, setIndex] = useState(0)
  if (outcome.kind === 'Default' || outcome.kind === 'Progress')
    return (
      <AppDefaultShimmer>
        <CardStripLoader />
      </AppDefaultShimmer>
    )
  const count = outcome.kind === 'Success' ? outcome.data.length : 0

  function countCards({ currentTarget }: UIEvent) {
    const { scrollLeft, scrollWidth, clientWidth } = currentTarget
    const way = scrollWidth - clientWidth
    if (way > 0) setIndex(Math.round((scrollLeft / way) * (count - 1)))
  }

  return (
    <section aria-labelledby={titleId} className={styles.strip}>
      <header className={styles.head}>
        <h2 id={titleId}>{title}</h2>
        {outcome.kind === 'Success' && (
          <span className={styles.number}>
            {count ? `( ${Math.min(index, count - 1) + 1}/${count} )` : '(0)'}
          </span>
        )}
        <button type="button" onClick={onViewAll}>
          {S.pendingActivities_label_viewAll}
        </button>
      </header>
      {outcome.kind === 'Error' ? (
        <LoadAgain error={outcome.error} onPressed={onRetry} />
      ) : count ? (
        // biome-ignore lint/a11y/noStaticElementInteractions: it only scrolls to what keys have focused
        <div
          // biome-ignore lint/a11y/noNoninteractiveTabindex: cards without buttons are scrolled by keys, too
          tabIndex={0}
          className={styles.cards}
          onScroll={countCards}
          onFocus={showCard}
        >
          {outcome.data.map((item) => (
            <div key={item.id} className={styles.place}>
              {children(item)}
            </div>
          ))}
        </div>
      ) : (
        <div className={styles.empty}>{empty}</div>
      )}
    </section>
  )
}

/** Of a card that keys focus, browsers show no more than the edge, and the strip snaps back from that. */
function showCard({ target }: FocusEvent) {
  if (target.matches(':focus-visible'))
    target.closest(`.${styles.place}`)?.scrollIntoView({ block: 'nearest', inline: 'start' })
}

/** Grey shapes, as high as the strip. */
export function CardStripLoader() {
  return (
    <div className={`${styles.strip} ${styles.loader}`}>
      <i />
      <b />
    </div>
  )
}
