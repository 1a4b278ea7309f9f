/*
 * Checks the form in which a call is logged or edited, from the taps on a record's page to the
 * requests that are sent and the calls that the service then holds. Helpers open a record, open
 * the form and fill it in, and hand back ways to read the bodies of the requests sent so far. A
 * recording travels in a PATCH of its own after the call is saved, so a test can let either one
 * fail alone. Tests that lose a reply share one service between the app and their own reply, so
 * that the call is really stored although the app isn't told.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { same } from '../src/core/utils/same'
import { CallRepository } from '../src/data/calls/call_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * The asterisk belongs to the label of a required field. The exact match keeps "Contact*" apart
 * from "Contact Phone Number*".
 */
const field = (name: string) => page.getByRole('combobox', { name, exact: true })
const recording = page.getByLabelText('Attach call recording')
const rows = page.getByRole('tabpanel', { name: 'Calls' }).getByRole('article')

type Kind = 'lead' | 'contact' | 'deal'
type Json = Record<string, unknown>

/**
 * `place` is an index into the list that the service returns for the kind, not an id.
 */
interface Options extends AppOptions {
  kind?: Kind
  place?: number
}

/** Opens the page of a record. The second lead and the first contact and deal have calls of every sort. */
async function openRecord({ kind = 'lead', place = kind === 'lead' ? 1 : 0, ...options }: Options = {}) {
  const sent = await openApp('home', options)
  const { content } = await repositoryOf(kind).search()
  const id = content[place]?.id as number
  navigator.open(`home/${kind}_details`, { id })
  // The record must have loaded before its actions are used, and this button shows that it has.
  await expect.element(page.getByRole('button', { name: /^(Lead|Contact|Deal) Info/ })).toBeVisible()
  // Filters the requests at the moment of the call, so the functions returned below also see what
  // is sent after the record was opened.
  const bodies = (request: string) =>
    sent.filter((one) => one.request === request).map(({ body }) => body as Json)
  return { id, sent, bodies, getLogged: () => bodies('POST call-logs') }
}

async function tapLogCall() {
  await button('Actions').click()
  // The last one may still be closing.
  await button('Log a Call').last().click()
}

async function openForm(options?: Options) {
  const opened = await openRecord(options)
  await tapLogCall()
  await expect.element(field('Outcome*')).toBeVisible()
  return opened
}

/** Opens the form of the call in this row. */
async function editCall(name: RegExp, options?: Options) {
  const opened = await openRecord(options)
  await button('Conversations').click()
  await rows.filter({ hasText: name }).first().getByRole('button', { name: 'Call options' }).click()
  await page.getByRole('menuitem', { name: 'Edit' }).click()
  await expect.element(field('Outcome*')).toBeVisible()
  return opened
}

async function choose(name: string, option: string) {
  await field(name).click()
  await page.getByRole('option', { name: option }).click()
}

/** Fills in a call of 4.1 minutes. */
async function fillInCall(outcome = 'Connected') {
  await choose('Type*', 'I called the')
  await choose('Outcome*', outcome)
  // Only a connected call has a length. For any other outcome the field is disabled and couldn't
  // be filled.
  if (outcome !== 'Connected') return
  await choose('Duration Type*', 'Minutes')
  // 4.1 minutes are 246 seconds, but as floating-point numbers 4.1 times 60 falls just short of
  // that. Tests which expect 246 or 00:04:06 thus also check that the product is rounded.
  await page.getByLabelText('Duration*').fill('4.1')
}

/** As the phone's own picker does it. */
async function attach(size = 4, name = 'call.wav') {
  // Setting the files directly goes past the checks of a real tap, so the helper itself has to
  // wait until the field can be used.
  await expect.element(recording).toBeEnabled()
  const input = recording.element() as HTMLInputElement
  // An input takes only a `FileList`, and a `DataTransfer` is the way to build one. Setting it
  // fires no event, hence the one sent by hand. It bubbles, so that handlers further up hear it.
  const picked = new DataTransfer()
  picked.items.add(new File([new Uint8Array(size)], name, { type: 'audio/wav' }))
  input.files = picked.files
  input.dispatchEvent(new Event('change', { bubbles: true }))
}

