/** An address with a domain below a top-level one; letters of any language are allowed. */
export function isEmailValid(text: string): boolean {
  const address = text.trim()
  return address.length <= 254 && EMAIL.test(address)
}

const EMAIL =
  /^(?!.{65,}@)[^\s@.,:;<>()[\]\\"]+(\.[^\s@.,:;<>()[\]\\"]+)*@([\p{L}\p{N}]([\p{L}\p{N}-]{0,61}[\p{L}\p{N}])?\.)+[\p{L}\p{N}-]{2,63}$/u

/** The service's rule for new passwords. */
export function isStrongPassword(text: string): boolean {
  return /^(?=.*?[A-Z,a-z])(?=.*?[0-9])(?=.*?[!@#/<>;:{}|$&*~]).{7,}$/.test(text)
}

/** The first letters of the first and the last word. */
export function getInitials(text: string): string {
  const words = text.trim().split(/\s+/)
  const ends = words.length > 1 ? [words[0], words.at(-1)] : words
  return ends.map((word) => [...(word ?? '')][0] ?? '').join('')
}

export function capitalize(text: string): string {
  return text.trim().replace(/(^| )\S/g, (start) => start.toUpperCase())
}
