export const isEmailValid = (text: string) => /^\S+@\S+\.\S+$/.test(text.trim())
export const isStrongPassword = (text: string) =>
  /^(?=.*?[A-Z,a-z])(?=.*?[0-9])(?=.*?[!@#/<>;:{}|$&*~]).{7,}$/.test(text)
