/*
 * Lets the service fall silent and checks that the app gives up after 30 seconds, says so and can
 * try again. Fake timers jump over the wait: first 25 seconds, when nothing may have happened yet,
 * then 6 more, which passes the limit. The silent replies end only through the request's abort
 * signal, so they stay open until the app gives up. For downloads, each part that arrives starts
 * the 30 seconds anew.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { download } from '../src/platform/downloads'
import { openApp } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const email = page.getByLabelText('Email')
const rows = page.getByRole('article')
const tryAgain = () => button('Try again').click()

beforeEach(() => {
  // The fake clock also runs along with real time, so that short timers still fire. That uses up
  // part of the 5 seconds between a jump of 25 and the limit.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
})
afterEach(() => {
  // Toasts outlive a test: they must go before the clock does.
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
})

// Both end as in a browser when the app gives up.

const noReply = ({ signal }: Request) =>
  new Promise<never>((_, reject) => {
    signal.throwIfAborted()
    signal.onabort = () => reject(signal.reason)
  })

const halfReply = ({ signal }: Request) =>
  new Response(
    new ReadableStream({
      start(body) {
        signal.throwIfAborted()
        // The headers and the start of the JSON arrive, but the body never closes: a time limit on
        // the headers alone would not catch this.
        body.enqueue(new TextEncoder().encode('{"content":['))
        signal.onabort = () => body.error(signal.reason)
      },
    }),
  )

async function signIn() {
  await email.fill('asha@example.com')
  await page.getByLabelText('Password*').fill('Example#1')
  await button('Sign In').click()
}

async function search() {
  await button('Search').click()
  await page.getByRole('searchbox').fill('meera')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('Search results')).toBeVisible()
}

async function signOut() {
  await button('open drawer').click()
  await button('Logout').click()
}

const openSmartLists = () => page.getByRole('heading', { level: 1 }).click()

/**
 * Each row holds a name, the request that falls silent, the step that sends it, the step that
 * tries again and what appears once it works.
 */
const WAITS = [
  ['signing in', 'PUT users/login', signIn, () => button('Sign In').click(), () => rows.first()],
  ['the first list', 'POST search/lead', signIn, tryAgain, () => rows.first()],
  ['the smart lists', 'GET search-lists/lead', openSmartLists, tryAgain, () => button('All Leads')],
  ['a search', 'POST search/lead', search, tryAgain, () => rows.first()],
  ['signing out', 'DELETE tokens/logout', signOut, () => button('Logout').click(), () => email],
] as const

test.each([
  ...WAITS.map(([what, ...wait]) => [what, 'no reply', noReply, ...wait] as const),
  // Signing out needs no whole reply.
  ...WAITS.slice(0, -1).map(([what, ...wait]) => [what, 'half a reply', halfReply, ...wait] as const),
])('%s with %s for 30 seconds can be tried again', async (_, __, silent, request, begin, again, found) => {
  let isSilent = false
  const reply = vi.fn((message: Request) => (isSilent ? silent(message) : undefined))
  await openApp(begin === signIn ? '/' : 'home', { replies: { [request]: reply } })
  // The home screen's own first search must be answered before the silence starts, or it would be
  // the one that hangs.
  if (begin !== signIn) await expect.element(rows.first()).toBeVisible()
  isSilent = true
  // Calls made while the app opened are forgotten, so the poll below waits for the request of this
  // step. Only then may the clock jump.
  reply.mockClear()
  await begin()
  await expect.poll(() => reply).toHaveBeenCalled()
  vi.advanceTimersByTime(25_000)
  expect(reply.mock.lastCall?.[0].signal.aborted).toBe(false)
  const told = page.getByText('No internet!').first()
  await expect.element(told).not.toBeInTheDocument()
  vi.advanceTimersByTime(6_000)
  await expect.element(told).toBeVisible()
  isSilent = false
  await again()
  await expect.element(found()).toBeVisible()
})

test('a download may take minutes, but not 30 seconds without progress', async () => {
  const saved = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  let file: ReadableStreamDefaultController<Uint8Array> | undefined
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    const body = new ReadableStream({
      start(controller) {
        file = controller
        signal?.addEventListener('abort', () => controller.error(signal.reason))
      },
    })
    return new Response(body)
  })
  const onProgress = vi.fn()
  const outcome = vi.fn()
  download(`${location.origin}/v1/files/1`, 'offer.pdf', onProgress).then(outcome, outcome)
  // Five pauses of 25 seconds make 125 in all, yet none reaches 30. Progress must be seen before
  // each jump, or the wait would go on counting from the part before.
  for (let part = 1; part <= 5; part++) {
    await expect.poll(() => file).toBeDefined()
    file?.enqueue(new Uint8Array(8))
    await expect.poll(() => onProgress).toHaveBeenCalledTimes(part)
    vi.advanceTimersByTime(25_000)
  }
  expect(outcome).not.toHaveBeenCalled()
  vi.advanceTimersByTime(6_000)
  await expect.poll(() => outcome).toHaveBeenCalledWith(expect.any(Error))
  expect(saved).not.toHaveBeenCalled()
})
