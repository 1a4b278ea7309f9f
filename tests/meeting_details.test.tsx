/*
 * Drives the page of one meeting, and the meetings in a lead's feed, from the user's side: times,
 * menu, cancelling, deleting, answers, invitees and notes. openMeeting stubs the meeting and hands
 * back the objects behind the stubs, so a test can change the meeting or a reply midway and the
 * next request sees it. Requests are collected in a list that find filters, which is how tests
 * prove that something was sent once or not at all. openFeed instead works with the meetings the
 * service has by itself.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { pressBack } from './press_back'
import { travelTo } from './travel_to'

// Runs after failed tests as well, so a zone that one test travelled to doesn't shift the times in
// the next.
afterEach(() => travelTo())

const button = (name: string) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name })
const panel = (name: string) => page.getByRole('tabpanel', { name })
const heading = (name: string) => page.getByRole('heading', { name })
const dialog = page.getByRole('dialog')
const options = button('Meeting options')
const respond = button('Update Response')

const ASHA = { id: 1, name: 'Asha Rao' }
const RAVI = { id: 2, name: 'Ravi Menon' }
/**
 * Has the same id as Asha, so code that compares ids without the kind of entity takes one for the
 * other.
 */
const LEAD = { id: 1, entity: 'lead', name: 'Ann Lee' }
/**
 * Lies in the future, belongs to Ravi and doesn't list Asha among its participants. Tests that
 * need something else pass the difference as a change, such as OWN, PAST or CANCELLED.
 */
const MEETING = {
  id: 7,
  title: 'Visit',
  status: 'SCHEDULED',
  owner: RAVI,
  allDay: false,
  from: '2030-05-06T03:30:00.000Z',
  to: '2030-05-06T04:30:00.000Z',
  timezone: { id: 372, name: 'Asia/Calcutta' },
  participants: [{ ...RAVI, entity: 'user' }, LEAD],
  relatedTo: [],
}
const OWN = { owner: ASHA }
const PAST = { from: '2020-05-06T03:30:00.000Z', to: '2020-05-06T04:30:00.000Z' }
const CANCELLED = { status: 'CANCELLED' }

interface Options extends AppOptions {
  /**
   * The part of the e-mail address before the '@'; 'asha' if left out.
   */
  user?: string
  /** What the user may do with meetings and notes, in place of the service's own rights. */
  may?: Record<string, readonly string[]>
}

/** Opens the page of one meeting, which the test can change. */
async function openMeeting(change: object = {}, { user = 'asha', may, replies = {}, ...more }: Options = {}) {
  // A copy, so that tests can change it without touching MEETING. The stub below turns it into
  // JSON at each request, so a later change shows at the next load.
  const meeting = { ...MEETING, ...change }
  // Keeps a reply that the test has brought along, such as a refusal.
  replies['GET meetings/7'] ??= () => Response.json(meeting)
  if (may) replies['GET users/me/permissions'] = () => Response.json(toPermissions(may))
  const sent = await openApp('home', { ...more, email: `${user}@example.com`, replies })
  // The name goes along, so the heading is there even when the meeting itself can't be loaded. The
  // wait below relies on that.
  navigator.open('home/meeting_details', { id: 7, name: 'Visit' })
  await expect.element(heading('Visit')).toBeVisible()
  // Filters at the time of the call, so it counts requests made after openMeeting returned, too.
  const find = (request: string) => sent.filter((one) => one.request === request)
  return { meeting, replies, sent, find }
}

/**
 * Turns { note: ['read', 'write'] } into [{ name: 'note', action: { read: true, write: true } }].
 * Rights that aren't named are left out, not set to false.
 */
const toPermissions = (may: Record<string, readonly string[]>) =>
  Object.entries(may).map(([name, rights]) => ({
    name,
    action: Object.fromEntries(rights.map((right) => [right, true])),
  }))

/** The values on a tab's page, by their labels. */
function getValues(name = 'General Information') {
  // Each row is a div whose first two children are the label and the value. While the panel is
  // missing element() throws, so tests poll this function first.
  const rows = panel(name).element().querySelectorAll('dl > div')
  return Object.fromEntries(
    [...rows].map(({ children: [label, value] }) => [label?.textContent, value?.textContent]),
  )
}

