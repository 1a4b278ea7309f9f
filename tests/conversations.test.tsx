/*
 * Opens the calls of a lead, contact or deal and checks how they are requested, shown, filtered
 * and deleted, and who may do so. `openCalls` starts the app on a service of its own, opens the
 * record, waits until its page has finished asking, empties the log and only then opens the
 * conversations, so the log starts with their first search. Where the content of a row matters,
 * `withCalls` replaces the search result by calls made for the test; elsewhere the service's own
 * calls are used.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { CallRepository } from '../src/data/calls/call_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'

const SEARCH = 'POST call-logs/search'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const rows = page.getByRole('tabpanel', { name: 'Calls' }).getByRole('article')
/**
 * Reads the menu at one moment without waiting, so callers have to poll it.
 */
const options = () =>
  page
    .getByRole('menuitem')
    .elements()
    .map((option) => option.textContent)

/**
 * `kind` and `phoneNumbers` are used up by `openCalls`; everything else goes on to `openApp`.
 */
interface Options extends AppOptions {
  kind?: 'lead' | 'contact' | 'deal'
  /** In place of the record's own ones. */
  phoneNumbers?: object[]
}

/** Opens the calls of a record. The second lead and the first contact and deal have calls of every sort. */
async function openCalls({ kind = 'lead', phoneNumbers, replies = {}, ...options }: Options = {}) {
  const service = createService()
  const sent = await openApp('home', { service, replies, ...options })
  const { content } = await repositoryOf(kind).search()
  const id = content[kind === 'lead' ? 1 : 0]?.id as number
  // The id is known only once the app runs, so the handler is added to the `replies` object that
  // the app already holds. It lets the service answer and swaps only the phone numbers, leaving
  // the rest of the record real.
  if (phoneNumbers)
    replies[`GET ${kind}s/${id}`] = async (message) =>
      Response.json({ ...(await (await service.fetch(message)).json()), phoneNumbers })
  navigator.open(`home/${kind}_details`, { id })
  // The last of what the record's page asks for.
  await expect.element(page.getByRole('region', { name: 'Recent Notes' })).toBeVisible()
  // Had the log been emptied before the page's last request, that request could turn up among
  // those of the conversations and upset the checks on `sent`.
  sent.length = 0
  await button('Conversations').click()
  return { sent, id }
}

/** Answers with these calls in place of the service's own. */
const withCalls = (...calls: object[]) => ({
  // Ids count from 1 in the order given, unless a call brings its own. The same calls answer every
  // search, whatever its page or filter, and each time in a new response, since a body can be read
  // only once.
  [SEARCH]: () => Response.json({ content: calls.map((call, index) => ({ id: index + 1, ...call })) }),
})

test('the calls of a lead come with one request, and more when the end comes near', async () => {
  const { sent, id } = await openCalls()
  await expect.element(rows.first()).toBeVisible()
  await expectAccessible()
  // The first request must already be the search, limited to this lead. The id goes out as text
  // inside the rule, although the record holds a number.
  expect(sent[0]).toMatchObject({
    request: SEARCH,
    query: { page: '1', size: '10' },
    body: {
      jsonRule: {
        condition: 'AND',
        rules: [
          {
            id: 'related_to',
            type: 'related_lookup',
            operator: 'equal',
            value: { id: String(id), entity: 'lead' },
          },
        ],
      },
    },
  })
  expect(sent.filter(({ request }) => request !== SEARCH)).toEqual([])
  // With ten calls to a page, index 9 is the last row of the first page. Scrolling to it must
  // bring the request for page 2.
  rows.nth(9).element().scrollIntoView()
  await expect.poll(() => sent.map(({ query }) => query.page)).toContain('2')
})

test('a row tells what became of the call, and what belongs to it', async () => {
  // The first of June lies in 2026 in every time zone, so the pattern below checks just the year
  // and leaves day and hour open.
  const time = '2026-06-01T04:30:00Z'
  // Only deals are counted, in either spelling of `entity`, so these three entries give "2 Deals
  // associated".
  const relatedTo = [
    { id: 1, entity: 'contact' },
    { id: 2, entity: 'deal', name: 'Desks' },
    { id: 3, entity: 'DEAL', name: 'Chairs' },
  ]
  const recording = { id: 5, fileName: 'call.wav' }
  await openCalls({
    kind: 'contact',
    replies: withCalls(
      {
        outcome: 'connected',
        callType: 'outgoing',
        startTime: time,
        relatedTo,
        notesCount: 1,
        duration: 65,
        callRecording: recording,
      },
      { outcome: 'NO_ANSWER', callType: 'incoming', notesCount: 3, createdBy: { id: 1, name: 'Asha Rao' } },
      { outcome: 'voicemail', callType: 'incoming' },
    ),
  })
  // Parts follow each other without spaces in `textContent`. The 65 seconds appear as 00:01:05,
  // and one note is "1 Note" while three are "3 Notes".
  await expect
    .element(rows.nth(0))
    .toHaveTextContent(/^Connected.*2026 at.*1 Note added2 Deals associatedCall recording00:01:05$/)
  await expect.element(rows.nth(1)).toHaveTextContent(/^No Answer3 Notes addedAsha Rao$/)
  // Anchored at both ends: a call with nothing but an outcome must show no empty part for notes,
  // deals, recording or duration.
  await expect.element(rows.nth(2)).toHaveTextContent(/^Voicemail$/)
})

