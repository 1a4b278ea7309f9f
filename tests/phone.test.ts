import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { download } from '../src/platform/downloads'
import { forgetLink, initialLink, onLink } from '../src/platform/link_channel'
import { Preferences } from '../src/platform/preferences'
import { openApp } from './open_app'

vi.mock(import('../src/build_config'), async (original) => ({ ...(await original()), isPhone: true }))

/** The phone keeps a link until somebody listens, the one that started the app as well. */
const phone = vi.hoisted(() => {
  const launchLink = 'marnu://app/users/setPassword/first'
  const kept = [launchLink]
  let hear = (_event: { url: string }) => {}
  const App = {
    getLaunchUrl: async () => ({ url: launchLink }),
    async addListener(_name: string, listener: typeof hear) {
      hear = listener
      for (const url of kept.splice(0)) hear({ url })
    },
  }
  return { App, launchLink, open: (url: string) => hear({ url }) }
})
vi.mock('@capacitor/app', () => ({ App: phone.App }))

const Browser = vi.hoisted(() => ({ open: vi.fn(async (_: { url: string }) => {}) }))
vi.mock('@capacitor/browser', () => ({ Browser }))

/** The folder for documents, and what happens to a file of which one half is there. */
const documents = vi.hoisted(() => ({
  files: new Set<string>(),
  permission: 'granted',
  receive: async () => {},
}))
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Documents: 'DOCUMENTS' },
  Filesystem: {
    requestPermissions: async () => ({ publicStorage: documents.permission }),
    addListener: async () => ({ remove: async () => {} }),
    downloadFile({ path }: { path: string }) {
      documents.files.add(path)
      return documents.receive()
    },
    deleteFile: async ({ path }: { path: string }) => documents.files.delete(path),
  },
}))

test('the link that started the app is told once, and each later one when it comes', async () => {
  const listener = vi.fn()
  expect(await initialLink()).toBe(phone.launchLink)
  onLink(listener)
  const later = 'marnu://app/users/setPassword/second'
  await expect
    .poll(() => {
      phone.open(later)
      return listener
    })
    .toHaveBeenCalled()
  phone.open(phone.launchLink)
  expect(listener.mock.calls).toEqual([[later], [phone.launchLink]])
})

test('the link that started the app is not followed again when the page is loaded anew', async () => {
  forgetLink()
  const restart = '../src/platform/link_channel.ts?restart'
  const restarted: typeof import('../src/platform/link_channel') = await import(/* @vite-ignore */ restart)
  sessionStorage.clear()
  expect(await restarted.initialLink()).toBeUndefined()
  const listener = vi.fn()
  restarted.onLink(listener)
  await expect
    .poll(() => {
      phone.open(phone.launchLink)
      return listener
    })
    .toHaveBeenCalledWith(phone.launchLink)
})

test('values are kept by the keystore, and cleared without a trace', async () => {
  await Preferences.set({ ACCESS_TOKEN: 'token' })
  await Preferences.set({ REFRESH_TOKEN: 'next' })
  const restart = '../src/platform/preferences.ts?restart'
  const restarted: typeof Preferences = (await import(/* @vite-ignore */ restart)).Preferences
  expect(await restarted.get('ACCESS_TOKEN')).toBe('token')
  expect(await restarted.get('REFRESH_TOKEN')).toBe('next')
  expect(localStorage).toHaveLength(1)
  await Preferences.clear()
  expect(localStorage).toHaveLength(0)
})

test('a phone keeps whole files only, and none after the end of the session', async () => {
  const session = new AbortController()
  const save = (fileName: string) => download('https://files.example/1', fileName, () => {}, session.signal)
  expect(await save('../offer.pdf')).toBe(true)
  documents.receive = () => Promise.reject(new Error('unexpected end of stream'))
  await expect(save('half.pdf')).rejects.toThrow('unexpected end')
  documents.receive = async () => session.abort()
  await expect(save('late.pdf')).rejects.toThrow()
  documents.permission = 'denied'
  await expect(save('refused.pdf')).rejects.toThrow('Not allowed')
  expect([...documents.files]).toEqual(['.._offer.pdf'])
})

test('an installed app at the origin of the service opens in the browser, and requests go without its cookies', async () => {
  const kinds = new Set<RequestCredentials>()
  const targetUrl = `${location.origin}/planner`
  const action = { actionType: 'Embedded', name: 'Plan a visit', targetUrl, logoUrl: '', appId: 'planner' }
  const reply = Response.json({ lead: { LISTING_PAGE: [action] } })
  await openApp('home', {
    replies: {
      'GET marketplace/apps/actions': () => reply,
      'POST search/lead'({ credentials }) {
        kinds.add(credentials)
        return undefined
      },
    },
  })
  await expect.poll(() => reply.bodyUsed).toBe(true)
  await page.getByRole('article').first().click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Plan a visit' }).click()
  await expect.poll(() => Browser.open.mock.lastCall?.[0].url).toContain(`${targetUrl}?`)
  expect(document.querySelector('iframe')).toBeNull()
  expect([...kinds]).toEqual(['omit'])
})
