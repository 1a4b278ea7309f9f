import { isPhone } from './is_phone'

// Hands numbers and addresses to the apps that know what to do with them. What can't be opened is left alone.

export function launchTelApp(number: string, scheme: 'tel:' | 'sms:' = 'tel:'): void {
  launch(scheme + encode(number))
}

export function launchMailApp(address: string): void {
  launch(`mailto:${encode(address)}`)
}

/** The chat service wants the number in digits alone. */
export function launchWhatsApp(number: string): void {
  launchBrowser(`https://wa.me/${number.replace(/\D/g, '')}`)
}

/** Opens a web site as somebody typed it, and nothing else than a web site. */
export async function launchBrowser(address: string): Promise<void> {
  const url = readWebAddress(address)
  if (!url) return
  if (!isPhone) {
    window.open(url, '_blank', 'noopener,noreferrer')
    return
  }
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}

/** A number may begin with a plus, an address has its sign; whatever else could change the link is written in code. */
const encode = (text: string) => encodeURIComponent(text.trim()).replace(/%2B/g, '+').replace(/%40/g, '@')

function readWebAddress(address: string): string | undefined {
  const typed = address.trim()
  const url = URL.parse(/^[a-z][a-z\d+.-]*:(?!\d)/i.test(typed) ? typed : `https://${typed}`)
  return url && ['http:', 'https:'].includes(url.protocol) ? url.href : undefined
}

/** The browser, or the phone around it, asks the app that the scheme belongs to. The page itself stays. */
function launch(link: string): void {
  const anchor = document.createElement('a')
  anchor.href = link
  anchor.rel = 'noopener noreferrer'
  anchor.click()
}
