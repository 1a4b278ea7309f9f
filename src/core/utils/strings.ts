export const isEmailValid = (text: string) => /^\S+@\S+\.\S+$/.test(text.trim())
export const isStrongPassword = (text: string) =>
  /^(?=.*?[A-Z,a-z])(?=.*?[0-9])(?=.*?[!@#/<>;:{}|$&*~]).{7,}$/.test(text)

export function getInitials(text: string): string {
  const words = text.trim().split(' ')
  return words.length > 1 ? `${words[0]?.[0] ?? ''}${words.at(-1)?.[0] ?? ''}` : (words[0]?.[0] ?? '')
}
