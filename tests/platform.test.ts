/*
 * Checks how the app deals with the browser: values kept in IndexedDB, links into and out of the
 * app, downloads and crash reports. The storage tests work on a real database, and load the
 * preferences module again to get an instance that shares the database but not the memory. The
 * tests of links collect what was handed over and compare its addresses, while fetch, sendBeacon
 * and BroadcastChannel are replaced where a test needs them to answer or fail in a certain way.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BuildConfig } from '../src/build_config'
import { getResetToken } from '../src/deep_links'
import { CrashReports } from '../src/platform/crash_reports'
import { download } from '../src/platform/downloads'
import { launchMailApp, launchTelApp, launchUrl, launchWhatsApp } from '../src/platform/launcher'
import { Preferences } from '../src/platform/preferences'
import { handedOver } from './handed_over'

/**
 * Taken before a test replaces fetch, because the download test must read a blob address while the
 * stub is still in place.
 */
const realFetch = window.fetch

beforeEach(() => Preferences.clear())
// Both calls are needed: restoring mocks undoes the spies, but not the globals that were stubbed.
afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

/** The app's store as it is after another start. */
async function afterRestart(): Promise<typeof Preferences> {
  // A browser evaluates a module once for each address. The rising number makes a new address,
  // such as `?start=1`, and so an instance that remembers nothing.
  starts++
  const module = await import(/* @vite-ignore */ `../src/platform/preferences.ts?start=${starts}`)
  return module.Preferences
}
let starts = 0

/** What the browser holds, as somebody with access to its files finds it. */
async function entries(): Promise<IDBObjectStore> {
  const database = await answer(indexedDB.open('preferences'))
  // A transaction ends by itself once no request is pending, so callers must make their requests
  // at once and await nothing else in between.
  return database.transaction('preferences', 'readwrite').objectStore('preferences')
}

function answer<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

test('what is kept is there after a restart, and can be read by nobody else', async () => {
  await Preferences.set({ ACCESS_TOKEN: 'secret-1', REFRESH_TOKEN: 'secret-2' })
  const restarted = await afterRestart()
  expect(await restarted.get('ACCESS_TOKEN')).toBe('secret-1')
  expect(await restarted.get('REFRESH_TOKEN')).toBe('secret-2')
  const found = await answer((await entries()).getAll())
  expect(found).toHaveLength(2)
  for (const { key, data } of found) {
    expect(new TextDecoder().decode(data)).not.toContain('secret')
    // The key lies in the database beside its data. It must not be extractable, or whoever reads
    // the entry could take its bytes along.
    await expect(crypto.subtle.exportKey('raw', key)).rejects.toThrow()
  }
})

test('clearing leaves nothing, not even of what was still being written', async () => {
  // Not awaited, so that clearing begins while these 400,000 characters may still be on their way.
  Preferences.set({ ACCESS_TOKEN: 'late'.repeat(100_000) })
  await Preferences.clear()
  expect(await Preferences.get('ACCESS_TOKEN')).toBeUndefined()
  expect(await answer((await entries()).count())).toBe(0)
})

test('a store that another tab has begun anew is neither read nor changed', async () => {
  await Preferences.set({ ACCESS_TOKEN: 'former' }, true)
  const other = await afterRestart()
  await other.set({ ACCESS_TOKEN: 'next' }, true)
  // Both instances began the store with `true`, and the later one has taken it over. From here on
  // the former may neither add its late token nor clear what the other wrote.
  expect(await Preferences.update()).toBe(false)
  await Preferences.set({ REFRESH_TOKEN: 'late' })
  await Preferences.clear()
  const restarted = await afterRestart()
  expect(await restarted.get('ACCESS_TOKEN')).toBe('next')
  expect(await restarted.get('REFRESH_TOKEN')).toBeUndefined()
  // The store has to be cleared through an instance that may change it, as the clear of
  // `Preferences` above left it as it was.
  await restarted.clear()
})

test('a damaged value reads as missing, and the others as they are', async () => {
  await Preferences.set({ ACCESS_TOKEN: 'token', REFRESH_TOKEN: 'next' })
  const store = await entries()
  const entry = await answer(store.get('REFRESH_TOKEN'))
  // The spread keeps the rest of the entry, key included, so that nothing but the data is damaged.
  // A new instance then has to read it, as this one has set the value itself.
  await answer(store.put({ ...entry, data: new ArrayBuffer(40) }))
  const restarted = await afterRestart()
  expect(await restarted.get('REFRESH_TOKEN')).toBeUndefined()
  expect(await restarted.get('ACCESS_TOKEN')).toBe('token')
})

test('a browser that keeps nothing still lets the app work while it is open', async () => {
  // The exception comes from the call itself and not from a request that fails later, so waiting
  // for an error event would not catch it.
  vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('', 'SecurityError')
  })
  const preferences = await afterRestart()
  await preferences.set({ ACCESS_TOKEN: 'token' })
  expect(await preferences.get('ACCESS_TOKEN')).toBe('token')
  await preferences.clear()
  expect(await preferences.get('ACCESS_TOKEN')).toBeUndefined()
})