async function getOffers(): Promise<(string | null)[]> {
  // Without an offer there is no button at all, which counts as an empty menu.
  if (!options.elements().length) return []
  await options.click()
  const items = page.getByRole('menuitem')
  await expect.element(items.first()).toBeVisible()
  const offers = items.elements().map(({ textContent }) => textContent)
  // Closes the menu and waits until it is gone, so that the function can be polled: the next round
  // has to find the page as this one did.
  await userEvent.keyboard('{Escape}')
  await expect.element(items).toHaveLength(0)
  return offers
}

async function choose(option: string, answer: string) {
  await options.click()
  await page.getByRole('menuitem', { name: option }).click()
  // Hides the helper of the same name within this function; this one looks in the dialog alone.
  const button = dialog.getByRole('button', { name: answer, exact: true })
  await button.click()
  // Tells that the question is closed, not that the request has been answered. Tests wait for the
  // outcome themselves.
  await expect.element(button).not.toBeInTheDocument()
}

/**
 * 18:30 UTC is midnight in India, five and a half hours ahead, so this is the whole of 3 May 2021
 * there.
 */
const DAY = { allDay: true, from: '2021-05-02T18:30:00.000Z', to: '2021-05-03T18:30:00.000Z' }
/**
 * The same text is expected on phones in Auckland and Los Angeles: a whole day is told in the zone
 * of the meeting, not in that of the phone.
 */
const INDIA = '3rd May 2021 at 12:00 AM to 4 May 2021 at 12:00 AM'

// In New York 03:30 UTC is 23:30 on the day before and the end is 00:30, hence two dates and the
// note on the offset. Kolkata and Calcutta are two names of one zone, so no such note is expected
// there. An end at exactly midnight doesn't add a second date.
test.each([
  ['Asia/Kolkata', {}, { Date: 'Monday, 6th May 2030', Time: '09:00 AM - 10:00 AM' }],
  [
    'America/New_York',
    {},
    {
      Date: 'Sunday, 5th May 2030 - Monday, 6th May 2030',
      Time: '11:30 PM - 12:30 AM [UTC-04:00 (EDT)]',
      Timezone: 'Asia/Calcutta',
    },
  ],
  // From 23:30 to 00:30, and to midnight.
  [
    'Asia/Kolkata',
    { from: '2030-05-31T18:00:00.000Z', to: '2030-05-31T19:00:00.000Z' },
    { Date: 'Friday, 31st May 2030 - Saturday, 1st June 2030', Time: '11:30 PM - 12:30 AM' },
  ],
  [
    'Asia/Kolkata',
    { from: '2030-05-31T18:00:00.000Z', to: '2030-05-31T18:30:00.000Z' },
    { Date: 'Friday, 31st May 2030', Time: '11:30 PM - 12:00 AM' },
  ],
  ['Pacific/Auckland', DAY, { 'Date & Time': INDIA }],
  ['America/Los_Angeles', DAY, { 'Date & Time': INDIA }],
  [
    'Asia/Kolkata',
    { ...DAY, to: '2021-05-05T18:30:00.000Z' },
    { 'Date & Time': '3rd May 2021 at 12:00 AM to 6 May 2021 at 12:00 AM' },
  ],
])('on a phone in %s, the time of a meeting %j reads %j', async (zone, change, values) => {
  // The zone has to be set before the app opens and works out its texts.
  await travelTo(zone)
  await openMeeting(change)
  await expect.poll(() => getValues()).toMatchObject(values)
  // The match above would let further rows pass, so they are counted: five with Date and Time
  // apart, four with both in one row.
  expect(Object.keys(getValues())).toHaveLength('Date' in values ? 5 : 4)
})

test('missing values are marked, and the internals have the phone’s days and clock', async () => {
  await travelTo('Asia/Kolkata')
  // 20:15 UTC on 4 May is 1:45 on 5 May in India, so a date taken from the UTC text would be a day
  // behind. The undefined timezone drops out of the JSON.
  await openMeeting({ createdBy: ASHA, createdAt: '2021-05-04T20:15:00.000Z', timezone: undefined })
  await expect
    .poll(() => getValues())
    .toMatchObject({ Timezone: '_ _ _ _', Location: '_ _ _ _', Description: '_ _ _ _' })
  await tab('Internals').click()
  await expect
    .poll(() => getValues('Internals'))
    .toEqual({
      'Created by': 'Asha Rao',
      'Created at': '5th May 2021 at 1:45 AM',
      'Updated by': '_ _ _ _',
      'Updated at': '_ _ _ _',
      Organiser: 'Ravi Menon',
    })
  await expectAccessible()
})