test('ten quick taps log one call, with its hour, its length and its recording', async () => {
  // Sydney is ten hours ahead in June: 09:30 on 1 June is 23:30 UTC on 31 May, which is what must
  // be sent.
  await travelTo('Australia/Sydney')
  const { id, bodies, getLogged } = await openForm()
  await expect.element(button('LOG CALL')).toBeDisabled()
  await expectAccessible()
  await fillInCall()
  await page.getByLabelText('Date*').fill('2026-06-01')
  await page.getByLabelText('Time*').fill('09:30')
  await attach()
  await expect.element(button('LOG CALL')).toBeEnabled()
  // The element's own `click` returns at once, unlike that of the locator, which waits. All ten
  // taps therefore come in one go, before the page can redraw and disable the button.
  const save = button('LOG CALL').element() as HTMLElement
  for (let taps = 0; taps < 10; taps++) save.click()
  await expect.element(page.getByText('Call log created successfully')).toBeVisible()
  await expect.element(page.getByRole('heading', { name: 'Conversations' })).toBeVisible()
  const [sent, ...others] = getLogged()
  expect(others).toEqual([])
  // The length goes out in seconds and as text, next to the unit in which it was entered. Of the
  // recording only the name is in this request.
  expect(sent).toEqual({
    outcome: 'connected',
    callType: 'outgoing',
    startTime: '2026-05-31T23:30:00.000Z',
    phoneNumber: '3023125647',
    duration: '246',
    durationType: 'minutes',
    isManual: true,
    relatedTo: { id: String(id), name: 'Tobias Falkenrath', entity: 'lead', phoneNumber: '3023125647' },
    associatedTo: [],
    callRecording: { fileName: 'call.wav' },
  })
  const { content } = await new CallRepository().search({ size: 10_000 })
  const logged = content.filter(({ startTime }) => startTime?.startsWith('2026-05-31T23:30'))
  expect(logged).toMatchObject([{ duration: 246, callRecording: { fileName: 'call.wav' } }])
  // The upload needs the id that the service gave to the call, so it is looked up under that id.
  // The file keeps its name and its 4 bytes, but is sent with a general type instead of audio/wav.
  const [upload] = bodies(`PATCH call-logs/${logged[0]?.id}`)
  expect(upload?.['callRecording[fileName]']).toBe('call.wav')
  const data = upload?.['callRecording[data]'] as File
  expect([data.name, data.type, data.size]).toEqual(['call.wav', 'application/octet-stream', 4])
})

test('a call that nobody took has neither length nor recording', async () => {
  const { getLogged } = await openForm()
  // Filled in as a connected call first, with length and recording. Turning the outcome to Busy
  // afterwards must leave both out of the request, not merely disable their fields.
  await fillInCall()
  await attach()
  await choose('Outcome*', 'Busy')
  await expect.element(page.getByLabelText('Duration*')).toBeDisabled()
  await expect.element(recording).toBeDisabled()
  await button('LOG CALL').click()
  await expect.element(rows.first()).toHaveTextContent('Busy')
  expect(getLogged()).toEqual([
    {
      outcome: 'busy',
      callType: 'outgoing',
      startTime: expect.any(String),
      phoneNumber: '3023125647',
      isManual: true,
      relatedTo: expect.any(Object),
      associatedTo: [],
    },
  ])
})

// Seconds must be whole, while minutes may have one decimal: 1.5 are 90 seconds. 1.25 is refused
// for its form, although it would be 75 whole seconds. A blank counts as nothing entered.
test.each([
  ['Seconds', '90', '90'],
  ['Seconds', '1.5', 'Invalid format'],
  ['Minutes', '1.5', '90'],
  // Number pads may have a comma.
  ['Minutes', '1,5', '90'],
  ['Minutes', '1.25', 'Invalid format'],
  ['Hours', '2', '7200'],
  ['Hours', ' ', 'This is required field'],
])('a length in %s of "%s" gives "%s"', async (unit, typed, expected) => {
  const { getLogged } = await openForm()
  await fillInCall()
  await choose('Duration Type*', unit)
  await page.getByLabelText('Duration*').fill(typed)
  await button('LOG CALL').click()
  // Digits stand for a length that is sent. Anything else is the message that must appear instead.
  if (/^\d+$/.test(expected)) await expect.poll(getLogged).toMatchObject([{ duration: expected }])
  else await expect.element(page.getByText(expected)).toBeVisible()
})

