import { isPhone } from './is_phone'

/** The link that started the app. In the browser that is the page's address, which may hold a secret: it is taken away. */
export async function initialLink(): Promise<string | undefined> {
  if (isPhone) {
    const { App } = await import('@capacitor/app')
    return (await App.getLaunchUrl())?.url
  }
  const { href, pathname, search } = location
  if (pathname + search !== '/') history.replaceState(history.state, '', '/')
  return href
}

/** Links that arrive while the app runs; a browser opens a page of its own for each. */
export async function onLink(listener: (link: string) => void): Promise<void> {
  if (!isPhone) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => listener(url))
}
