/*
 * Covers the e-mails of a record: the list of threads, a single e-mail with its people, and its
 * content in a frame. openEmails replaces the search reply with the given e-mails and opens the
 * list; openEmail goes on from there to the unfolded content and returns the frame's document.
 * Tests on content compare that document with the HTML that was sent, and some then resize it or
 * tap its links. The last tests also call getPreview directly, to check the text it extracts and
 * how much HTML it parses.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { getPreview } from '../src/features/emails/data/email_preview'
import { dragDown } from './drag_down'
import { expectAccessible } from './expect_accessible'
import { handedOver } from './handed_over'
import { openApp, type Replies, refusal } from './open_app'

const SEARCH = 'POST email-threads/search'
const PROFILE = 'GET users/me.json'

/**
 * The default profile is taken to be this user, so the e-mails speak of her as me.
 */
const ASHA = { id: 1, entity: 'user', name: 'Asha Rao', email: 'asha@example.com' }
/** Has the id of the user, but is somebody else. */
const KAVYA = { id: 1, entity: 'contact', name: 'Kavya Sharma', email: 'kavya@example.com' }
const RAVI = { id: 2, entity: 'user', name: 'Ravi Menon', email: 'ravi@example.com' }

const rows = page.getByRole('feed', { name: 'Emails' }).getByRole('article')
const button = (name: string) => page.getByRole('button', { name, exact: true })

// Both are changed by the test on a small phone and would carry over to the next one.
afterEach(async () => {
  document.documentElement.style.fontSize = ''
  await page.viewport(390, 844)
})

/** Opens the e-mails of a record, which are these instead of the service's own. */
async function openEmails(emails: object[], replies: Replies = {}) {
  // The defaults come first, so any field a test gives wins over them, an undefined one included.
  // Ids count up from 1.
  const content = emails.map((email, index) => ({ id: index + 1, from: KAVYA, to: [ASHA], ...email }))
  // The given replies come last, so a test can also replace the search itself.
  const sent = await openApp('home', { replies: { [SEARCH]: () => Response.json({ content }), ...replies } })
  navigator.open('home/emails', { kind: 'contact', id: 7 })
  await expect.element(page.getByRole('heading', { name: 'Emails' })).toBeVisible()
  return sent
}

/** Opens an e-mail as the user does, and unfolds it. */
async function openEmail(email: object): Promise<Document> {
  // The frame is found by its title, which is the subject. Callers must therefore leave the
  // subject as it is.
  await openEmails([{ subject: 'Desks', ...email }])
  await rows.getByRole('button').click()
  await button('Kavya Sharma').click()
  // Looks the frame up on each call, so that polling doesn't hold on to an element that was
  // replaced meanwhile.
  const getFrame = () => page.getByTitle('Desks').element() as HTMLIFrameElement
  // A height above zero shows that the content has been measured and the frame sized.
  await expect.poll(() => getFrame().offsetHeight).toBeGreaterThan(0)
  // A browser gives out this document only for a frame of the same origin, so these tests depend
  // on the frame keeping the app's origin.
  return getFrame().contentDocument as Document
}

test("a record's threads come page by page, for its relation rule", async () => {
  const sent = await openEmails([])
  await expect.element(page.getByText("You don't have any emails yet")).toBeVisible()
  // The numeric id of the route becomes a string, and the kind of the record becomes the entity of
  // the rule.
  expect(sent.find(({ request }) => request === SEARCH)).toMatchObject({
    query: { size: '10', page: '1' },
    body: { jsonRule: { rules: [{ id: 'related_to', value: { id: '7', entity: 'contact' } }] } },
  })
})

