import { dialledTextOf, textOf } from '../records/phone_texts'
import type { FieldListValueItem } from '../records/record_values'

// The phone numbers of a record, as calls name them: with a plus and the dial code before the number, or without both.

export const hasDialCode = (number = '') => number.includes('+')

export const getPhoneNumber = (entry: FieldListValueItem, withDialCode: boolean) =>
  withDialCode ? dialledTextOf(entry) : textOf(entry)

/** The entry with the number of a call. */
export function findPhoneEntry(
  entries: readonly FieldListValueItem[],
  called?: string,
): FieldListValueItem | undefined {
  if (!called) return
  return entries.find(
    (entry) => withoutBlanks(getPhoneNumber(entry, hasDialCode(called))) === withoutBlanks(called),
  )
}

const withoutBlanks = (number: string) => number.replace(/\s/g, '')