// From 0 to 12 UTC it is between 9 and 21 o'clock in Tokyo, and from 12 on between 7 and 20 in New
// York. So 23:59 is still to come today, and today can't turn into tomorrow during the test.
test('a call can’t have been in the future', async () => {
  // Where the day is neither just beginning nor ending.
  await travelTo(new Date().getUTCHours() < 12 ? 'Asia/Tokyo' : 'America/New_York')
  await openForm()
  const tomorrow = Temporal.Now.plainDateISO().add({ days: 1 }).toString()
  await page.getByLabelText('Date*').fill(tomorrow)
  await expect.element(page.getByText('Call log cannot be after today')).toBeVisible()
  await page.getByLabelText('Date*').fill(Temporal.Now.plainDateISO().toString())
  await page.getByLabelText('Time*').fill('23:59')
  await expect.element(page.getByText('Call log cannot be after current time')).toBeVisible()
})

test('a recording of more than 25 MB is refused, and a cleared one can be picked again', async () => {
  await openForm()
  await fillInCall()
  // One byte above the limit. Exactly 25,000,000 bytes are accepted below, so MB means a million
  // bytes here and the limit itself is allowed.
  await attach(25_000_001, 'long.wav')
  await expect.element(page.getByText(/upload a file smaller than 25 MB/)).toBeVisible()
  await attach(25_000_000)
  await expect.element(page.getByText('call.wav')).toBeVisible()
  await button('Clear').click()
  await expect.element(page.getByText('call.wav')).not.toBeInTheDocument()
  await attach()
  await expect.element(page.getByText('call.wav')).toBeVisible()
})

test('a refused call keeps all that was entered', async () => {
  // Used up by the first attempt. The second gets undefined from `pop` and so reaches the service.
  const answers = [refusal(400, '000003', 'This number is blocked')]
  const { getLogged } = await openForm({ replies: { 'POST call-logs': () => answers.pop() } })
  await fillInCall()
  await attach()
  await button('LOG CALL').click()
  await expect.element(page.getByText('This number is blocked')).toBeVisible()
  await expect.element(page.getByText('call.wav')).toBeVisible()
  await button('LOG CALL').click()
  await expect.element(rows.first()).toHaveTextContent('Call recording00:04:06')
  const [refused, logged] = getLogged()
  // The second request is sent without touching the form, so equal bodies prove that the refusal
  // changed none of the values.
  expect(logged).toEqual(refused)
})

/** Counts the uploads, and answers each of them in its own way until the service does. */
function withUploads(...answers: (() => Response | never)[]) {
  const service = createService()
  let uploads = 0
  return {
    getUploads: () => uploads,
    service: {
      ...service,
      fetch: (async (message: Request) => {
        const isUpload = message.method === 'PATCH'
        // Each PATCH moves on to the next answer. When the list is used up, the index finds
        // nothing and the service takes over, but uploads are still counted. An answer that throws
        // makes the promise reject, as a broken connection does.
        return (isUpload && answers[uploads++]?.()) || service.fetch(message)
      }) as typeof service.fetch,
    } as typeof service,
  }
}

const breakOff = () => {
  // `fetch` rejects with a TypeError when the network fails, so the app sees the same kind of
  // error as from a lost connection.
  throw new TypeError('Failed to fetch')
}

test('an upload that breaks off is tried again by itself', async () => {
  const { getUploads, service } = withUploads(breakOff, breakOff)
  const { getLogged } = await openForm({ service })
  await fillInCall()
  await attach()
  await button('LOG CALL').click()
  // Two uploads break off and the third gets through. The call itself is sent just once, as the
  // last line checks.
  await expect.poll(getUploads).toBe(3)
  await expect.element(rows.first()).toHaveTextContent('Call recording00:04:06')
  expect(getLogged()).toHaveLength(1)
})

test('a call is logged even if its recording can’t be sent', async () => {
  // A refusal by the service, unlike a broken connection, isn't tried again: one upload is all
  // there is. The call stays in the list without its recording, and the message says so.
  const { getUploads, service } = withUploads(() => refusal(500))
  const { getLogged } = await openForm({ service })
  await fillInCall()
  await attach()
  await button('LOG CALL').click()
  const message = 'Call log created successfully but unable to upload call recording, please try again'
  await expect.element(page.getByText(message)).toBeVisible()
  await expect.element(rows.first()).toHaveTextContent('Connected')
  await expect.element(rows.first()).not.toHaveTextContent('Call recording')
  expect([getLogged().length, getUploads()]).toEqual([1, 1])
})