test('a browser that lets tabs tell one another nothing still starts the app', async () => {
  vi.stubGlobal(
    'BroadcastChannel',
    class {
      constructor() {
        throw new DOMException('', 'SecurityError')
      }
    },
  )
  // TypeScript does not resolve an import whose path is a variable, hence the type given by hand.
  // The test has no expectation: it passes if neither loading nor the two calls throw.
  const start = '../src/platform/other_tabs.ts?start'
  const started: typeof import('../src/platform/other_tabs') = await import(/* @vite-ignore */ start)
  started.onOtherTabs(() => {})
  started.tellOtherTabs()
})

// The token is the last part of the path, decoded and without the query: `a%2Fb?from=mail` gives
// `a/b`. A lone `%` can't be decoded, and must give undefined instead of an exception.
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

test.each([
  ['example.com/prices', 'https://example.com/prices'],
  [' http://example.com ', 'http://example.com/'],
  ['example.com:8080', 'https://example.com:8080/'],
  ['javascript:alert(1)', undefined],
  ['file:///etc/passwd', undefined],
  ['not known', undefined],
  ['asha@example.com', undefined],
  ['', undefined],
])('the web site "%s" opens %s', async (typed, opened) => {
  const links = handedOver()
  await launchUrl(typed)
  expect(links.map(({ href }) => href)).toEqual(opened ? [opened] : [])
  for (const { target, rel } of links) expect([target, rel]).toEqual(['_blank', 'noopener noreferrer'])
})

test('numbers and addresses can add nothing to the links that they stand in', () => {
  const links = handedOver()
  launchTelApp('+91 98765')
  // Unencoded, the question mark would begin a query and fill in the text of the message.
  launchTelApp('98765?body=hi', 'sms:')
  launchMailApp('asha@example.com?cc=all@example.com')
  // Here only the digits are kept, so the path that follows them has no effect.
  launchWhatsApp('+91 98765/../x')
  expect(links.map(({ href }) => href)).toEqual([
    'tel:+91%2098765',
    'sms:98765%3Fbody%3Dhi',
    'mailto:asha@example.com%3Fcc%3Dall@example.com',
    'https://wa.me/9198765',
  ])
})

test('a download tells how far it has come, and is saved under its name', async () => {
  const links = handedOver()
  const told: number[] = []
  vi.stubGlobal('fetch', async () => new Response('abcd', { headers: { 'content-length': '4' } }))
  const isSaved = await download(`${location.origin}/v1/files/1`, 'offer.pdf', (percent) =>
    told.push(percent),
  )
  expect(isSaved).toBe(true)
  expect(told.at(-1)).toBe(100)
  expect(links.map(({ download }) => download)).toEqual(['offer.pdf'])
  // The stubbed fetch would answer `abcd` to whatever address it gets, and so prove nothing about
  // the saved file.
  expect(await (await realFetch(links[0]?.href ?? '')).text()).toBe('abcd')
})

test('a download that fails saves nothing', async () => {
  const links = handedOver()
  vi.stubGlobal('fetch', async () => new Response('no', { status: 404 }))
  await expect(download(`${location.origin}/v1/files/1`, 'offer.pdf', () => {})).rejects.toThrow('404')
  expect(links).toEqual([])
})

test('a file is asked for without anything that tells who asks', async () => {
  handedOver()
  const asked = vi.fn(async (..._: Parameters<typeof fetch>) => new Response('abcd'))
  vi.stubGlobal('fetch', asked)
  await download(`${location.origin}/v1/files/1`, 'offer.pdf', () => {})
  // Building a request from the recorded arguments shows what the browser would send, with its
  // defaults for what was left out.
  const request = new Request(...(asked.mock.calls[0] as Parameters<typeof fetch>))
  expect(request).toMatchObject({ credentials: 'omit', referrerPolicy: 'no-referrer' })
  expect([...request.headers]).toEqual([])
})

// The origin of a blob address is that of the page which made it, so comparing origins alone would
// let the third one through.
test.each([
  'http://files.example/offer.pdf',
  'javascript:alert(1)',
  `blob:${location.origin}/1`,
  'file:///etc/passwd',
])('no file is taken from %s', async (address) => {
  const links = handedOver()
  const asked = vi.fn()
  vi.stubGlobal('fetch', asked)
  await expect(download(address, 'offer.pdf', () => {})).rejects.toThrow('Not an address of a file')
  expect(asked).not.toHaveBeenCalled()
  expect(links).toEqual([])
})

test('a crash report tells where, but nothing of what', () => {
  const send = vi.spyOn(navigator, 'sendBeacon').mockReturnValue(true)
  // The second line looks like a frame of a stack, so picking lines by their ending `:1:2` would
  // send a part of the message.
  const message = 'Asha Rao has no phone\nhttps://app.example/asha:1:2'
  const error = new TypeError(message)
  error.stack = `TypeError: ${message}
    at save (https://app.example/assets/form.js?token=1:2:3)
    at https://app.example/assets/index.js:4:56`
  CrashReports.record(error)
  expect(send).not.toHaveBeenCalled()
  BuildConfig.crashReports = 'https://reports.example/'
  CrashReports.record(error)
  expect(send.mock.calls).toEqual([['https://reports.example/', expect.any(String)]])
  // Of `form.js?token=1:2:3` the query `?token=1` goes and the position 2:3 stays. Host, function
  // name and message are missing too.
  expect(JSON.parse(String(send.mock.calls[0]?.[1]))).toEqual({
    name: 'TypeError',
    frames: ['/assets/form.js:2:3', '/assets/index.js:4:56'],
  })
})