test('a row shows what a thread is about', async () => {
  // The style must leave no text, the end of a paragraph must become a space, and the bold letters
  // must not split the word twice.
  const body = '<style>p { color: red }</style><p>Thursday is fine.</p><p>Please ring <b>tw</b>ice.</p>'
  await openEmails([
    { subject: 'Delivery', body, read: false, count: 4, attachmentCount: 2, sentAt: '2026-06-01T12:00:00Z' },
    { read: true },
    { subject: 'Empty', body: '', read: true },
  ])
  await expect
    .element(rows.nth(0))
    .toHaveTextContent(/^KSDeliveryThursday is fine. Please ring twice.24Jun 01, 2026 at/)
  await expect.element(rows.nth(0)).toHaveAccessibleName(/^Unread, Delivery, Jun 01/)
  // Missing fields are shown as placeholders. In the row below, an existing but empty body leaves
  // nothing after the subject.
  await expect.element(rows.nth(1)).toHaveTextContent(/^KS_ _ _ __ _ _ _$/)
  await expect.element(rows.nth(2)).toHaveTextContent(/^KSEmpty$/)
  await expectAccessible()
})

// The initials are the sender's, unless the user is the sender: then they are those of the first
// recipient. The user counts as me anywhere among the recipients, as in the third row. Kavya
// shares the user's id but not the entity, so comparing ids alone would break the first two rows.
// Without a name, the address stands for the recipient.
test.each([
  [KAVYA, [ASHA], 'KS', 'To me'],
  [RAVI, [KAVYA], 'RM', 'To Kavya Sharma'],
  [RAVI, [KAVYA, ASHA], 'RM', 'To me'],
  [ASHA, [KAVYA, RAVI], 'KS', 'To Kavya Sharma'],
  [ASHA, [{ ...RAVI, name: undefined }], '__', 'To ravi@example.com'],
  [ASHA, [], 'U', 'To _ _ _ _'],
])('an e-mail from %o to %o has the initials %s and goes "%s"', async (from, to, initials, recipient) => {
  await openEmails([{ subject: 'Desks', from, to }])
  await expect.element(rows).toHaveTextContent(new RegExp(`^${initials}Desks`))
  await rows.getByRole('button').click()
  await expect.element(button(recipient)).toBeVisible()
})

test('without a mailbox no thread is asked for, until the user has connected one and pulls', async () => {
  let emailProvider: string | undefined
  // Built anew for each request, so the provider set later is seen by the next one. As long as it
  // is undefined, JSON leaves the field out.
  const profile = () => Response.json({ id: 1, firstName: 'Asha', emailProvider })
  const sent = await openEmails([{ subject: 'Desks' }], { [PROFILE]: profile })
  const notice = page.getByText('No email account connected')
  await expect.element(notice).toBeVisible()
  expect(sent.map(({ request }) => request)).not.toContain(SEARCH)
  emailProvider = 'GOOGLE'
  // Pulling at the notice loads the profile again, and the threads follow since there is a mailbox
  // now.
  await dragDown(notice.element(), 200)
  await expect.element(rows).toHaveTextContent(/Desks/)
  await dragDown(rows.element(), 200)
  // One search came with the first pull and one with the second.
  await expect.poll(() => sent.filter(({ request }) => request === SEARCH)).toHaveLength(2)
})

// The list needs both requests, so each of them fails once while the other is answered as usual.
test.each([PROFILE, SEARCH])('when %s fails, the user can try again', async (request) => {
  let isDown = true
  const reply = request === SEARCH ? { content: [] } : { id: 1, emailProvider: 'GOOGLE' }
  const replies = { [request]: () => (isDown ? refusal(503) : Response.json(reply)) }
  await openEmails([], replies)
  await expect.element(button('Try again')).toBeVisible()
  isDown = false
  await button('Try again').click()
  await expect.element(page.getByText("You don't have any emails yet")).toBeVisible()
})