test('a call whose reply can’t be read is not logged again', async () => {
  const service = createService()
  const { getLogged } = await openForm({
    service,
    replies: {
      async 'POST call-logs'(message) {
        // The service stores the call, but its reply is replaced with one that can't be read as
        // JSON. The app gets no id from it, yet must neither send the call twice nor lose the
        // recording.
        await service.fetch(message)
        return new Response('<html>', { status: 201 })
      },
    },
  })
  await fillInCall()
  await attach()
  await button('LOG CALL').click()
  await expect.element(rows.first()).toHaveTextContent('Call recording00:04:06')
  expect(getLogged()).toHaveLength(1)
})

test.each([
  ['unchanged', 'Connected', 0],
  ['changed', 'Busy', 1],
])('a call whose save got no answer is found again, %s', async (_, outcome, edits) => {
  const service = createService()
  const answers = [
    async (message: Request) => {
      // The call is stored before the connection breaks, so the app can't know whether it was
      // saved. The next attempt goes through without this answer, as the list is empty by then.
      await service.fetch(message)
      return breakOff()
    },
  ]
  const { getLogged, sent } = await openForm({
    service,
    replies: { 'POST call-logs': (message) => answers.pop()?.(message) },
  })
  await fillInCall()
  await attach()
  await button('LOG CALL').click()
  await expect.element(page.getByRole('alert')).toHaveTextContent(/may have been saved/)
  if (outcome === 'Busy') await choose('Outcome*', outcome)
  await button('LOG CALL').click()
  await expect.element(rows.first()).toHaveTextContent(outcome)
  expect(getLogged()).toHaveLength(1)
  // Unchanged, the stored call needs no edit but still its recording: no PUT and one PATCH.
  // Changed to Busy, it needs one PUT, and no PATCH, since such a call has no recording.
  expect(sent.filter(({ request }) => request.startsWith('PUT'))).toHaveLength(edits)
  expect(sent.filter(({ request }) => request.startsWith('PATCH'))).toHaveLength(1 - edits)
})

test('a contact’s call keeps its deals, and gets another one', async () => {
  const { bodies } = await openForm({ kind: 'contact' })
  await fillInCall('No Answer')
  const deals = page.getByRole('combobox', { name: 'Associate Deal' })
  await deals.click()
  const first = page.getByRole('option').first()
  await expect.element(first).toBeVisible()
  // Kept so that the same deal can be looked for in the list of chosen ones, among the options,
  // where it must no longer be offered, and in the request.
  const name = first.element().textContent as string
  await first.click()
  await expect
    .element(page.getByRole('list', { name: 'Associate Deal' }).getByRole('listitem'))
    .toHaveTextContent(name)
  await deals.click()
  await expect.element(page.getByRole('option').first()).toBeVisible()
  await expect.element(page.getByRole('option', { name })).not.toBeInTheDocument()
  await userEvent.keyboard('{Escape}')
  await button('LOG CALL').click()
  await expect.element(rows.first()).toHaveTextContent('1 Deal associated')
  expect(bodies('POST call-logs')).toMatchObject([
    { relatedTo: { entity: 'contact' }, associatedTo: [{ id: expect.any(String), name, entity: 'deal' }] },
  ])
})

