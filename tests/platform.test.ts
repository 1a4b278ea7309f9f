import { afterEach, expect, test, vi } from 'vitest'
import { getResetToken } from '../src/common/deep_links'
import { describe as describeCrash } from '../src/platform/crash_reports'
import { launchBrowser, launchMailApp, launchTelApp } from '../src/platform/launcher'
import { initialLink } from '../src/platform/link_channel'
import { Preferences } from '../src/platform/preferences'

afterEach(() => vi.restoreAllMocks())

/** Everything in the browser's database as text. */
async function stored(): Promise<string> {
  const database = await new Promise<IDBDatabase>((resolve) => {
    const opening = indexedDB.open('marnu')
    opening.onsuccess = () => resolve(opening.result)
  })
  const all = database.transaction('preferences').objectStore('preferences').getAll()
  await new Promise((resolve) => {
    all.onsuccess = resolve
  })
  database.close()
  return all.result
    .map((value) =>
      value instanceof CryptoKey ? String(value.extractable) : new TextDecoder().decode(value.data),
    )
    .join()
}

test('what is kept can be read here, and by nobody else', async () => {
  await Preferences.set({ ACCESS_TOKEN: 'secret-1', REFRESH_TOKEN: 'secret-2' })
  expect(await Preferences.get('ACCESS_TOKEN')).toBe('secret-1')
  const texts = await stored()
  expect(texts).not.toContain('secret')
  expect(texts).toContain('false')
  await Preferences.clear()
  expect(await stored()).toBe('')
})

test('clearing takes effect after what was still being written', async () => {
  const writing = Preferences.set({ ACCESS_TOKEN: 'late'.repeat(100_000) })
  await Preferences.clear()
  await writing
  expect(await Preferences.get('ACCESS_TOKEN')).toBeUndefined()
})

test.each([
  [`${location.origin}/users/setPassword/a%2Fb?from=mail`, 'a/b'],
  ['marnu://app/users/setPassword/token', 'token'],
  ['https://elsewhere.example/users/setPassword/token', undefined],
  [`${location.origin}/users/SetPassword/token`, undefined],
  [`${location.origin}/setPassword/token`, undefined],
  [`${location.origin}/users/setPassword/token/more`, undefined],
  [`${location.origin}/users/setPassword/%`, undefined],
])('the link %s holds the reset token %s', (link, token) => {
  expect(getResetToken(link)).toBe(token)
})

test('the link that opened the page leaves the address bar once it is read', async () => {
  const former = location.href
  history.replaceState(history.state, '', '/users/setPassword/token')
  expect(await initialLink()).toBe(`${location.origin}/users/setPassword/token`)
  expect(location.pathname).toBe('/')
  history.replaceState(history.state, '', former)
})

test.each([
  ['example.com/prices', 'https://example.com/prices'],
  ['http://example.com', 'http://example.com/'],
  ['example.com:8080', 'https://example.com:8080/'],
  ['javascript:alert(1)', undefined],
  ['file:///etc/passwd', undefined],
  ['', undefined],
])('the web site "%s" opens %s', async (typed, opened) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  await launchBrowser(typed)
  expect(open.mock.calls.map(([url]) => url)).toEqual(opened ? [opened] : [])
  for (const [, , features] of open.mock.calls) expect(features).toContain('noopener')
})

test('numbers and addresses can add nothing to the links that they stand in', () => {
  const opened: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    opened.push(this.href)
  })
  launchTelApp('+91 98765')
  launchTelApp('98765?body=hi', 'sms:')
  launchMailApp('asha@example.com?cc=all@example.com')
  expect(opened).toEqual([
    'tel:+91%2098765',
    'sms:98765%3Fbody%3Dhi',
    'mailto:asha@example.com%3Fcc%3Dall@example.com',
  ])
})

test('a crash report tells where, but nothing of what', () => {
  const error = new TypeError('Asha Rao has no phone')
  error.stack = `TypeError: Asha Rao has no phone\n    at save (https://app.example/a.js?token=1:2:3)`
  expect(describeCrash(error)).toEqual({
    name: 'TypeError',
    frames: ['at save (https://app.example/a.js:2:3)'],
  })
})