// The first user may edit as long as the call's number is one of the record's; 3023125648 differs
// in its last digit and leaves only Delete. The other user may edit and delete as owner or
// creator, but only edit when somebody else owns the call.
test.each([
  ['asha', {}, ['Edit', 'Delete']],
  // The number as the service may hold it: with its dial code and in groups.
  ['asha', { phoneNumber: '+1 302 312 5647' }, ['Edit', 'Delete']],
  ['asha', { phoneNumber: '3023125648' }, ['Delete']],
  ['ravi', { owner: { id: 2, name: 'Ravi Menon' } }, ['Edit', 'Delete']],
  ['ravi', { createdBy: { id: 2, name: 'Ravi Menon' } }, ['Edit', 'Delete']],
  ['ravi', { owner: { id: 1, name: 'Asha Rao' } }, ['Edit']],
])('%s may do with a call of %o: %o', async (name, call, expected) => {
  // Held in groups and with a separate dial code, yet it has to equal both "3023125647" and "+1
  // 302 312 5647" in the table above.
  const phoneNumbers = [{ type: 'MOBILE', value: '302 312 5647', dialCode: '+1', code: 'US' }]
  await openCalls({
    email: `${name}@example.com`,
    replies: withCalls({ outcome: 'busy', phoneNumber: '3023125647', ...call }),
    phoneNumbers,
  })
  await button('Call options').click()
  await expect.poll(options).toEqual(expected)
})

test('a call without any options has no menu', async () => {
  // This call has neither number, owner nor creator, so nothing entitles this user to an option,
  // and the button itself is left out.
  await openCalls({ email: 'ravi@example.com', replies: withCalls({ outcome: 'busy' }) })
  await expect.element(rows.first()).toHaveTextContent('Busy')
  await expect.element(button('Call options')).not.toBeInTheDocument()
})

test('a filter asks for its calls, and may find none', async () => {
  const { sent } = await openCalls()
  await expect.element(rows.first()).toBeVisible()
  await button('Filter').click()
  await page.getByRole('combobox', { name: 'Search filter' }).fill('Out')
  await page.getByRole('option', { name: 'Outcome' }).click()
  await expect.element(page.getByRole('combobox', { name: 'Select Operator*' })).toHaveTextContent('Equals')
  await page.getByRole('combobox', { name: 'Select Value*' }).click()
  await page.getByRole('option', { name: 'Missed Call' }).click()
  await button('Apply').click()
  await expect.element(rows.first()).toHaveTextContent(/^Missed Call/)
  // Takes the latest search, as earlier ones went out without the filter. Arrays must agree in
  // length here, so the filter is added to the rule for the record and nothing else is. The label
  // "Missed Call" is sent as "missed_call".
  await expect
    .poll(() => sent.findLast(({ request }) => request === SEARCH)?.body)
    .toMatchObject({
      jsonRule: {
        rules: [
          { id: 'related_to' },
          { id: 'outcome', operator: 'equal', type: 'string', value: 'missed_call' },
        ],
      },
    })
})

// The replies are functions so that each request gets a fresh response, even if the list asks more
// than once.
test.each([
  ['No Call Logs Found', 'No call logged yet', () => Response.json({ content: [] })],
  ['Something went wrong!', 'Try again', () => refusal(503)],
])('a list that stays empty says "%s"', async (title, more, reply) => {
  await openCalls({ replies: { [SEARCH]: reply } })
  await expect.element(page.getByText(title)).toBeVisible()
  await expect.element(page.getByText(more)).toBeVisible()
})

test('a deleted call leaves the list', async () => {
  const { sent } = await openCalls()
  const first = rows.first()
  await expect.element(first).toBeVisible()
  // The name is kept before deleting, because `first` is looked up anew each time and would then
  // find the next row.
  const name = first.element().getAttribute('aria-label') as string
  await button('Call options').first().click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect.element(page.getByText('Are you sure you want to delete this record?')).toBeVisible()
  await button('Delete').click()
  await expect.element(page.getByText('Call log deleted')).toBeVisible()
  await expect.element(page.getByRole('article', { name })).not.toBeInTheDocument()
  expect(sent.filter(({ request }) => request.startsWith('DELETE'))).toHaveLength(1)
})

test('a call that somebody else has deleted leaves the list once it was opened', async () => {
  const { id } = await openCalls()
  const first = rows.first()
  await expect.element(first).toBeVisible()
  const name = first.element().getAttribute('aria-label') as string
  // Finds the call by its outcome and the record it belongs to. The test holds only if this is the
  // very call in the first row, whose name was noted above.
  const [call] = (await new CallRepository().search({ size: 1000 })).content.filter(
    ({ outcome, relatedTo }) => outcome === 'voicemail' && relatedTo[0]?.id === id,
  )
  // Deletes through a separate repository, not through the list, so the list still shows the call
  // until it is opened.
  await new CallRepository().delete(call?.id as number)
  await first.getByRole('button').first().click()
  await expect.element(page.getByText(/been lost/)).toBeVisible()
  navigator.back()
  await expect.element(rows.first()).toBeVisible()
  // Opening the call revealed the loss; on return its row must be gone although nobody deleted it
  // in this list.
  await expect.element(page.getByRole('article', { name })).not.toBeInTheDocument()
})

test('whoever may not call has no conversations', async () => {
  await openApp('home', { email: 'lena@example.com' })
  const { content } = await repositoryOf('lead').search()
  navigator.open('home/lead_details', { id: content[0]?.id as number })
  // Comes with the user's rights.
  await expect.element(button('Actions')).toBeVisible()
  await expect.element(button('Conversations')).not.toBeInTheDocument()
  await button('Actions').click()
  // Waits for the sheet's content, as "Log a Call" would also be missing before the sheet had
  // opened.
  await expect.element(page.getByRole('heading', { name: 'Communications' })).toBeVisible()
  await expect.element(button('Log a Call')).not.toBeInTheDocument()
})
