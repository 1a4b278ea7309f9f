/*
 * Drives the conversations on the page of a lead, contact or deal in a browser: the list of
 * messages, the dialog with the details of one, and the tabs that a user's rights allow.
 * openConversations starts the app and goes straight to the page of a record, and openMessages
 * adds the tap on the tab. Entries in replies, keyed by method and path, take the place of single
 * answers, and sent holds the requests to check.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

const SEARCH = 'POST messages/search'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name })
const bubbles = page.getByRole('tabpanel', { name: 'Messages' }).getByRole('article')
const dialog = page.getByRole('dialog')

interface Options extends AppOptions {
  kind?: 'lead' | 'contact' | 'deal'
}

/** Opens the conversations of a record that has some. */
async function openConversations({ kind = 'lead', ...options }: Options = {}) {
  const sent = await openApp('home', options)
  const { content } = await repositoryOf(kind).search()
  // Takes the second lead, but the first contact or deal; the search has to find that many.
  const id = content[kind === 'lead' ? 1 : 0]?.id as number
  navigator.open(`home/${kind}_details`, { id })
  await button('Conversations').click()
  return { sent, id }
}

async function openMessages(options?: Options) {
  const opened = await openConversations(options)
  await tab('Messages').click()
  return opened
}

/** Answers with these messages in place of the service's own. */
const withMessages = (...messages: object[]) => ({
  // Ids count from 1 unless a message brings its own, so the details of the first are at
  // messages/1. Each call builds a new response, because a body can be read just once.
  [SEARCH]: () =>
    Response.json({ content: messages.map((message, index) => ({ id: index + 1, ...message })) }),
})

test('messages are asked for when they are first shown, and keep their place while others are', async () => {
  const { sent, id } = await openConversations()
  // Filters on each call, so that requests sent later are counted as well.
  const getSearches = () => sent.filter(({ request }) => request === SEARCH)
  await expect.element(tab('Calls')).toHaveAttribute('aria-selected', 'true')
  expect(getSearches()).toEqual([])
  await tab('Messages').click()
  await expect.element(bubbles.first()).toBeVisible()
  await expectAccessible()
  expect(getSearches()[0]).toMatchObject({
    query: { page: '1', size: '10' },
    body: { jsonRule: { rules: [{ id: 'related_to', value: { id: String(id), entity: 'lead' } }] } },
  })
  await expect.element(button('Filter')).not.toBeInTheDocument()
  await tab('Calls').click()
  await expect.element(button('Filter')).toBeVisible()
  await tab('Messages').click()
  await expect.element(bubbles.first()).toBeVisible()
  // Further pages may have been loaded by now, so just the first is counted: a second request for
  // it would mean that the list had been thrown away.
  expect(getSearches().filter(({ query }) => query.page === '1')).toHaveLength(1)
})

const JOHN = { id: 1, entity: 'contact', name: 'John Ngata', phoneNumber: '+64 1' }
const JOAN = { id: 2, entity: 'contact', name: 'Joan', phoneNumber: '+64 2' }

// The texts of a bubble run together without spaces. An outgoing message shows its owner. An
// incoming one shows the first related record on a contact, John, although the number is Joan's;
// on a deal the sender's number decides, which gives Joan. Without a match, or without a name or
// content, four dashes stand in.
test.each<[Options['kind'], object, RegExp]>([
  ['lead', { direction: 'outgoing', owner: { name: 'Asha Rao' }, content: 'One\nTwo' }, /^Asha RaoOne\nTwo/],
  ['lead', { direction: 'outgoing' }, /^- - - -- - - -$/],
  [
    'contact',
    { direction: 'incoming', relatedTo: [JOHN, JOAN], senderNumber: '+64 2', content: 'Hi' },
    /^John NgataHi/,
  ],
  [
    'deal',
    { direction: 'incoming', relatedTo: [JOHN, JOAN], senderNumber: '+64 2', content: 'Hi' },
    /^JoanHi/,
  ],
  ['deal', { direction: 'incoming', relatedTo: [JOHN], senderNumber: '+642', content: 'Hi' }, /^- - - -Hi/],
  ['lead', { attachments: [{ id: 1 }], content: 'Hi' }, /Hi1 attachment$/],
  [
    'lead',
    { attachments: [{ id: 1 }, { id: 2 }], sentAt: '2021-03-03T14:05:00Z' },
    /2 attachmentsMar 03, 2021 at 02:05 PM$/,
  ],
])('on a %s, %o reads %s', async (kind, message, text) => {
  // Set before the app opens, so that 14:05Z reads as 02:05 PM wherever the test runs.
  await travelTo('UTC')
  await openMessages({ kind, replies: withMessages(message) })
  await expect.poll(() => bubbles.first().element().textContent).toMatch(text)
  await travelTo()
})