test('a deal’s call is with one of its contacts, at one of their numbers', async () => {
  const phoneNumbers = [
    { type: 'WORK', value: '111' },
    { type: 'MOBILE', value: '222', primary: true },
  ]
  // Every search gets these three whatever was typed, so the options show what the form itself
  // leaves out: Jo, who has no number. Joan is offered though "Joh" isn't in her name.
  const people = [
    { id: 1, firstName: 'John', lastName: 'Ngata', phoneNumbers },
    { id: 2, firstName: 'Joan', phoneNumbers: [{ type: 'WORK', value: '333' }] },
    { id: 3, firstName: 'Jo' },
  ]
  const { sent, getLogged } = await openForm({
    kind: 'deal',
    replies: { 'POST search/contact': () => Response.json({ content: people }) },
  })
  await expect.element(field('Contact Phone Number*')).toBeDisabled()
  await fillInCall('Busy')
  await button('LOG CALL').click()
  await expect.element(page.getByText('This is required field')).toBeVisible()
  const contact = field('Contact*')
  await contact.fill('Joh')
  // The empty object stands for a first rule of whatever content. Only the one for the typed name
  // matters here.
  await expect
    .poll(() => sent.findLast(({ request }) => request === 'POST search/contact')?.body)
    .toMatchObject({ jsonRule: { rules: [{}, { field: 'firstName', operator: 'contains', value: 'Joh' }] } })
  await expect.element(page.getByRole('option', { name: 'Joan' })).toBeVisible()
  await expect.element(page.getByRole('option', { name: 'Jo', exact: true })).not.toBeInTheDocument()
  await page.getByRole('option', { name: 'Joan' }).click()
  await expect.element(field('Contact Phone Number*')).toHaveTextContent('333')
  await button('Clear').click()
  await expect.element(page.getByText('This is required field')).toBeVisible()
  await contact.fill('Joh')
  await page.getByRole('option', { name: 'John Ngata' }).click()
  // The primary number is taken although it is the second in the list. Joan's only number was
  // taken without being primary.
  await expect.element(field('Contact Phone Number*')).toHaveTextContent('222')
  await button('LOG CALL').click()
  await expect.poll(getLogged).toMatchObject([
    {
      phoneNumber: '222',
      relatedTo: { entity: 'deal', phoneNumber: '222' },
      associatedTo: [{ id: 1, name: 'John Ngata', entity: 'contact', phoneNumber: '222' }],
    },
  ])
})

test.each<[Kind, RegExp]>([
  ['contact', /2 Deals associated.*Call recording00:00:0/],
  ['deal', /1 Contact associated.*Call recording00:00:0/],
  // Its outcome is known to the service alone.
  ['contact', /^Voicemail/],
  ['lead', /^No Answer/],
])('on a %s, the edit of a call %s changes nothing else', async (kind, name) => {
  const { id, bodies } = await editCall(name, { kind })
  await choose('Type*', 'called me')
  const getCalls = async () => {
    const { content } = await new CallRepository().search({ size: 10_000 })
    // Brings the calls into a form that can be compared. The order of the related records is no
    // change, and neither is a new address of the recording, so the former are sorted and of the
    // latter only the name stays.
    return content.map(({ callRecording, relatedTo, ...call }) => ({
      ...call,
      // Its address is another one each time.
      fileName: callRecording?.fileName,
      relatedTo: relatedTo.toSorted((one, other) => one.id - other.id),
    }))
  }
  const before = await getCalls()
  await button('SAVE CHANGES').click()
  await expect.element(page.getByText('Call log updated')).toBeVisible()
  const after = await getCalls()
  const changes = after.filter(
    (call) =>
      !same(
        call,
        before.find((former) => former.id === call.id),
      ),
  )
  const former = before.find((former) => former.id === changes[0]?.id)
  // Compared over all calls, so an edit that touched another call, or dropped a deal, the
  // recording or the outcome of this one, would show up as a further difference.
  expect(changes).toEqual([{ ...former, callType: 'incoming' }])
  expect(bodies(`PUT call-logs/${former?.id}`)).toMatchObject([
    { relatedTo: { id: String(id), entity: kind } },
  ])
})

