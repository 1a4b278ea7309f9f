import { Tabs } from '@base-ui/react/tabs'
import type { IconNode } from 'lucide'
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { Icon } from '../icon'
import styles from './detail_tabs_layout.module.css'

export interface DetailTab<Kind extends string> {
  kind: Kind
  label: string
  icon: IconNode
  /** Drawn when the tab is first selected, and from then on. */
  page: ReactNode
  /** Stands behind the chips while the tab is selected. */
  menu?: ReactNode
}

interface Props<Kind extends string> {
  tabs: readonly DetailTab<Kind>[]
  /** The first tab stands in for one that isn't there. */
  selected: Kind
  onSelected: (kind: Kind) => void
  /** Chips show their label only while they are selected; the tabs of folders always do. */
  look?: 'chips' | 'folders'
}

/** A row of chips over pages, which are changed by a tap on a chip or by a swipe. They fill the height that they are given. */
export function DetailTabsLayout<Kind extends string>(props: Props<Kind>) {
  const { tabs, selected, onSelected, look = 'chips' } = props
  const current = tabs.find(({ kind }) => kind === selected) ?? tabs[0]
  const [seen, setSeen] = useState<readonly Kind[]>([])
  if (current && !seen.includes(current.kind)) setSeen([...seen, current.kind])
  const pages = usePages(current ? tabs.indexOf(current) : 0, (index) => {
    const tab = tabs[index]
    if (tab) onSelected(tab.kind)
  })

  return (
    <Tabs.Root value={current?.kind ?? null} onValueChange={onSelected} className={styles.layout}>
      <div className={styles.bar} data-look={look}>
        <Tabs.List activateOnFocus className={styles.chips}>
          {tabs.map(({ kind, label, icon }) => (
            <Tabs.Tab
              key={kind}
              ref={kind === current?.kind ? intoView : undefined}
              value={kind}
              aria-label={label}
              className={styles.chip}
            >
              <Icon shape={icon} size={18} />
              {(look === 'folders' || kind === current?.kind) && <span>{label}</span>}
            </Tabs.Tab>
          ))}
        </Tabs.List>
        {current?.menu}
      </div>
      <div {...pages} className={styles.pages}>
        {tabs.map(({ kind, page }) => (
          // Out of view, a page can be swiped in, but keys and screen readers don't reach it.
          <Tabs.Panel key={kind} value={kind} keepMounted hidden={false} className={styles.page}>
            {seen.includes(kind) && page}
          </Tabs.Panel>
        ))}
      </div>
    </Tabs.Root>
  )
}

/** With large texts, the chips don't all fit in. */
function intoView(chip: HTMLElement | null): void {
  const chips = chip?.parentElement
  if (!chip || !chips) return
  const { offsetLeft, offsetWidth } = chip
  const isCut =
    offsetLeft < chips.scrollLeft || offsetLeft + offsetWidth > chips.scrollLeft + chips.clientWidth
  if (isCut) chips.scrollLeft = offsetLeft
}

/** Keeps the selected page in view, and tells which one the user swipes there as soon as more than half of it is seen. */
function usePages(selected: number, onSwiped: (index: number) => void) {
  const ref = useRef<HTMLDivElement>(null)
  const shown = useRef({ index: 0, width: 0 })

  const show = useEffectEvent(() => {
    const width = ref.current?.clientWidth ?? 0
    // A page that the user swipes in is still moving, and must not be stopped.
    if (selected === shown.current.index && width === shown.current.width) return
    shown.current = { index: selected, width }
    ref.current?.scrollTo({ left: selected * width, behavior: 'instant' })
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another page is selected
  useLayoutEffect(() => show(), [selected])

  // Some iPhones go to another page when they are turned.
  useEffect(() => {
    const watch = new ResizeObserver(() => show())
    if (ref.current) watch.observe(ref.current)
    return () => watch.disconnect()
  }, [])

  function onScroll() {
    const { scrollLeft = 0, clientWidth = 0 } = ref.current ?? {}
    const { index, width } = shown.current
    const next = Math.round(scrollLeft / clientWidth)
    if (next === index || clientWidth !== width) return
    shown.current = { index: next, width }
    onSwiped(next)
  }

  return { ref, onScroll }
}
