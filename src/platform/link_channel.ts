export async function initialLink(): Promise<string | undefined> {
  return location.href
}
export function onLink(_listener: (link: string) => void): void {}