test.each<[Kind, RegExp, getShown: () => unknown]>([
  [
    'contact',
    /2 Deals associated.*Call recording00:00:0/,
    () => page.getByRole('list', { name: 'Associate Deal' }).element().textContent,
  ],
  [
    'deal',
    /1 Contact associated.*Call recording00:00:0/,
    () => (field('Contact*').element() as HTMLInputElement).value,
  ],
])(
  'on a %s, a record of a call that came without a name is saved without one',
  async (kind, name, getShown) => {
    const service = createService()
    const withoutNames = async (message: Request) => {
      const reply = await service.fetch(message)
      // Only the request for a single call is altered. Everything else passes through, so the list
      // can still be searched by its usual texts.
      if (message.method !== 'GET' || !message.url.includes('/call-logs/')) return reply
      const call = await reply.json()
      // Leaves ids, as text, and kinds. The form then has nothing to show but "#" and the id,
      // which it must not send back as a name.
      const relatedTo = call.relatedTo.map(({ id, entity }: Json) => ({ id: String(id), entity }))
      return Response.json({ ...call, relatedTo })
    }
    const { sent } = await editCall(name, {
      kind,
      service: { ...service, fetch: withoutNames } as typeof service,
    })
    await expect.poll(getShown).toMatch(/#\d+/)
    await choose('Type*', 'called me')
    await button('SAVE CHANGES').click()
    await expect.element(page.getByText('Call log updated')).toBeVisible()
    const edit = sent.find(({ request }) => request.startsWith('PUT'))
    const body = edit?.body as { associatedTo: Json[] }
    // Without this, the next check would also pass for a call that had lost its records.
    expect(body.associatedTo.length).toBeGreaterThan(0)
    expect(body.associatedTo.filter((record) => 'name' in record)).toEqual([])
  },
)

test('of a call that was not logged by hand, only the deals can be changed', async () => {
  await editCall(/^Connected.*00:00:12.*Ravi/, { kind: 'contact' })
  await expect.element(field('Outcome*')).toBeDisabled()
  await expect.element(field('Outcome*')).toHaveTextContent('Connected')
  await expect.element(page.getByLabelText('Date*')).toBeDisabled()
  await expect.element(recording).toBeDisabled()
  // The deals can be removed though the other fields are locked, and the change can be saved.
  await page
    .getByRole('button', { name: /^Remove/ })
    .first()
    .click()
  await button('SAVE CHANGES').click()
  await expect.element(page.getByText('Call log updated')).toBeVisible()
})

test('without a number there is no call, but a way to add one', async () => {
  // The first lead has no phone number, in contrast to the default of this helper.
  await openRecord({ place: 0 })
  await tapLogCall()
  await expect.element(page.getByText(/Please add a phone number to log a call/)).toBeVisible()
  await button('Add Phone Number').click()
  await expect.element(page.getByRole('heading', { name: 'Edit Lead' })).toBeVisible()
  await expect.element(page.getByRole('group', { name: 'Phone Numbers' })).toBeInViewport()
})

test('a deal without anybody to call says so, and one whose contacts can’t be loaded does not', async () => {
  // Taken from the front, one for each tap. The failed search must give an error, as it doesn't
  // tell whether there is anybody to call. The second finds nobody, and only then is the user told
  // so.
  const answers = [() => refusal(503), () => Response.json({ content: [] })]
  await openRecord({ kind: 'deal', replies: { 'POST search/contact': () => answers.shift()?.() } })
  await tapLogCall()
  await expect.element(page.getByText('Something went wrong!')).toBeVisible()
  await tapLogCall()
  await expect.element(page.getByText(/Please update the Contact details/)).toBeVisible()
  await expect.element(button('Add Phone Number')).not.toBeInTheDocument()
  await button('Ok').click()
  await expect.element(button('Conversations')).toBeVisible()
})

test('a deal hears at once of a number that one of its contacts gets, and then of all that have changed', async () => {
  const replies: Options['replies'] = {}
  // The third deal has a contact without a number.
  await openRecord({ kind: 'deal', place: 2, replies })
  await tapLogCall()
  await button('Ok').click()
  // Looks for the contact without a number by that very lack, so no id has to be written here.
  const { content } = await repositoryOf('contact').search({
    jsonRule: { condition: 'AND', rules: [{ field: 'phoneNumbers', operator: 'is_null' }] },
  })
  navigator.open('home/entity_form', { kind: 'contact', id: content[0]?.id as number, field: 'phoneNumbers' })
  const phones = page.getByRole('group', { name: 'Phone Numbers' })
  await phones.getByRole('button', { name: 'Add new phone number' }).click()
  await phones.getByLabelText(/^Phone/).fill('+91 98765 43210')
  // Keeps the next search for contacts open while the number is saved and the form is opened
  // again. The form can then know the number only from the saved contact.
  const late = Promise.withResolvers<void>()
  let nobody: Response | undefined
  replies['POST search/contact'] = async () => {
    await late.promise
    // Kept outside the reply, so that `bodyUsed` can tell the test when the app has read it. A tap
    // before that would still meet the former contacts.
    nobody = Response.json({ content: [] })
    return nobody
  }
  await button('Save').click()
  await expect.element(button('Save')).not.toBeInTheDocument()
  await tapLogCall()
  await expect.element(field('Outcome*')).toBeVisible()
  await page.getByRole('main').getByRole('button', { name: 'Close' }).click()
  late.resolve()
  await expect.poll(() => nobody?.bodyUsed).toBe(true)
  await tapLogCall()
  // The late reply names no contacts at all and takes the place of what the app had noted from the
  // saved one.
  await expect.element(page.getByText(/Please update the Contact details/)).toBeVisible()
})
