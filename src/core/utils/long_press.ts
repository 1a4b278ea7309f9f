/** Where the finger, the mouse or the focus is, in the window. */
export interface Point {
  x: number
  y: number
}

const LONG_MS = 500
const STILL_PX = 10

/**
 * Tells of a finger that stays on a part of the page, of the right mouse button and of the menu key. `onPressed` returns
 * whether something opens: then lifting the finger is no tap, and the browser shows no menu of its own.
 */
export function listenToLongPress(
  part: HTMLElement,
  onPressed: (target: Element, point: Point) => boolean,
): () => void {
  const watch = new AbortController()
  const { signal } = watch
  let finger: (Point & { hasOpened: boolean }) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function leave() {
    clearTimeout(timer)
    finger = undefined
  }

  function press(target: EventTarget | null, point: Point): boolean {
    clearTimeout(timer)
    // iPhones send no `contextmenu` event, so every press is timed; on other phones the event may come after that.
    const hasOpened = finger?.hasOpened || onPressed(target as Element, point)
    if (finger) finger.hasOpened = hasOpened
    return hasOpened
  }

  part.addEventListener(
    'touchstart',
    ({ touches, target }) => {
      leave()
      const [touch, other] = touches
      if (!touch || other) return
      const point = { x: touch.clientX, y: touch.clientY }
      finger = { ...point, hasOpened: false }
      timer = setTimeout(() => press(target, point), LONG_MS)
    },
    { signal, passive: true },
  )
  part.addEventListener(
    'touchmove',
    ({ touches: [touch] }) => {
      if (!finger || !touch) return
      const distance = Math.hypot(touch.clientX - finger.x, touch.clientY - finger.y)
      if (distance > STILL_PX) clearTimeout(timer)
    },
    { signal, passive: true },
  )
  part.addEventListener(
    'touchend',
    (event) => {
      if (finger?.hasOpened && event.cancelable) event.preventDefault()
      leave()
    },
    { signal },
  )
  part.addEventListener('touchcancel', leave, { signal })
  part.addEventListener(
    'contextmenu',
    (event) => {
      if (press(event.target, { x: event.clientX, y: event.clientY })) event.preventDefault()
    },
    { signal },
  )
  return () => {
    leave()
    watch.abort()
  }
}
