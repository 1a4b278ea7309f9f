/** `URL.canParse` and `URL.parse` are missing in browsers of 2023. */
export function parseUrl(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}
