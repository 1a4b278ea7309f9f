/** As far as lists and menus keep from the edges of the screen anyway. */
const GAP_PX = 5

/**
 * The `collisionPadding` with which lists and menus open clear of the phone's bars. It is measured anew whenever one is
 * drawn: the bars change when the phone is turned, or its keyboard opens.
 */
export const clearOfBars = {
  get top() {
    return measure('Top')
  },
  get right() {
    return measure('Right')
  },
  get bottom() {
    return measure('Bottom')
  },
  get left() {
    return measure('Left')
  },
}

function measure(side: 'Top' | 'Right' | 'Bottom' | 'Left'): number {
  const app = document.getElementById('root') as HTMLElement
  return GAP_PX + Number.parseFloat(getComputedStyle(app)[`scrollPadding${side}`])
}