/**
 * Expected for owners as long as the meeting isn't cancelled, even when it is over, as in Mina's
 * case.
 */
const CHANGES = ['Edit meeting', 'Reschedule meeting', 'Cancel meeting']

test.each([
  // Asha may delete everybody's meetings, Ravi and Mina their own, Lena none.
  ['asha', { owner: ASHA }, [...CHANGES, 'Delete meeting']],
  ['asha', { owner: RAVI }, ['Delete meeting']],
  ['ravi', { owner: RAVI }, [...CHANGES, 'Delete meeting']],
  ['ravi', { owner: ASHA }, []],
  ['ravi', { owner: RAVI, ...CANCELLED }, ['Delete meeting']],
  ['ravi', { owner: ASHA, ...CANCELLED }, []],
  ['lena', { owner: { id: 3, name: 'Lena Vogel' } }, CHANGES],
  ['lena', { owner: { id: 3, name: 'Lena Vogel' }, ...CANCELLED }, []],
  ['mina', { owner: { id: 4, name: 'Mina Okoye' }, ...PAST }, [...CHANGES, 'Delete meeting']],
])('the menu offers %s, for a meeting %j, %j', async (user, change, offers) => {
  // No rights are passed, so those that the service holds for this user apply.
  await openMeeting(change, { user })
  // This tab comes with the user's rights.
  if (!offers.length) await expect.element(tab('Notes')).toBeVisible()
  // An expected empty list would match at once, before the rights are there; hence the wait above
  // in that case.
  await expect.poll(getOffers).toEqual(offers)
})

// The right to write alone brings no Notes tab and so no way to add a note; the right to read
// alone brings the tab without the button.
test.each([
  [['read', 'write'], 5, true],
  [['readAll'], 5, false],
  [['write'], 4, false],
])(
  'with the rights %j on notes, there are %i tabs, and notes can be added: %s',
  async (rights, tabs, canAdd) => {
    // Replaces the whole list of rights, so the user has none on meetings here.
    await openMeeting({}, { may: { note: rights } })
    await expect.element(page.getByRole('tab')).toHaveLength(tabs)
    if (tabs === 5) await tab('Notes').click()
    await expect.element(button('Add new note')).toHaveLength(canAdd ? 1 : 0)
  },
)

test('a meeting is cancelled after a question, once, and its page closes', async () => {
  const { replies, find } = await openMeeting(OWN)
  const request = 'POST meetings/7/cancel'
  await choose('Cancel meeting', 'No')
  expect(find(request)).toHaveLength(0)

  // A refusal has to leave the page open with its menu, so that the user can try again.
  replies[request] = () => refusal(400, '1', 'Not now')
  await choose('Cancel meeting', 'Yes')
  await expect.element(page.getByText('Not now')).toBeVisible()
  await expect.element(options).toBeVisible()

  replies[request] = () => new Response()
  await options.click()
  await page.getByRole('menuitem', { name: 'Cancel meeting' }).click()
  await expect.element(dialog).toHaveTextContent('Are you sure, you want to cancel the meeting "Visit"?')
  // Takes the element itself, because the clicks below must follow one another at once. Clicks
  // through the locator would each wait, and the dialog could close between them.
  const yes = dialog.getByRole('button', { name: 'Yes' }).element() as HTMLElement
  for (let tap = 0; tap < 10; tap++) yes.click()
  await expect.element(heading('Visit')).not.toBeInTheDocument()
  // Just the list that the app started with is left.
  await expect.poll(() => navigator.state).toHaveLength(1)
  // One request from the refused try and one from the ten taps.
  expect(find(request)).toHaveLength(2)
})

test('a cancel whose reply is lost shows once the meeting loads again', async () => {
  const { meeting, replies } = await openMeeting(OWN)
  // The service has done the work, but the app gets the error that fetch throws when a connection
  // breaks.
  replies['POST meetings/7/cancel'] = () => {
    meeting.status = 'CANCELLED'
    throw new TypeError('Failed to fetch')
  }
  await choose('Cancel meeting', 'Yes')
  await expect.element(page.getByText('No internet!')).toBeVisible()
  // Asha owns the meeting, so the changes would still be offered if the page hadn't loaded the new
  // status.
  await expect.poll(getOffers).toEqual(['Delete meeting'])
})

