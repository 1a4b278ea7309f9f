import {
  memo,
  type ReactElement,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { flushSync } from 'react-dom'
import { same } from '../../core/utils/same'
import styles from './near_rows.module.css'

interface Props<Row> {
  rows: readonly Row[]
  /** They stand at its very top. */
  scroller: RefObject<HTMLElement | null>
  children: (row: Row) => ReactElement
}

/** So many rows come into view and leave it together: one by one, the list would be drawn anew in every frame. */
const GROUP = 5

/** So far beyond the view there are rows, in px: a phone scrolls before it asks for what to show. */
const AHEAD = 300

/** Draws the rows in view and a few around them. Space stands in for all others, so their number costs nothing. */
export function NearRows<Row>({ rows, scroller, children }: Props<Row>) {
  const groups = useRef<HTMLDivElement>(null)
  const [tops] = useState(() => new Tops())
  /** The height makes the space right as soon as it is known how high rows are. */
  const [near, setNear] = useState({ first: 0, end: 3, height: 0 })
  const count = Math.ceil(rows.length / GROUP)
  const end = Math.min(near.end, count)
  const first = Math.min(near.first, end)

  /** Gives what should be drawn, unless that is what is drawn already. */
  const look = useEffectEvent(() => {
    const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {}
    if (!clientHeight) return
    const drawn = groups.current?.children ?? []
    for (let i = 0; i < drawn.length; i++)
      tops.setHeight(first + i, drawn[i]?.getBoundingClientRect().height ?? 0)
    const next = {
      first: tops.groupAt(scrollTop - AHEAD),
      end: tops.groupAt(scrollTop + clientHeight + AHEAD) + 1,
      height: tops.of(1),
    }
    return same(next, near) ? undefined : next
  })
  // Where rows turn out lower than was expected, there is room for more of them.
  useLayoutEffect(() => {
    const next = look()
    if (next) setNear(next)
  })
  useEffect(() => {
    const list = scroller.current
    function follow() {
      const next = look()
      if (!next) return
      const hadFocus = groups.current?.contains(document.activeElement)
      // At once, or a jump would show an empty list for a moment.
      flushSync(() => setNear(next))
      // The row with the focus may be gone, but not what keys do: they scroll the list.
      if (hadFocus && !groups.current?.contains(document.activeElement)) list?.focus({ preventScroll: true })
    }
    const resizing = new ResizeObserver(follow)
    if (list) resizing.observe(list)
    list?.addEventListener('scroll', follow)
    return () => {
      resizing.disconnect()
      list?.removeEventListener('scroll', follow)
    }
  }, [scroller])

  const drawn: ReactElement[] = []
  for (let group = first; group < end; group++)
    drawn.push(
      <div key={group} className={styles.group}>
        <Rows rows={rows.slice(group * GROUP, (group + 1) * GROUP)}>{children}</Rows>
      </div>,
    )
  return (
    <>
      <div className={styles.space} style={{ height: Math.round(tops.of(first)) }} />
      <div ref={groups}>{drawn}</div>
      <div style={{ height: Math.round(tops.of(count) - tops.of(end)) }} />
    </>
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

/** Where the groups begin. Those that have not been drawn yet are taken to be as high as the first one. */
class Tops {
  readonly #tops = [0]

  setHeight(group: number, height: number): void {
    const end = this.of(group) + height
    const shift = end - (this.#tops[group + 1] ?? end)
    this.#tops[group + 1] = end
    if (!shift) return
    for (let next = group + 2; next < this.#tops.length; next++)
      this.#tops[next] = (this.#tops[next] ?? 0) + shift
  }

  of(group: number): number {
    const [, height = 0] = this.#tops
    // Before the first one has been drawn, nothing is known.
    if (height) while (this.#tops.length <= group) this.#tops.push((this.#tops.at(-1) ?? 0) + height)
    return this.#tops[group] ?? 0
  }

  groupAt(top: number): number {
    const height = this.of(1)
    if (!height) return 0
    let group = Math.max(0, Math.floor(top / height))
    while (group > 0 && this.of(group) > top) group--
    while (this.of(group + 1) <= top) group++
    return group
  }
}
