import { Tabs } from '@base-ui/react/tabs'
import type { IconNode } from 'lucide'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { Icon } from '../icon'
import styles from './detail_tabs_layout.module.css'

export interface DetailTab<Kind extends string> {
  kind: Kind
  label: string
  icon: IconNode
  /** Drawn when the tab is first selected, and from then on. */
  page: ReactNode
}

interface Props<Kind extends string> {
  tabs: readonly DetailTab<Kind>[]
  /** The first tab stands in for one that isn't there. */
  selected: Kind
  onSelected: (kind: Kind) => void
  /** Stands behind the chips. */
  children?: ReactNode
}

/** A row of chips over pages, which are changed by a tap on a chip or by a swipe. They fill the height that they are given. */
export function DetailTabsLayout<Kind extends string>({ tabs, selected, onSelected, children }: Props<Kind>) {
  const current = tabs.find(({ kind }) => kind === selected) ?? tabs[0]
  const pages = usePages(tabs, current)
  const [seen, setSeen] = useState<readonly Kind[]>([])
  if (!current) return
  if (!seen.includes(current.kind)) setSeen([...seen, current.kind])

  function followSwipe() {
    const tab = tabs[pages.getShown()]
    if (tab && tab !== current) onSelected(tab.kind)
  }

  return (
    <Tabs.Root value={current.kind} onValueChange={onSelected} className={styles.layout}>
      <div className={styles.bar}>
        <Tabs.List activateOnFocus className={styles.chips}>
          {tabs.map(({ kind, label, icon }) => (
            <Tabs.Tab key={kind} value={kind} aria-label={label} className={styles.chip}>
              <Icon shape={icon} size={18} />
              {kind === current.kind && <span>{label}</span>}
            </Tabs.Tab>
          ))}
        </Tabs.List>
        {children}
      </div>
      <div ref={pages.place} className={styles.pages} onScroll={followSwipe}>
        {tabs.map(({ kind, page }) => (
          // A page out of view can still be swiped in, but not be reached by keys.
          <Tabs.Panel
            key={kind}
            value={kind}
            keepMounted
            hidden={false}
            tabIndex={-1}
            className={styles.page}
          >
            {seen.includes(kind) && page}
          </Tabs.Panel>
        ))}
      </div>
    </Tabs.Root>
  )
}

/** Keeps the selected page in view, whatever became of the tabs and of the width of the screen. */
function usePages<Kind extends string>(tabs: readonly DetailTab<Kind>[], current?: DetailTab<Kind>) {
  const place = useRef<HTMLDivElement>(null)
  const index = current ? tabs.indexOf(current) : 0
  const getShown = () => {
    const { scrollLeft = 0, clientWidth = 0 } = place.current ?? {}
    // A covered page has no width.
    return clientWidth ? Math.round(scrollLeft / clientWidth) : index
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a swipe has brought the page there itself
  useLayoutEffect(() => {
    const { clientWidth = 0 } = place.current ?? {}
    if (getShown() !== index) place.current?.scrollTo({ left: index * clientWidth, behavior: 'instant' })
  }, [index, tabs.length])
  return { place, getShown }
}