test('the user is told of a pull that fails', async () => {
  let isDown = false
  // The profile has no provider, so the page shows the notice, which must survive the failed pull.
  const profile = () => (isDown ? refusal(503) : Response.json({ id: 1 }))
  await openEmails([], { [PROFILE]: profile })
  const notice = page.getByText('No email account connected')
  await expect.element(notice).toBeVisible()
  // A toast outlives its test.
  await expect.element(page.getByRole('status')).toHaveTextContent('')
  isDown = true
  await dragDown(notice.element(), 200)
  // Any text will do: what counts is that the user is told something.
  await expect.element(page.getByRole('status')).toHaveTextContent(/./)
  await expect.element(notice).toBeVisible()
})

test('an e-mail shows its people on request, and its content once it is unfolded', async () => {
  await openEmails([
    { subject: 'Desks', body: '<p>Hello</p>', count: 3, attachmentCount: 2, to: [ASHA, RAVI] },
  ])
  await rows.getByRole('button').click()
  await expect.element(page.getByRole('heading', { name: 'Desks' })).toBeVisible()
  await expect.element(page.getByText('3 emails')).toBeVisible()
  const people = page.getByText('ravi@example.com')
  await button('To me').click()
  await expect.element(people).toBeVisible()
  // The frame isn't even created before the e-mail is unfolded.
  expect(page.getByTitle('Desks').elements()).toEqual([])
  await button('Kavya Sharma').click()
  await expect.element(page.getByTitle('Desks')).toBeVisible()
  // Unfolding the content must not fold the people, who were opened by another button.
  await expect.element(people).toBeVisible()
  await expectAccessible(page.getByRole('main').last().element())
  await button('Kavya Sharma').click()
  // Folding has two different effects: the frame must be out of sight, while the people must have
  // left the document.
  await expect.element(page.getByTitle('Desks')).not.toBeVisible()
  await expect.element(people).not.toBeInTheDocument()
})

/**
 * HEIGHT is replaced by a number when the picture is to change its size. As a data address it
 * needs no request.
 */
const PICTURE = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="20" height="HEIGHT"/>'

/**
 * Each script writes a name of its own to top.ran, and each remote address ends in a word of its
 * own, so what is left over tells where it came from. The style and the background colour are
 * there to survive, as are the remote picture, the paragraphs and the link.
 */
const HOSTILE = `<style><!-- p { color: rgb(1, 2, 3) } @import "https://evil.example/style"; --></style>
<body style="background: rgb(4, 5, 6) url(${location.origin}/style)" onload="top.ran = 'body'">
<script>top.ran = 'script'</script><script src="https://evil.example/script"></script>
<img src="https://evil.example/picture" onerror="top.ran = 'handler'">
<svg onload="top.ran = 'svg'"><script>top.ran = 'svg script'</script><image href="https://evil.example/svg" /></svg>
<math><mtext><table><mglyph><style><img src=x onerror="top.ran = 'math'"></style></mglyph></table></mtext></math>
<iframe src="https://evil.example/frame"></iframe><iframe srcdoc="<script>top.ran = 'srcdoc'</script>"></iframe>
<object data="https://evil.example/object"></object><embed src="https://evil.example/embed">
<meta http-equiv="refresh" content="0;url=https://evil.example/refresh"><base href="https://evil.example/">
<link rel="stylesheet" href="https://evil.example/link"><video src="https://evil.example/video" autoplay></video>
<form action="https://evil.example/form"><p>In a form</p><input autofocus onfocus="top.ran = 'focus'"><button>Sign in</button></form>
<p><a href="javascript:top.ran = 'link'">Run</a></p></body>`

