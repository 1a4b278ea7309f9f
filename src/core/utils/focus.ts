import type { FocusEvent } from 'react'

/** Whether the focus has gone from a part of the page, and not just into a dialog or sheet that this part has opened. */
export function hasLeft({ currentTarget, relatedTarget }: FocusEvent): boolean {
  if (currentTarget.contains(relatedTarget)) return false
  const dialog = relatedTarget?.closest('[role="dialog"]')
  return !dialog || dialog.contains(currentTarget)
}
