import { isPhone } from '../build_config'
import { patientFetch } from './patient_fetch'
import { TabMemory } from './tab_memory'

/** Whether the web server has another version of the app than the one that runs. On phones, the code lies in the app. */
export async function isOutdated(): Promise<boolean> {
  if (isPhone) return false
  const text = await patientFetch('/', { cache: 'no-store' }, async (reply) => (reply.ok ? reply.text() : ''))
  const latest = versionOf(new DOMParser().parseFromString(text, 'text/html'))
  return latest !== undefined && latest !== version
}

/**
 * Loads the page again, and stays pending: whoever waits must not close anything, for a move in the history calls the
 * reload off. When a reload has just brought the same version again, the next one would do no better: gives up.
 */
export async function restart(): Promise<void> {
  const lastTry = Number(TabMemory.get(MARK + version))
  if (!isRestarting && Date.now() - lastTry < MINUTE) return
  // Without the mark, the page could be loaded again for ever.
  if (!TabMemory.set(MARK + version, String(Date.now()))) return
  isRestarting = true
  location.reload()
  await new Promise(() => {})
}

/** The first script of the page. Its name changes with all the code that it may load. */
const versionOf = (page: Document) => page.querySelector('script[src]')?.getAttribute('src') ?? undefined
const version = versionOf(document)

/** Stands before the versions that this tab has tried to leave, each with the time of the last try. */
const MARK = 'outdated '
const MINUTE = 60_000
/** The user may have called off the reload by going back. */
let isRestarting = false
