import { memo, type ReactElement, type Ref, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { type CustomItemComponentProps, Virtualizer } from 'virtua'
import { same } from '../../core/utils/same'
import styles from './row_feed.module.css'
import { useRowKeys } from './row_keys'

interface Props<Row> {
  rows: readonly Row[]
  label: string
  scroller: RefObject<HTMLElement | null>
  /** Other content of the scroller stands above the rows. */
  isInPage: boolean
  /** Draws an `article`. */
  children: (row: Row) => ReactElement
}

/** Rows are drawn and removed by groups: one by one, the list would change in every frame of a scroll. */
const GROUP = 5

/** Rows are drawn so many px before they come into view: a phone scrolls before it tells the page. */
const AHEAD = 400

/** Draws the rows in view and a few around them, so that a list of thousands costs little more than one of ten. */
export function RowFeed<Row>({ rows, label, scroller, isInPage, children }: Props<Row>) {
  const feed = useRef<HTMLDivElement>(null)
  const start = useStart(feed, scroller, isInPage)
  /** The group of the row that had the focus last is always drawn, or the focus would go with it. */
  const [focused, setFocused] = useState<number>()

  function indexOf(row: Element): number {
    const group = row.parentElement
    return Number(group?.dataset.group) * GROUP + Array.from(group?.children ?? []).indexOf(row)
  }

  function rowAt(index: number): Element | undefined {
    const group = Math.floor(index / GROUP)
    flushSync(() => setFocused(group))
    return feed.current?.querySelector(`[data-group="${group}"]`)?.children[index % GROUP]
  }

  useRowKeys(feed, { scroller, count: rows.length, indexOf, rowAt })
  return (
    <div
      ref={feed}
      role="feed"
      aria-label={label}
      onFocus={({ target }) => setFocused(Number(target.closest<HTMLElement>('[data-group]')?.dataset.group))}
    >
      <Virtualizer
        data={{ length: Math.ceil(rows.length / GROUP) }}
        scrollRef={scroller}
        startMargin={start}
        bufferSize={AHEAD}
        keepMounted={focused === undefined ? undefined : [focused]}
        item={Group}
      >
        {(_, index) => (
          <Rows key={index} rows={rows.slice(index * GROUP, (index + 1) * GROUP)}>
            {children}
          </Rows>
        )}
      </Virtualizer>
    </div>
  )
}

/** How many px of the page stand above the rows. That changes with what is folded there. */
function useStart(
  feed: RefObject<HTMLElement | null>,
  scroller: RefObject<HTMLElement | null>,
  isInPage: boolean,
) {
  const [start, setStart] = useState(0)
  useLayoutEffect(() => {
    const page = scroller.current
    if (!isInPage || !page) return
    const watch = new ResizeObserver(() => {
      const { top = 0 } = feed.current?.getBoundingClientRect() ?? {}
      setStart(top - page.getBoundingClientRect().top + page.scrollTop)
    })
    // Not what stands around the rows: that grows with them, and the browser would complain of a loop.
    for (let part: Element | null = feed.current; part && part !== page; part = part.parentElement)
      for (let above = part.previousElementSibling; above; above = above.previousElementSibling)
        watch.observe(above)
    return () => watch.disconnect()
  }, [feed, scroller, isInPage])
  return start
}

/** Virtua hides a group until it has measured it. That is before it is painted, so here it can take the focus at once. */
function Group({ ref, style, index, children }: CustomItemComponentProps & { ref?: Ref<HTMLDivElement> }) {
  return (
    <div
      ref={ref}
      data-group={index}
      className={styles.group}
      style={{ top: style.top, opacity: style.visibility && 0 }}
    >
      {children}
    </div>
  )
}

interface RowsProps<Row> {
  rows: readonly Row[]
  children: (row: Row) => ReactElement
}

/** Drawn anew only when one of them has changed. */
const Rows = memo(({ rows, children }: RowsProps<unknown>) => rows.map(children), same) as <Row>(
  props: RowsProps<Row>,
) => ReactElement