test('a deletion holds the page until its outcome is told', async () => {
  // Keeps the request open until the test settles it, so that Back is pressed while the deletion
  // runs.
  const refused = Promise.withResolvers<Response>()
  await openMeeting(OWN, { replies: { 'DELETE meetings/7': () => refused.promise } })
  await choose('Delete meeting', 'Delete')
  await expect.element(dialog.getByRole('progressbar')).toBeVisible()
  // Back has to meet the history as it stands during the deletion, so the entries must have
  // reached 4 first.
  await expect.poll(() => history.state?.entries).toBe(4)
  await pressBack()
  // Comes after Back on purpose: the page must still be there to show the refusal.
  refused.resolve(refusal(400, '1', 'Not now'))
  await expect.element(page.getByText('Not now')).toBeVisible()
  await expect.element(heading('Visit')).toBeVisible()
})

test('a deleted meeting closes all its pages, also when only the reply to the first try was lost', async () => {
  const { replies, find } = await openMeeting(OWN)
  const request = 'DELETE meetings/7'
  await choose('Delete meeting', 'Cancel')
  expect(find(request)).toHaveLength(0)
  replies[request] = () => {
    throw new TypeError('Failed to fetch')
  }
  await choose('Delete meeting', 'Delete')
  await expect.element(page.getByText('No internet!')).toBeVisible()
  // On the second try the meeting is no longer found. The app has to take that as success, not as
  // an error.
  replies[request] = () => refusal(404)
  // A second page of the same meeting makes three entries with the list. One deletion has to close
  // both pages.
  navigator.open('home/meeting_details', { id: 7 })
  await expect.poll(() => navigator.state.length).toBe(3)
  await choose('Delete meeting', 'Delete')
  await expect.poll(() => navigator.state.length).toBe(1)
})

// Asha isn't among the participants in the first case, which reads as no response. In the second,
// the lead and Asha both have the id 1 with different answers, and Asha's must win.
test.each([
  ['others’ invitation', {}, 'RSVP : No response'],
  [
    'own answer, not that of a lead with the same id',
    {
      participants: [
        { ...LEAD, rsvpResponse: 'NO' },
        { ...ASHA, entity: 'user', rsvpResponse: 'MAY_BE' },
      ],
    },
    'RSVP : Maybe',
  ],
  ['own meeting', OWN, undefined],
  ['cancelled meeting', CANCELLED, undefined],
  ['past meeting', PAST, undefined],
])('%s: the answer reads %s', async (_, change, answer) => {
  await openMeeting(change)
  // Asha may delete other people's meetings, so this menu appears in each case and shows that the
  // page is ready before a missing button is looked for.
  await expect.element(options).toBeVisible()
  if (answer) await expect.element(page.getByText('RSVP :')).toHaveTextContent(answer)
  else expect(respond.elements()).toHaveLength(0)
})

test('an answer is sent once, after a failure with the same message, and the page keeps its tab', async () => {
  const { meeting, replies, find } = await openMeeting()
  const request = 'POST meetings/7/rsvp'
  await tab('Invitees').click()
  await respond.click()
  // The button on the page has the same name, so this one is looked up within the dialog.
  const send = dialog.getByRole('button', { name: 'Update Response' })
  const message = dialog.getByRole('textbox', { name: 'Optional message' })
  // Neither the switch alone nor a message of blanks is enough to send; it takes an answer or some
  // text.
  await dialog.getByRole('switch', { name: 'Notify Organiser' }).click()
  await expect.element(send).toBeDisabled()
  await message.fill('  ')
  await expect.element(send).toBeDisabled()
  await message.fill('On the train')
  await dialog.getByText('Yes').click()
  await expectAccessible(dialog.element())

  replies[request] = () => refusal(400, '1', 'Not now')
  await send.click()
  await expect.element(page.getByText('Not now')).toBeVisible()
  await expect.element(message).toHaveValue('On the train')

  replies[request] = async () => {
    // Leaves the request open while the ten clicks arrive, so it is the app that has to stop the
    // repeats.
    await new Promise((resolve) => setTimeout(resolve, 50))
    meeting.participants = [{ ...ASHA, entity: 'user', rsvpResponse: 'YES' } as typeof LEAD]
    return new Response()
  }
  const element = send.element() as HTMLElement
  for (let tap = 0; tap < 10; tap++) element.click()
  await expect.element(page.getByText('RSVP :')).toHaveTextContent('RSVP : Yes')
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(tab('Invitees')).toHaveAttribute('aria-selected', 'true')
  // Two equal bodies: the refused one, and a single one from the ten taps. The id is that of the
  // user, not of the meeting, which is 7.
  expect(find(request).map(({ body }) => body)).toEqual(
    Array(2).fill({ rsvpResponse: 'YES', notifyOrganiser: true, rsvpMessage: 'On the train', id: 1 }),
  )
})

