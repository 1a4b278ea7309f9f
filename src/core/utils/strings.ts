import { parseUrl } from '../../platform/urls'

/** Letters of any language are allowed, a domain without a dot is not. */
export function isEmailValid(text: string): boolean {
  return EMAIL.test(text.trim())
}

// A list of all letters there are would take 100 kB, and longer to make than a key press may last.
const LETTERS = 'a-zA-Z0-9\\u00a1-\\uffff'
const WORD = `[${LETTERS}!#$%&'*+/=?^_\`{|}~-]+`
const LABEL = `[${LETTERS}]([${LETTERS}-]*[${LETTERS}])?`
const EMAIL = new RegExp(`^(?=.{1,64}@.{1,253}$)${WORD}(\\.${WORD})*@(${LABEL}\\.)+(?=[^\\d-].)${LABEL}$`)

/** A whole address, with its scheme, of a site that others can reach, or of this machine. */
export function isWebAddress(text: string): boolean {
  const typed = text.trim()
  if (typed.length > 2083 || !/^(https?|ftp):\/\/\S+$/i.test(typed)) return false
  const { hostname = '', port = '0' } = parseUrl(typed) ?? {}
  return port !== '0' && (hostname === 'localhost' || IP.test(hostname) || DOMAIN.test(hostname))
}

const IP = /^(\d+(\.\d+){3}|\[[\da-f:.]+\])$/i
const DOMAIN = /^([a-z\d]([a-z\d-]*[a-z\d])?\.)+[a-z][a-z\d-]*[a-z\d]$/i

interface Person {
  firstName?: string
  lastName?: string
}

export const getPersonName = ({ firstName = '', lastName = '' }: Person) => `${firstName} ${lastName}`.trim()

export const getPersonInitials = ({ firstName = '', lastName = '' }: Person) =>
  [firstName, lastName].map((name) => [...name.trim()][0] ?? '').join('')

/** The first letters of the first and the last word. */
export function getInitials(text: string): string {
  const words = text.trim().split(/\s+/)
  const ends = words.length > 1 ? [words[0], words.at(-1)] : words
  return ends.map((word) => [...(word ?? '')][0] ?? '').join('')
}

export function capitalize(text: string): string {
  return text.trim().replace(/(^| )\S/g, (start) => start.toUpperCase())
}
