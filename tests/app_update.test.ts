/*
 * Checks what the app does when the code of a screen can no longer be fetched because a newer
 * version is on the web server. Each test opens the app in a tab of its own, and update then makes
 * that one screen fail and answers the address / with another page. The app may reload once, and
 * only if nothing would be lost by it.
 */
import { expect, test } from 'vitest'
import { openTab, refuseStorage, type Tab } from './open_tab'

const NEW_PAGE = '<script type="module" src="/assets/index-new.js"></script>'

/** Puts a new version on the web server, which no longer has the code of the page for a forgotten password. */
async function update(
  { window, findSignIn }: Tab,
  { page = NEW_PAGE, status = 200, isTyping = false, hasStorage = true } = {},
) {
  await findSignIn()
  // The import runs inside the tab, so it yields the navigator that the app there uses; an import
  // in the test itself would give a separate one.
  const { navigator } = await window.eval(`import('/src/core/navigation/navigator.tsx')`)
  const load = () => Promise.reject(new TypeError('Failed to fetch'))
  navigator.screens = { ...navigator.screens, 'forgot_password/request_reset_link': load }
  navigator.state[0].hasChanges = isTyping
  if (!hasStorage) refuseStorage(window)
  const { fetch } = window
  window.fetch = async (url, init) => (url === '/' ? new Response(page, { status }) : fetch(url, init))
  return navigator
}

test('after an update, a tap whose code is gone starts the app anew, but only once', async () => {
  const tab = openTab()
  await update(tab)
  const former = tab.window.document
  await tab.press('Forgot Password')
  // A document loses its window when the tab moves on to a new one, so null proves the reload.
  await expect.poll(() => former.defaultView).toBeNull()

  // The reload discarded the replaced fetch and screens, so they are set up again for the second
  // failure.
  await update(tab)
  await tab.press('Forgot Password')
  await tab.find('[role=status]', 'Something went wrong!')
  await tab.findSignIn()
})

test('after an update, code that the user no longer waits for starts nothing anew', async () => {
  const tab = openTab()
  const navigator = await update(tab)
  const code = Promise.withResolvers<never>()
  const loaded = navigator.load(() => code.promise)
  await tab.find('[role=progressbar]')
  navigator.back()
  // The failure must come after going back, when nobody waits for the screen; the load then ends
  // with undefined instead of an error.
  code.reject(new TypeError('Failed to fetch'))
  expect(await loaded).toBeUndefined()
})

// Each case takes away one condition for the reload and leaves the others met.
test.each([
  ['something is being typed', { isTyping: true }],
  ['the version is the same', { page: '<script type="module" src="/@vite/client"></script>' }],
  ['the web server has a fault', { status: 502 }],
  ['the browser keeps no site data', { hasStorage: false }],
])('code that can not be loaded leaves the page as it is while %s', async (_, options) => {
  const tab = openTab()
  await update(tab, options)
  await tab.press('Forgot Password')
  await tab.find('[role=status]', 'Something went wrong!')
})