test('a message goes without an answer, and a former answer with a new message', async () => {
  const replies: Options['replies'] = { 'POST meetings/7/rsvp': () => new Response() }
  const { meeting, find } = await openMeeting({}, { replies })
  // Waits for the dialog to close, so that the next call opens a fresh one.
  const write = async (text: string) => {
    await respond.click()
    await dialog.getByRole('textbox').fill(text)
    await dialog.getByRole('button', { name: 'Update Response' }).click()
    await expect.element(dialog).not.toBeInTheDocument()
  }
  // The page must have loaded the meeting without an answer before it is changed below; otherwise
  // the first message would already carry 'NO'.
  await expect.element(respond).toBeVisible()
  const answer = { ...ASHA, entity: 'user', rsvpResponse: 'NO', rsvpMessage: 'Perhaps' }
  meeting.participants = [answer]
  // The page still knows of no answer, so an empty one is sent. It then loads the meeting again
  // and finds 'NO'.
  await write('Perhaps')
  await expect.element(page.getByText('RSVP :')).toHaveTextContent('RSVP : No')
  await respond.click()
  await expect.element(dialog.getByRole('textbox')).toHaveValue('Perhaps')
  await expect.element(dialog.getByRole('radio', { name: 'No' })).toBeChecked()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  // Only the text is new, yet the former answer must go along, or the message would wipe it out.
  await write('Never')
  expect(find('POST meetings/7/rsvp').map(({ body }) => body)).toMatchObject([
    { rsvpResponse: '', rsvpMessage: 'Perhaps', notifyOrganiser: false },
    { rsvpResponse: 'NO', rsvpMessage: 'Never' },
  ])
})

test('invitees have their answers, and records among them can be opened as far as the user may read them', async () => {
  const participants = [
    { ...RAVI, entity: 'user', email: 'ravi@example.com' },
    { ...ASHA, entity: 'user', rsvpResponse: 'YES' },
    // Not the organiser, though the id is the same.
    { ...LEAD, id: 2 },
  ]
  await openMeeting({ participants }, { user: 'mina' })
  // The parts of an invitee's text follow one another without blanks: the name, then the e-mail
  // address or else the kind, then the answer. The owner has 'Organiser' in place of an answer.
  await tab('Invitees').click()
  const people = panel('Invitees').getByRole('listitem')
  await expect.element(people.nth(0)).toHaveTextContent(/Ravi Menonravi@example.comOrganiser$/)
  await expect.element(people.nth(1)).toHaveTextContent(/Asha RaoUserYES$/)
  await expect.element(people.nth(2)).toHaveTextContent(/Ann LeeLeadPending$/)
  // Ann is the one record among them; users can't be opened.
  expect(people.getByRole('button').elements()).toHaveLength(1)
  await expectAccessible()
  await people.getByRole('button').click()
  await expect.element(heading("Seems like you've been lost")).toBeVisible()
  // The stack is no deeper than before the tap, with two entries.
  expect(navigator.state).toHaveLength(2)
})

