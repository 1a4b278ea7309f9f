/*
 * Follows an attachment from the tap on its button to the file that is handed to the browser.
 * openMessage replies to three kinds of request: the message, the link to a file, and the file
 * itself. It returns what was saved, what was requested and which toasts were shown, and the tests
 * compare these three. halfFile keeps a download open at its middle, so that closing the dialog or
 * ending the session can happen while it runs.
 */
import { expect, test, vi } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { MessageDetailsDialog } from '../src/common/conversations/message_details_dialog'
import { navigator } from '../src/core/navigation/navigator'
import { ToastUtils } from '../src/core/utils/toasts'
import { MessageRepository } from '../src/data/messages/message_repository'
import { SessionManager } from '../src/data/session/session_manager'
import { expectAccessible } from './expect_accessible'
import { handedOver } from './handed_over'
import { openApp, type Replies, refusal } from './open_app'

const dialog = page.getByRole('dialog')
/**
 * The accessible name starts with Download or Downloading, so one locator finds the button before,
 * during and after a download.
 */
const file = (name: string) => page.getByRole('button', { name: new RegExp(`^Download(ing)? ${name}, `) })
const ring = page.getByRole('progressbar', { name: 'offer.pdf' })

const OFFER = { id: 1, size: 8, fileName: 'offer.pdf' }
/**
 * The link points to the app's own origin, where the reply for the file can answer it. A link to
 * another origin takes a different path, which the last test covers.
 */
const LINK = { file_name: 'offer.pdf', url: `${location.origin}/v1/files/offer` }
/**
 * The text is exactly 8 bytes long, as the header and the size of the attachment say.
 */
const wholeFile = () => new Response('a file..', { headers: { 'content-length': '8' } })

/** Opens the details of a message with these files. All of them are had from the given link. */
async function openMessage({
  attachments = [OFFER] as object[],
  link = () => LINK as object,
  reply = wholeFile as () => Response | Promise<Response>,
} = {}) {
  const saved = handedOver()
  const replies: Replies = {
    'GET messages/7': () => Response.json({ id: 7, direction: 'incoming', attachments }),
    'GET files/offer': () => reply(),
  }
  for (const id of [1, 2, 3, 4]) replies[`GET messages/7/attachments/${id}`] = () => Response.json(link())
  const sent = await openApp('home', { replies })
  const message = await new MessageRepository().getDetails(7, 'lead')
  // Returned to the tests as well, so that the same message can be opened a second time.
  const openDetails = () =>
    navigator.push(<MessageDetailsDialog message={message} recordKind="lead" />, 'overlay')
  openDetails()
  await expect.element(dialog.getByRole('heading', { name: 'Attachments' })).toBeVisible()
  // A toast outlives its test.
  const toasts = vi.spyOn(ToastUtils, 'showCustomToast')
  // Reads the calls anew each time, so it can be polled. The spy was set just before, so toasts of
  // earlier tests are not among them.
  const told = () => toasts.mock.calls.map(([{ message }]) => message)
  return { saved, sent, told, openDetails }
}

/** A file of which one half is there until the rest is sent, or the connection breaks off. */
function halfFile() {
  let stream: ReadableStreamDefaultController<Uint8Array> | undefined
  const half = new TextEncoder().encode('half')
  const body = new ReadableStream({
    // The constructor calls start at once, so the controller is there before finish or breakOff
    // can be called.
    start(controller) {
      stream = controller
      // 4 of the 8 announced bytes, which the tests see as 50%. The stream stays open, so the
      // reader waits for more.
      stream.enqueue(half)
    },
  })
  return {
    // The body can be read once, so each halfFile serves a single request.
    reply: () => new Response(body, { headers: { 'content-length': '8' } }),
    finish() {
      stream?.enqueue(half)
      stream?.close()
    },
    breakOff: () => stream?.error(new TypeError('network error')),
  }
}

/** Doesn't wait until the button is ready for it. */
const tapAtOnce = (button: Locator) => (button.element() as HTMLElement).click()

test('ten taps save one whole file, and ask for it without the session', async () => {
  const { saved, sent, told } = await openMessage()
  await expect.element(page.getByText('1 file attached')).toBeVisible()
  await expectAccessible(dialog.element())
  // The taps follow each other without a pause, so the page may not have shown the first one when
  // the next arrives. They must still lead to one file and one toast.
  for (let tap = 0; tap < 10; tap++) tapAtOnce(file('offer.pdf'))
  await expect.element(page.getByRole('status')).toHaveTextContent('Download Completed')
  expect(told()).toHaveLength(1)
  // The 13 digits are a time in milliseconds, put between name and extension.
  expect(saved.map(({ download }) => download)).toEqual([expect.stringMatching(/^offer_\d{13}\.pdf$/)])
  const asked = sent.filter(({ request }) => request.includes('files'))
  // The array must match in length too, so this also proves a single request. It carries neither
  // token nor query parameters.
  expect(asked).toMatchObject([{ token: undefined, query: {} }])
  await expect.element(file('offer.pdf')).toHaveAccessibleName('Download offer.pdf, 8.00 Bytes')
})