test('of a hostile e-mail nothing runs, and only its texts, styles and pictures are left', async () => {
  const email = await openEmail({ body: HOSTILE })
  // The form is gone but the paragraph in it remains, and so does the image, without its handler.
  expect(
    [...new Set(Array.from(email.body.querySelectorAll('*'), ({ localName }) => localName))].sort(),
  ).toEqual(['a', 'img', 'p'])
  // The picture is the one remote address that may remain, and no attribute may start with on.
  expect(email.body.innerHTML).not.toMatch(/ on\w+=|evil.example\/(?!picture)/)
  expect(email.body).toHaveTextContent(/^In a form Run$/)
  // The rule stood between comment marks and before an import, and must apply nonetheless.
  expect(getComputedStyle(email.querySelector('p') as Element).color).toBe('rgb(1, 2, 3)')
  expect(getComputedStyle(email.body).backgroundColor).toBe('rgb(4, 5, 6)')
  await userEvent.click(email.querySelector('a') as Element)
  expect(window).not.toHaveProperty('ran')
  // Either must hold if the other has a hole.
  const frame = page.getByTitle('Desks').element() as HTMLIFrameElement
  expect(frame.sandbox).not.toContain('allow-scripts')
  // The policy refuses everything by default and then admits pictures from https and data
  // addresses, and inline styles.
  expect(email.querySelector('meta[http-equiv="Content-Security-Policy"]')).toHaveAttribute(
    'content',
    "default-src 'none'; img-src https: data:; style-src 'unsafe-inline'",
  )
})

// Web addresses are normalised: the scheme in small letters, a slash for the empty path. Of a
// mailto link just the decoded address remains, so %2B becomes a plus sign, and cc and body are
// dropped. %ff can't be decoded as UTF-8, and nobody has no domain, so neither is a link any more.
// Other schemes, relative paths and anchors lose their address too.
test.each([
  ['https://example.com/desks?id=1', 'https://example.com/desks?id=1'],
  ['HTTP://example.com', 'http://example.com/'],
  ['mailto:ravi%2Bcrm@example.com?cc=all@example.com&body=hi', 'mailto:ravi+crm@example.com'],
  ['mailto:nobody', undefined],
  ['mailto:%ff', undefined],
  ['javascript:alert(1)', undefined],
  ['data:text/html,hi', undefined],
  ['tel:123', undefined],
  ['/v1/users', undefined],
  ['#top', undefined],
])('a tap on a link to %s opens %s', async (href, opened) => {
  const links = handedOver()
  // The target of the e-mail must be overruled: a link that is kept gets _blank below.
  const email = await openEmail({ body: `<a href="${href}" target="_self"><b>Look</b></a>` })
  const link = email.querySelector('a') as HTMLAnchorElement
  // Safari calls no listener in there: the link must do by itself.
  expect(link.getAttribute('href')).toBe(opened ?? null)
  if (opened) expect([link.target, link.rel]).toEqual(['_blank', 'noopener noreferrer'])
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
  // The tap lands on the bold text inside, so the listener has to look for the link around it.
  link.querySelector('b')?.dispatchEvent(tap)
  expect(links.map(({ href }) => href)).toEqual(opened ? [opened] : [])
  // The browser's own navigation is stopped when the app has opened the link itself; otherwise the
  // tap is left alone.
  expect(tap.defaultPrevented).toBe(opened !== undefined)
})

// These heights depend on the frame, whose own height depends on the content. With 100vh and 20 px
// of padding on both sides, a frame of 500 px would ask for 540, then for 580, and so on without
// end.
test.each([
  ['', 'height: 30px'],
  ['html, body { height: 100% !important }', 'min-height: 100vh; padding: 20px'],
  ['', 'height: 110dvh'],
])(
  'an e-mail with the styles "%s" and "%s" is shown whole, also when a picture comes late',
  async (sheet, style) => {
    const body = `<style>${sheet}</style><div style="${style}">Hello</div><img src="${PICTURE}"><p>The end</p>`
    const email = await openEmail({ body })
    const frame = page.getByTitle('Desks').element()
    // One pixel of tolerance allows for rounding, since both heights are whole numbers.
    const isWhole = () => Math.abs(frame.clientHeight - email.documentElement.scrollHeight) <= 1
    await expect.poll(isWhole).toBe(true)
    const former = frame.clientHeight
    // Stands for a picture that loads late: the content grows after the frame was first measured.
    email.querySelector('img')?.setAttribute('src', PICTURE.replace('HEIGHT', '500'))
    await expect.poll(() => frame.clientHeight).toBeGreaterThan(former + 300)
    await expect.poll(isWhole).toBe(true)
    const { clientHeight } = frame
    // A frame that feeds its own growth would have changed again within 300 ms.
    await new Promise((resolve) => setTimeout(resolve, 300))
    expect(frame.clientHeight).toBe(clientHeight)
  },
)