test('a meeting that can’t be loaded can be asked for again; one that is gone gives way to the error screen', async () => {
  // Passed in beforehand, so openMeeting leaves it alone. Its wait for the heading still works, as
  // the name comes with the navigation.
  const replies: Options['replies'] = { 'GET meetings/7': () => refusal(503) }
  await openMeeting({}, { replies })
  await expect.element(button('Try again')).toBeVisible()
  replies['GET meetings/7'] = () => Response.json(MEETING)
  await button('Try again').click()
  await expect.element(tab('Internals')).toBeVisible()
  // A 404 means that trying again is of no use, unlike the 503 above, so the error screen is
  // expected instead of the button.
  replies['GET meetings/7'] = () => refusal(404)
  navigator.replace('home/meeting_details', { id: 7 })
  await expect.element(heading("Seems like you've been lost")).toBeVisible()
})

/** Opens the meetings in the feed of a lead. Its owner owns them, too. */
async function openFeed(ownerId: number) {
  const sent = await openApp('home')
  const { content } = await new LeadsRepository().search({ size: 20 })
  // Looks through the first 20 leads and takes the last that belongs to this owner. There has to
  // be one; the cast hides an undefined id.
  const id = content.findLast((lead) => lead.ownerId === ownerId)?.id as number
  navigator.open('home/lead_details', { id })
  await button('Activity Feed').click()
  await tab('Meetings').click()
  const row = panel('Meetings').getByRole('article', { name: /^Delivery/ })
  await expect.element(row).toBeVisible()
  return { sent, row }
}

test('a meeting that is cancelled in the feed of a lead says so there and on its page', async () => {
  const { row } = await openFeed(1)
  await row.getByRole('button', { name: 'Meeting options' }).click()
  await page.getByRole('menuitem', { name: 'Cancel meeting' }).click()
  await dialog.getByRole('button', { name: 'Yes' }).click()
  // The row must change by itself, without the feed being opened again.
  await expect.element(row).toHaveTextContent('Cancelled')
  await expectAccessible()
  await row.getByRole('button', { name: /^Delivery/ }).click()
  await expect.element(tab('Internals')).toBeVisible()
  await expect.poll(getOffers).toEqual(['Delete meeting'])
  await choose('Delete meeting', 'Delete')
  await expect.element(tab('Internals')).not.toBeInTheDocument()
  // The deletion happens on the meeting's page, but the feed beneath it has to lose the row as
  // well.
  await expect.element(row).not.toBeInTheDocument()
})

test('in a feed, only the owner has a menu; the participants don’t open the meeting', async () => {
  const { row } = await openFeed(2)
  // On the page of such a meeting Asha could delete it; the feed offers a menu to the owner alone.
  await expect.element(row.getByRole('button', { name: 'Meeting options' })).not.toBeInTheDocument()
  await row.getByRole('button', { name: /others?$/ }).click()
  await expect.element(dialog).toHaveTextContent('Participants (3)')
  // The tab belongs to the page of a meeting, so its absence shows that the tap opened the dialog
  // and nothing more.
  expect(tab('Internals').elements()).toHaveLength(0)
})

test('an invited user answers, and writes a note', async () => {
  const { row, sent } = await openFeed(2)
  await row.getByRole('button', { name: /^Delivery/ }).click()
  await respond.click()
  await dialog.getByText('Maybe').click()
  await dialog.getByRole('button', { name: 'Update Response' }).click()
  // The row in the feed beneath shows an answer, too. The page was opened later, so it comes last
  // in the document; the same goes for the tabs and Back below.
  await expect.element(page.getByText('RSVP :').last()).toHaveTextContent('RSVP : Maybe')
  await expect.element(dialog).not.toBeInTheDocument()
  // Notes are asked for when their tab is first opened, not along with the meeting.
  expect(sent.filter(({ request }) => /notes$/.test(request))).toHaveLength(0)
  await tab('Notes').last().click()
  await expect.element(page.getByText('You have not added any notes on this meeting yet')).toBeVisible()
  for (const text of ['First', 'Second']) {
    await button('Add new note').click()
    await dialog.getByRole('textbox').fill(text)
    await button('CREATE NOTE').click()
    await expect.element(dialog).not.toBeInTheDocument()
    // The newest note stands first, so after the second round 'Second' must have moved ahead of
    // 'First'.
    const newest = panel('Notes').last().getByRole('article').first()
    await expect
      .element(newest)
      .toHaveTextContent(new RegExp(`^${text}Created at: Today, .*Created by: Asha Rao$`))
  }
  await button('Back').last().click()
  await expect.element(row).toHaveTextContent('RSVP : Maybe')
})
