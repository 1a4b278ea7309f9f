/** A browser's own bars may lie over the page, too, but no keyboard is so low. */
const MIN_PX = 100

/** The height that was seen last. */
let shown = 0

/**
 * iPhones, and the app on Android 16, lay the keyboard over the page; other phones make the page smaller. Here the app
 * shrinks to what is still seen: `contain` makes its `fixed` parts keep to it.
 */
function makeRoom(view: VisualViewport): void {
  const { activeElement, body, documentElement } = document
  const app = document.getElementById('root')
  if (!app) return
  const height = view.height * view.scale
  const hasChanged = height !== shown
  shown = height
  const isCovered = documentElement.clientHeight - height > MIN_PX
  app.style.height = isCovered ? `${height}px` : ''
  app.style.contain = isCovered ? 'paint' : ''
  app.style.translate = isCovered && !isZoomed(view) ? `0 ${view.offsetTop}px` : ''
  app.style.setProperty('--bottom-bar', isCovered ? '0px' : '')
  // Styles leave out what the user can do without while typing.
  const hasLittle = height < 15 * Number.parseFloat(getComputedStyle(documentElement).fontSize)
  const isLow = body.toggleAttribute('data-low', hasLittle && activeElement?.matches('input, textarea'))
  if (!hasChanged) return
  if (isCovered || isLow) activeElement?.scrollIntoView({ block: 'nearest' })
  // An open list has been placed already, by the room that there was before.
  window.dispatchEvent(new Event('resize'))
}

/** Who has zoomed in moves the view, not the page. */
const isZoomed = ({ scale }: VisualViewport) => scale > 1.01

const view = window.visualViewport
for (const event of ['resize', 'scroll'])
  view?.addEventListener(event, () => {
    // iPhones push the page up behind the keyboard, and some leave it there.
    if (!isZoomed(view)) scrollTo(0, 0)
    // The event may come before the new height is known.
    requestAnimationFrame(() => makeRoom(view))
  })
