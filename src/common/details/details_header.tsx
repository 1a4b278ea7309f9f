import { type RefObject, useEffect, useRef, useState } from 'react'
import { useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { useRoute } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { Late } from '../custom_widgets/late'
import { withHeader } from '../custom_widgets/with_header'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { BackIcon } from '../res/icons'
import styles from './details_header.module.css'
import type { RecordPage } from './record_page'

interface Props {
  page: RecordPage
  scroller: RefObject<HTMLElement | null>
}

/** Who or what the record is. Its first line stays in view while the page is scrolled. */
export function DetailsHeader({ page, scroller }: Props) {
  const route = useRoute()
  const record = useBloc(RecordDetailsBloc)
  const columns = useWatched(EntityColumnsBloc)
  const { kind } = useBlocState(record)
  const isKnown = kind === 'Success' || record.getFullName() !== ''
  const { top, isExpanded } = useExpanded(scroller)
  const lines = kind === 'Success' ? page.getLines(record).filter(({ value }) => value) : []
  return (
    <>
      <div ref={top} className={styles.top} />
      <header className={styles.header} data-expanded={isExpanded}>
        <div className={styles.bar}>
          <InkWellIconButton icon={BackIcon} label={S.app_button_back} onTap={() => route.close()} />
          {isKnown ? (
            <>
              {page.Picture ? (
                <page.Picture />
              ) : (
                <span aria-hidden className={styles.initials}>
                  {record.getInitials()}
                </span>
              )}
              <div className={styles.name}>
                <h1>{page.getTitle?.(record) ?? record.getFullName()}</h1>
                {page.hasNumber && (
                  <p className={styles.number}>
                    {`#${record.id}`}
                    {page.Badge && (
                      <span className={styles.badge}>
                        <page.Badge />
                      </span>
                    )}
                  </p>
                )}
              </div>
            </>
          ) : (
            kind !== 'Error' && (
              <Late>
                <NameLoader />
              </Late>
            )
          )}
        </div>
        <div className={styles.lines}>
          {lines.map(({ column, value }) => (
            <p key={column}>{withHeader(columns.getColumnHeader(column), value)}</p>
          ))}
        </div>
      </header>
    </>
  )
}

function NameLoader() {
  return (
    <AppDefaultShimmer>
      <div className={styles.loader}>
        <i />
        <b />
        <b />
      </div>
    </AppDefaultShimmer>
  )
}

/** Whether the page is scrolled so little that there is room for all lines. */
function useExpanded(scroller: RefObject<HTMLElement | null>) {
  const top = useRef<HTMLDivElement>(null)
  const [isExpanded, setExpanded] = useState(true)
  useEffect(() => {
    const watch = new IntersectionObserver(
      (changes) => {
        const { rootBounds, isIntersecting = true } = changes.at(-1) ?? {}
        // While another page covers this one, nothing is in view.
        if (rootBounds?.height) setExpanded(isIntersecting)
      },
      { root: scroller.current },
    )
    if (top.current) watch.observe(top.current)
    return () => watch.disconnect()
  }, [scroller])
  return { top, isExpanded }
}
