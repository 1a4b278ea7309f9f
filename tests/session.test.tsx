/*
 * Checks how a session renews itself and ends while requests are under way. Each test opens the
 * app with openApp, whose replies override the answer to a request named by method and path, and
 * then starts searches or sign-outs through the repositories or the page. The outcome is read from
 * the list of sent requests, the stored ACCESS_TOKEN and what the page shows. Several tests shift
 * the clock or hold an answer back, so the order of their steps decides which case they cover.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { UserApiService } from '../src/data/account/user_api_service'
import { UserRepository } from '../src/data/account/user_repository'
import { SessionEndedException } from '../src/data/network/exceptions'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { SessionManager } from '../src/data/session/session_manager'
import { Preferences } from '../src/platform/preferences'
import { openApp, refusal } from './open_app'

const HOUR = 3_600_000
const REFRESH = 'GET tokens/refresh'
const SEARCH = 'POST search/lead'
const email = page.getByLabelText('Email')
const toast = page.getByRole('status')
const search = () => new LeadsRepository().search()

async function signOut() {
  await page.getByRole('button', { name: 'open drawer' }).click()
  await page.getByRole('button', { name: 'Logout' }).click()
}

/** The phone's clock and the service's: both are in this browser. */
function letTimePass(time: number) {
  // Date.now is read before it is replaced. From then on it stands still at that moment, so a
  // token that expires in an hour counts as past after a shift of two hours.
  const later = Date.now() + time
  vi.spyOn(Date, 'now').mockReturnValue(later)
}

test('requests that find the token expired share one refresh and go out with the new token', async () => {
  const sent = await openApp('home')
  letTimePass(2 * HOUR)
  await Promise.all(Array.from({ length: 20 }, search))
  expect(sent.filter(({ request }) => request === REFRESH)).toHaveLength(1)
  const token = await Preferences.get('ACCESS_TOKEN')
  // The home screen sends searches of its own while it opens, perhaps with the old token; the last
  // 20 are those started here.
  const searches = sent.filter(({ request }) => request === SEARCH).slice(-20)
  expect(searches).toEqual(Array(20).fill(expect.objectContaining({ token })))
})

test.each([
  ['expired', '001003'],
  ['invalid', '001002'],
])(
  'a token that only the service finds %s is renewed once, and the requests are sent again',
  async (_, code) => {
    let refused: string | null
    const sent = await openApp('home', {
      replies: {
        [SEARCH]({ headers }) {
          const token = headers.get('authorization')
          // The first token seen is remembered and refused each time it returns. If the first
          // search comes with A, A gets a 401; the repeat with B gets undefined, which leaves the
          // answer to the service.
          refused ??= token
          return token === refused ? refusal(401, code) : undefined
        },
      },
    })
    await Promise.all([search(), search()])
    expect(sent.filter(({ request }) => request === REFRESH)).toHaveLength(1)
  },
)

test('on a phone whose clock is fast, a token that looks past on arrival is used', async () => {
  const sent = await openApp('/')
  const tokens = await new UserApiService().login('asha@example.com', 'Example#1')
  // The new expiry has to follow the spread, or the one from the login would replace it.
  await SessionManager.begin({ ...tokens, expiry: Date.now() - HOUR })
  await search()
  expect(sent.map(({ request }) => request)).not.toContain(REFRESH)
})

test.each([400, 401, 403, 404])('a refresh refused with %i leads to one sign-in page', async (status) => {
  const sent = await openApp('home', { replies: { [REFRESH]: () => refusal(status) } })
  letTimePass(2 * HOUR)
  // These searches are bound to fail, and Promise.all would throw at the first of them.
  await Promise.allSettled(Array.from({ length: 5 }, search))
  await expect.element(toast).toHaveTextContent('Please login')
  await expect.element(email).toBeVisible()
  expect(await Preferences.get('ACCESS_TOKEN')).toBeUndefined()
  expect(sent.filter(({ request }) => request === REFRESH)).toHaveLength(1)
})

test.each([
  ['a server error', () => refusal(500)],
  ['a busy service', () => refusal(503)],
  ['a lost connection', () => Promise.reject(new TypeError('Failed to fetch'))],
])('a refresh that meets %s keeps the session', async (_, reply) => {
  const replies: Parameters<typeof openApp>[1] = { replies: { [REFRESH]: reply } }
  await openApp('home', replies)
  letTimePass(2 * HOUR)
  await expect(search()).rejects.toThrow()
  // The app looks into this same object at each request, so the service itself answers the next
  // refresh. The clock still stands two hours ahead, so a search still depends on that refresh.
  delete replies.replies?.[REFRESH]
  // The home screen's own requests may still share a refresh that fails.
  await expect.poll(search).toBeDefined()
})

test('the answer to an ended session is dropped and does not touch the next one', async () => {
  const answer = Promise.withResolvers<Response>()
  await openApp('home', { replies: { 'DELETE tokens/logout': () => answer.promise } })
  const late = new UserApiService().logout()
  await SessionManager.end()
  await new UserRepository().login('asha@example.com', 'Example#1')
  // In a live session this code leads to a refresh and a second try, as tested above. Here the
  // logout belongs to a session that ended before the new login, so its answer must leave the new
  // token alone.
  answer.resolve(refusal(401, '001002'))
  await expect(late).rejects.toThrow(SessionEndedException)
  expect(await Preferences.get('ACCESS_TOKEN')).toBeDefined()
})

test('a refresh that outlives its session leaves nothing on the phone', async () => {
  const answer = Promise.withResolvers<undefined>()
  await openApp('home', { replies: { [REFRESH]: () => answer.promise } })
  letTimePass(2 * HOUR)
  const late = search()
  await SessionManager.end()
  // Undefined lets the service issue real tokens, but only after the session has ended; storing
  // them would sign the user in again.
  answer.resolve(undefined)
  await expect(late).rejects.toThrow(SessionEndedException)
  expect(await Preferences.get('ACCESS_TOKEN')).toBeUndefined()
})

test('signing out ends the very token that the request is signed with, also when that is a new one', async () => {
  const sent = await openApp('home')
  letTimePass(2 * HOUR)
  await signOut()
  await expect.element(email).toBeVisible()
  const end = sent.findIndex(({ request }) => request === 'DELETE tokens/logout')
  expect(sent[end]?.body).toEqual({ token: sent[end]?.token })
  expect(sent.slice(0, end).map(({ request }) => request)).toContain(REFRESH)
})

test.each([
  ['refused', () => refusal(404), false],
  ['failing', () => refusal(500), true],
])('a %s sign-out', async (_, reply, isStillSignedIn) => {
  await openApp('home', { replies: { 'DELETE tokens/logout': reply } })
  await signOut()
  if (isStillSignedIn) await expect.element(toast).toHaveTextContent('Something went wrong!')
  else await expect.element(email).toBeVisible()
  expect(Boolean(await Preferences.get('ACCESS_TOKEN'))).toBe(isStillSignedIn)
})