test.each([
  ['No Messages Found', 'No Message yet', () => Response.json({ content: [] })],
  ['Something went wrong!', 'Try again', () => refusal(503)],
])('a list that stays empty says "%s"', async (title, more, reply) => {
  await openMessages({ replies: { [SEARCH]: reply } })
  await expect.element(page.getByText(title)).toBeVisible()
  await expect.element(page.getByText(more)).toBeVisible()
})

test('the details of a message are asked for anew, and can be closed whatever comes', async () => {
  // Used up by the first request, which is refused; with the array empty, the handler falls
  // through to the real details.
  const answers = [() => refusal(503)]
  const { sent } = await openMessages({
    replies: {
      ...withMessages({ direction: 'outgoing', owner: { name: 'Asha Rao' } }),
      'GET messages/1': () =>
        answers.pop()?.() ?? Response.json({ id: 1, medium: 'SMS', recipientNumber: '+64 1', content: 'Hi' }),
    },
  })
  await button('Message details').click()
  // The details have been refused at this point, so the name can come from the row in the list
  // alone.
  await expect.element(dialog).toHaveAccessibleName('Asha Rao')
  await button('Try again').click()
  await expect.element(dialog).toHaveTextContent('General infoSent viaSMSSent to+64 1Status- - - -MessageHi')
  // The last request is the one from trying again, and it must still name the kind of record.
  expect(sent.findLast(({ request }) => request === 'GET messages/1')?.query.relatedToType).toBe('lead')
  await expectAccessible(dialog.element())
  await button('Close').click()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('the dialog of a message stays where it is when the details come', async () => {
  const { promise, resolve } = Promise.withResolvers<Response>()
  const message = {
    medium: 'SMS',
    content: 'One\nTwo\nThree',
    attachments: [{ id: 7, fileName: 'Quote.pdf' }],
  }
  // The promise stays open until the test resolves it, which holds the dialog in its loading state
  // for as long as the first measurement takes.
  await openMessages({ replies: { ...withMessages(message), 'GET messages/1': () => promise } })
  await button('Message details').click()
  const getTop = () => button('Close').element().getBoundingClientRect().top
  await expect.element(dialog.getByRole('progressbar')).toBeVisible()
  const top = getTop()
  // The details repeat what the row already had, several lines and a file, so the dialog can have
  // its final height from the start.
  resolve(Response.json({ id: 1, ...message }))
  await expect.element(dialog.getByText('Quote.pdf')).toBeVisible()
  expect(getTop()).toBe(top)
})

test.each([
  [{ call: true, sms: false }, ['Calls']],
  [{ call: false, sms: true }, ['Messages']],
  [{ call: false, sms: false }, []],
])('whoever may %o sees %o', async (rights, names) => {
  const answer = async (message: Request) => {
    // The service's own answer is fetched and just the two rights are replaced, so the rest of the
    // lead stays real. options is declared further down, which works because this runs only once
    // the page asks for the lead.
    const { service } = options
    const lead = await (await service.fetch(message)).json()
    return Response.json({ ...lead, recordActions: { ...lead.recordActions, ...rights } })
  }
  const options = { service: createService() }
  await openApp('home', { ...options, replies: { 'GET leads/10180': answer } })
  navigator.open('home/lead_details', { id: 10180 })
  // Comes with the user's rights.
  await expect.element(button('Actions')).toBeVisible()
  // Without either right there is no button and so no tab. Its absence means something only after
  // the wait above, since before that it would be missing for everyone.
  if (names.length) await button('Conversations').click()
  else await expect.element(button('Conversations')).not.toBeInTheDocument()
  const getNames = () =>
    page
      .getByRole('tab')
      .elements()
      .map((one) => one.getAttribute('aria-label'))
  await expect.poll(getNames).toEqual(names)
})
