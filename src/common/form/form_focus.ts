import type { KeyboardEvent } from 'react'

/** Scrolls to a field, found by its `data-field`. */
export function showField(name?: string): void {
  find(name)?.scrollIntoView({ block: 'start' })
}

/**
 * Scrolls to a field, and lets the user type in it at once, or add an entry to an empty list. Of several inputs, the
 * wrong one gets the focus.
 */
export function enterField(name?: string): void {
  showField(name)
  const field = find(name)
  const first = (parts: string) => field?.querySelector<HTMLElement>(parts)
  enter(
    first('[aria-invalid="true"]:not(:disabled)') ?? first(INPUTS) ?? first('button:not(:disabled)') ?? field,
  )
}

/** Scrolls to the section that a field stands in. The next Tab leads to its first input. */
export function enterSectionOf(name?: string): void {
  const section = find(name)?.closest('section')
  section?.scrollIntoView({ block: 'start' })
  section?.focus({ preventScroll: true })
}

/** Enter leads from a line of text to the next input, as the phone's "next" key promises, and never sends a form. */
export function moveOnEnter(event: KeyboardEvent<HTMLElement>): void {
  const { key, target, currentTarget, defaultPrevented } = event
  if (key !== 'Enter' || defaultPrevented || isComposing(event)) return
  if (!(target instanceof HTMLInputElement)) return
  event.preventDefault()
  const inputs = [...currentTarget.querySelectorAll<HTMLElement>(INPUTS)]
  const next = inputs[inputs.indexOf(target) + 1]
  if (next) enter(next)
  else target.blur()
}

const INPUTS = ['input', 'textarea', '[role="combobox"]']
  .map((input) => `${input}:not(:disabled, [tabindex="-1"])`)
  .join()

/** Below a form, there may be another of the same kind, and beside it the form of another tab. */
function find(name = ''): HTMLElement | undefined {
  const fields = [...document.querySelectorAll<HTMLElement>(`[data-field="${CSS.escape(name)}"]`)]
  return fields.findLast((field) => !field.closest('[inert]'))
}

/** iPhones enter today's date into an empty date as soon as it has the focus: on phones, its field gets it instead. */
function enter(input?: HTMLElement): void {
  const isDate = input instanceof HTMLInputElement && /date|time/.test(input.type)
  const isPhone = matchMedia('(pointer: coarse)').matches
  const target = isDate && isPhone ? input.closest<HTMLElement>('[data-field]') : input
  target?.focus()
}

/** For the Enter that completes a word, Safari gives no more than this code. */
const isComposing = ({ nativeEvent }: KeyboardEvent) => nativeEvent.isComposing || nativeEvent.keyCode === 229
