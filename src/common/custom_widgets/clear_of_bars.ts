import { BETWEEN_BARS } from '../../core/navigation/navigator_view'

/**
 * The `collisionBoundary` that keeps lists and menus clear of the phone's bars. Base UI measures it whenever it places
 * one. A `collisionPadding` that changes while a list is open would freeze the app: two placements could be on their way,
 * one above the field and one below, and call for each other without end.
 */
export const clearOfBars = () => document.getElementById(BETWEEN_BARS) ?? undefined