test('a wide e-mail scrolls in its frame, and the page does not, on a small phone with large texts', async () => {
  await page.viewport(320, 568)
  document.documentElement.style.fontSize = '200%'
  // 102 letters without a place to break.
  const long = 'Donaudampfschifffahrtsgesellschaft'.repeat(3)
  const email = await openEmail({
    body: '<table width="600"><tr><td>Desks</td></tr></table>',
    count: 12,
    attachmentCount: 12,
    sentAt: '2026-06-01T12:00:00Z',
    to: [{ ...RAVI, name: long, email: `${long}@example.com` }],
  })
  // The table is wider than the phone, and the frame's document must keep that width for scrolling
  // instead of cutting it off.
  expect(email.documentElement.scrollWidth).toBeGreaterThan(600)
  await button(`To ${long}`).click()
  await expect.element(page.getByText(`${long}@example.com`)).toBeVisible()
  const main = page.getByRole('main').last().element()
  const isCutOff = (element: Element) => element.getBoundingClientRect().right > 320
  // Elements inside a dd are left out, but the dd itself must still fit into 320 px.
  expect([...main.querySelectorAll(':not(dd *)')].filter(isCutOff)).toEqual([])
})

// Unclosed list items are still told apart, and a form keeps its text but not its button. The last
// two rows put 85,000 characters of style and 100,000 of picture before the text, so a preview
// that merely cuts off the beginning of the HTML would come out empty.
test.each([
  ['Hello<div>Asha</div><ul><li>one<li>two</ul>', 'Hello Asha one two'],
  [
    '<title>News</title><script>run()</script><style>p{}</style><form>Offer<button>Buy</button></form>',
    'Offer',
  ],
  [`<style>${'p { color: red } '.repeat(5000)}</style><p style="x">Below a long style`, 'Below a long style'],
  [`<img src="data:image/png;base64,${'A'.repeat(100_000)}">Below a picture`, 'Below a picture'],
])('the preview of %.60s is "%s"', (html, text) => {
  // The test folds white space into single blanks, so the kind and amount of it is not fixed here.
  expect(getPreview(html).replace(/\s+/g, ' ')).toBe(text)
})

test('of a long e-mail only the beginning is cleaned for the preview', () => {
  const parse = vi.spyOn(DOMParser.prototype, 'parseFromString')
  // The input has 1.8 million characters, of which the preview keeps 500.
  expect(getPreview('<p>Hello, this is a long e-mail.</p>'.repeat(50_000))).toHaveLength(500)
  // Adds up the input of all parser calls, so parsing the whole e-mail in small pieces would fail
  // as well.
  const read = parse.mock.calls.reduce((sum, [html]) => sum + String(html).length, 0)
  expect(read).toBeLessThan(50_000)
})

// Neither body ever closes what it opens. Code that searches the rest of the text again from each
// of the 200,000 comment marks or 2,000,000 brackets would take time that grows with the square of
// the length.
test.each([
  ['comments', `<style>${'/* '.repeat(200_000)}</style>`],
  ['tags', '<'.repeat(2_000_000)],
])('an e-mail with %s that never end does not freeze the app', async (_, body) => {
  const start = performance.now()
  const email = await openEmail({ body: `<p>Hello</p>${body}` })
  expect(email.body.textContent).toContain('Hello')
  // The limit includes opening the app and the e-mail, so it is wide: it is there to notice a
  // freeze and not a slow machine.
  expect(performance.now() - start).toBeLessThan(15_000)
})
