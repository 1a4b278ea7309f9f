import { isEmailValid } from '../../../core/utils/strings'
import { textOf } from '../../../data/records/phone_texts'
import type { FieldListValueItem } from '../../../data/records/record_values'

/** A phone number or an e-mail address, as it stands in a record. Old ones may lack their type or country. */
export type Communication = FieldListValueItem

export const isAddressValid = (entry: Communication) => isEmailValid(textOf(entry))

/** The entry with a text that the user has entered. What is copied on a phone may come between unseen marks. */
export function withText(entry: Communication, text: string): Communication {
  return { ...entry, value: text.replace(/\p{Cf}/gu, '') }
}

/** Whether the number or address was there before the user touched the list. Its type may be another one by now. */
export function isStored(entry: Communication, stored: readonly Communication[] = []): boolean {
  return stored.some(
    ({ value, code, dialCode }) =>
      value === entry.value && code === entry.code && dialCode === entry.dialCode,
  )
}
