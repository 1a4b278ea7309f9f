import { vi } from 'vitest'
import { userEvent } from 'vitest/browser'

/** Stands in for the phone's own picker of days and times, which is out of reach here. */
export function pickOnPhone(picked: string) {
  const pick = async function (this: HTMLInputElement) {
    await userEvent.fill(this, picked)
  }
  vi.spyOn(HTMLInputElement.prototype, 'showPicker').mockImplementation(pick)
}
