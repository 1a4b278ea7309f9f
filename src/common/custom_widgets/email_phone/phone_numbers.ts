import {
  type CountryCode,
  getCountries,
  getCountryCallingCode,
  isSupportedCountry,
  type PhoneNumber,
  parsePhoneNumberFromString,
} from 'libphonenumber-js/min'
import { textOf } from '../../../data/records/phone_texts'
import type { Communication } from './communication'

export interface Country {
  code: string
  name: string
  dialCode: string
  flag: string
}

/** Of a number whose country isn't known. */
const DEFAULT = 'IN'

/** By name, but the two that most users need come first. */
export function getAllCountries(): Country[] {
  const names = new Intl.DisplayNames('en', { type: 'region' })
  const countries = getCountries().map((code) => ({
    ...phoneCodeOf(code),
    name: names.of(code) ?? code,
    // Each letter has a twin, and two of these are drawn as a flag.
    flag: code.replace(/./g, (letter) => String.fromCodePoint(letter.charCodeAt(0) + 0x1f1a5)),
  }))
  const rank = ({ code }: Country) => ['US', DEFAULT].indexOf(code)
  return countries.sort((one, other) => rank(other) - rank(one) || one.name.localeCompare(other.name, 'en'))
}

/** Whether a country's name, code or dial code holds a text. Accents may be left out. */
export function isFound({ name, code, dialCode }: Country, text: string): boolean {
  const plain = (full: string) => full.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()
  return plain(`${name} ${dialCode} ${code}`).includes(plain(text.trim()))
}

/** The entry with the country that the form shows for it. */
export function withCountry(entry: Communication): Communication {
  const { code = '', dialCode } = entry
  return dialCode ? entry : { ...entry, ...phoneCodeOf(isSupportedCountry(code) ? code : DEFAULT) }
}

export function isPhoneValid({ dialCode, ...entry }: Communication): boolean {
  const text = textOf(entry)
  // Anything else, such as a second dial code, would be saved as a part of the number.
  if (!/^[\d\s()./-]+$/.test(text)) return false
  // Nobody knows how long an old number has to be that was saved without its country.
  return !dialCode || parsePhoneNumberFromString(dialCode + text)?.isValid() === true
}

/** Takes the country from a number that was entered with its dial code. */
export function splitDialCode(entry: Communication): Communication {
  const number = parsePhoneNumberFromString(textOf(entry))
  if (!number?.country || !number.isValid()) return entry
  return { ...entry, ...phoneCodeOf(number.country), value: textAfterDialCode(number) }
}

/** The zero with which most countries begin a number can't follow the dial code. In Italy, it belongs to the number. */
export function withoutLeadingZero(entry: Communication): Communication {
  const text = textOf(entry)
  const number = parsePhoneNumberFromString(`${entry.dialCode}${text}`)
  const isDialledAsItStands = !number || number.nationalNumber === text.replace(/\D/g, '')
  return isDialledAsItStands ? entry : { ...entry, value: textAfterDialCode(number) }
}

const textAfterDialCode = (number: PhoneNumber) =>
  number.formatInternational().replace(`+${number.countryCallingCode}`, '').trim()

const phoneCodeOf = (code: CountryCode) => ({ code, dialCode: `+${getCountryCallingCode(code)}` })
