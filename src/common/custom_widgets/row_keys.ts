import { type RefObject, useEffect, useEffectEvent } from 'react'

interface Options {
  scroller: RefObject<HTMLElement | null>
  /** How many rows there are, drawn or not. */
  count: number
  indexOf: (row: Element) => number
  /** Draws the row when it isn't drawn yet. */
  rowAt: (index: number) => Element | undefined
}

const KEYS = /^(Tab|Home|End|(Arrow|Page)(Up|Down))$/
const BUTTONS = 'button, a'

/**
 * Makes the rows of a feed one stop of the Tab key, from where it leads on to other buttons of the same row. Arrow and
 * page keys, Home and End lead to the other rows.
 */
export function useRowKeys(feed: RefObject<HTMLElement | null>, options: Options): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (!KEYS.test(event.key) || event.ctrlKey || event.altKey || event.metaKey) return
    const { scroller, count, indexOf, rowAt } = options
    const rows = Array.from(feed.current?.querySelectorAll('article') ?? [])
    const current = rows.find((row) => row.contains(document.activeElement))
    const rowsInView = rows.filter((row) => overlap(row, scroller.current))
    if (event.key === 'Tab') return makeOneStop(rows, current ?? lastStop(rowsInView) ?? rowsInView[0])
    const page = Math.max(1, rowsInView.length - 2)
    const steps = new Map([
      ['ArrowDown', 1],
      ['ArrowUp', -1],
      ['PageDown', page],
      ['PageUp', -page],
      ['End', count],
      ['Home', -count],
    ])
    const step = steps.get(event.key)
    if (!current || !step) return
    event.preventDefault()
    const next = rowAt(Math.max(0, Math.min(indexOf(current) + step, count - 1)))
    if (!next) return
    makeOneStop([next], next)
    stopsIn(next)[0]?.focus({ preventScroll: true })
    next.scrollIntoView({ block: 'nearest' })
  })
  useEffect(() => {
    // Also hears the Tab key that leads to the feed from elsewhere.
    window.addEventListener('keydown', press, true)
    return () => window.removeEventListener('keydown', press, true)
  }, [])
}

/** The browser looks for the next stop when the key press has been heard. */
function makeOneStop(rows: readonly Element[], stop: Element | undefined): void {
  for (const row of rows) for (const one of stopsIn(row)) one.tabIndex = row === stop ? 0 : -1
}

/** A row without anything to tap takes the focus itself. */
function stopsIn(row: Element): HTMLElement[] {
  const buttons = row.querySelectorAll<HTMLElement>(BUTTONS)
  return buttons.length ? Array.from(buttons) : [row as HTMLElement]
}

const lastStop = (rows: readonly Element[]) =>
  rows.find((row) => stopsIn(row).some((one) => one.matches('[tabindex="0"]')))

function overlap(one: Element, other: Element | null): boolean {
  const [upper, lower] = [one.getBoundingClientRect(), other?.getBoundingClientRect()]
  return lower !== undefined && upper.bottom > lower.top && upper.top < lower.bottom
}