test.each([
  ['a link that has expired', 'Something went wrong!', () => refusal(404)],
  ['a lost connection', 'No internet!', () => Promise.reject(new TypeError('Failed to fetch'))],
  [
    'a file that breaks off',
    'No internet!',
    () => {
      const half = halfFile()
      // The delay lets the first half arrive, so the failure hits a download that is already
      // running.
      setTimeout(half.breakOff, 50)
      return half.reply()
    },
  ],
  [
    'half a file that a browser takes for a whole one',
    'No internet!',
    () => new Response('half', { headers: { 'content-length': '8' } }),
  ],
])('%s: nothing is saved, the user is told and can try again', async (_, message, failure) => {
  // The first request fails and later ones get the whole file, so the second tap can succeed.
  const reply = vi.fn<() => Response | Promise<Response>>(wholeFile).mockImplementationOnce(failure)
  const { saved, told } = await openMessage({ reply })
  await file('offer.pdf').click()
  await expect.poll(told).toEqual([message])
  expect(saved).toEqual([])
  await file('offer.pdf').click()
  await expect.poll(told).toEqual([message, 'Download Completed'])
  expect(saved).toHaveLength(1)
})

test('a download goes on when its dialog is closed, and is found again', async () => {
  const half = halfFile()
  const { saved, sent, told, openDetails } = await openMessage({ reply: half.reply })
  await file('offer.pdf').click()
  await expect.element(ring).toHaveAttribute('aria-valuenow', '50')
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect.element(ring).not.toBeInTheDocument()
  openDetails()
  await expect.element(ring).toHaveAttribute('aria-valuenow', '50')
  await expect.element(file('offer.pdf')).toHaveAccessibleName('Downloading offer.pdf, 8.00 Bytes, 50%')
  await expectAccessible(dialog.element())
  // A tap on a running download must not start another: the last line still counts one request.
  tapAtOnce(file('offer.pdf'))
  await dialog.getByRole('button', { name: 'Close' }).click()
  // The dialog is closed by now, so the saving and the toast can't depend on it.
  half.finish()
  await expect.poll(told).toEqual(['Download Completed'])
  expect(saved).toHaveLength(1)
  expect(sent.filter(({ request }) => request === 'GET files/offer')).toHaveLength(1)
})

test.each(['finish', 'breakOff'] as const)(
  'the next user neither gets nor hears of the files of the former one: %s',
  async (end) => {
    const half = halfFile()
    const { saved, told } = await openMessage({ reply: half.reply })
    await file('offer.pdf').click()
    await expect.element(ring).toBeVisible()
    // Ends the session while half of the file is still to come.
    await SessionManager.end()
    await expect.element(page.getByLabelText('Email')).toBeVisible()
    half[end]()
    // That nothing happens can't be polled for, so the test gives a late save or toast 200 ms to
    // show up.
    await new Promise((resolve) => setTimeout(resolve, 200))
    expect(saved).toEqual([])
    expect(told()).toEqual([])
  },
)

test('files are saved under names that tell them apart', async () => {
  const names = ['my.report.final.pdf', 'README', '', undefined]
  const { saved } = await openMessage({
    attachments: [{ id: 1 }, { id: 2 }, { id: 3, fileName: 'sent.png' }, { id: 4 }],
    // The name is chosen by the number of files saved so far, so the files have to be fetched one
    // after another.
    link: () => ({ ...LINK, file_name: names[saved.length] }),
  })
  // Fixes the time, so the digits in the names are known.
  vi.spyOn(Date, 'now').mockReturnValue(1_614_780_000_000)
  await expect.element(page.getByText('4 files attached')).toBeVisible()
  for (const [index, button] of page
    .getByRole('button', { name: /^Download/ })
    .elements()
    .entries()) {
    ;(button as HTMLElement).click()
    // Waits for each file before the next tap, or two links would get the same name.
    await expect.poll(() => saved).toHaveLength(index + 1)
  }
  // Dots inside the name are dropped except the one before the extension, and README gets no
  // extension. The third file falls back on the attachment's own file name, and the fourth, which
  // has none, on a general one.
  expect(saved.map(({ download }) => download)).toEqual([
    'myreportfinal_1614780000000.pdf',
    'README_1614780000000',
    'sent_1614780000000.png',
    'attachment_1614780000000',
  ])
})

test.each([
  ['in time', true, 1, []],
  ['too late for a new tab', false, 0, ['Something went wrong!']],
])('the link to a file that lies elsewhere comes %s', async (_, isActive, opened, messages) => {
  const url = 'https://files.example/offer.pdf?signature=1'
  const { saved, sent, told } = await openMessage({ link: () => ({ ...LINK, url }) })
  // Browsers allow a new tab only for a short time after a tap. The mock decides whether that time
  // is over when the link arrives.
  vi.spyOn(UserActivation.prototype, 'isActive', 'get').mockReturnValue(isActive)
  await file('offer.pdf').click()
  await expect.poll(() => sent.map(({ request }) => request)).toContain('GET messages/7/attachments/1')
  // The button is ready again once the attempt has ended, so it is then fair to check that nothing
  // was opened.
  await expect.element(file('offer.pdf')).toHaveAttribute('aria-disabled', 'false')
  expect(told()).toEqual(messages)
  // Such a file is handed over by its own address instead of being fetched: one entry in time, an
  // empty list if too late.
  expect(saved.map(({ href }) => href)).toEqual(Array(opened).fill(url))
})
