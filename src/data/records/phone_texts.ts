import type { FieldListValueItem } from './record_values'

// The texts of a phone number or an e-mail address. Only numbers have a dial code.

/** Without the dial code, as forms edit it: 9812345678. */
export const textOf = ({ value }: FieldListValueItem) => String(value ?? '')

/** As phones dial it: +919812345678. */
export const dialledTextOf = (entry: FieldListValueItem) => `${entry.dialCode ?? ''}${textOf(entry)}`

/** As the user picks one of several: +91 9812345678. */
export const spacedTextOf = (entry: FieldListValueItem) => `${entry.dialCode ?? ''} ${textOf(entry)}`.trim()

/** As pages show it, to be read only: +91-9812345678. */
export const readableTextOf = (entry: FieldListValueItem) =>
  `${entry.dialCode ? `${entry.dialCode}-` : ''}${textOf(entry)}`

/** With its type, as previews show it: +91-9812345678(MOBILE). */
export const textWithType = (entry: FieldListValueItem) =>
  `${readableTextOf(entry)}${entry.type ? `(${entry.type})` : ''}`
