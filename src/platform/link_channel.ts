import { isPhone } from '../build_config'

/** The link that started the app. In the browser that is the page's address, which may hold a secret: it is taken away. */
export async function initialLink(): Promise<string | undefined> {
  if (isPhone) return launchLink()
  const { href, origin } = location
  if (href !== `${origin}/`) history.replaceState(history.state, '', '/')
  return href
}

/** Links that arrive while the app runs; a browser opens a page of its own for each. */
export function onLink(listener: (link: string) => void): void {
  if (isPhone) listen(listener)
}

async function launchLink(): Promise<string | undefined> {
  const { App } = await import('@capacitor/app')
  return (await App.getLaunchUrl())?.url
}

async function listen(listener: (link: string) => void): Promise<void> {
  const { App } = await import('@capacitor/app')
  // The link that started the app is announced here once more.
  let known = await launchLink()
  await App.addListener('appUrlOpen', ({ url }) => {
    if (url !== known) listener(url)
    known = undefined
  })
}
