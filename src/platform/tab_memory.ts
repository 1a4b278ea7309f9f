/** What this tab remembers when the page is loaded again: nothing, where the browser keeps no site data. */
export const TabMemory = {
  get(key: string): string | null {
    try {
      return sessionStorage.getItem(key)
    } catch {
      return null
    }
  },

  /** Gives whether the value is kept. */
  set(key: string, value: string): boolean {
    try {
      sessionStorage.setItem(key, value)
      return true
    } catch {
      return false
    }
  },
}
