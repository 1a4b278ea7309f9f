import { isPhone } from '../build_config'
import { TabMemory } from './tab_memory'

/** The link that started the app: in a browser, the address of the page. */
export async function initialLink(): Promise<string | undefined> {
  return isPhone ? launchLink() : location.href
}

/**
 * The link may hold a secret, and is followed once. It is needed until the first page is there: the browser may have to load
 * it again.
 */
export function forgetLink(): void {
  if (isPhone) TabMemory.set(FOLLOWED, 'true')
  else if (location.href !== `${location.origin}/`) history.replaceState(history.state, '', '/')
}

const FOLLOWED = 'launch link was followed'
/** The phone goes on giving the link when the page is loaded again. */
const wasFollowed = isPhone && TabMemory.get(FOLLOWED) !== null

/** Links that arrive while the app runs; a browser opens a page of its own for each. */
export function onLink(listener: (link: string) => void): void {
  if (isPhone) listen(listener)
}

async function launchLink(): Promise<string | undefined> {
  if (wasFollowed) return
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
