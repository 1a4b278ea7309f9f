/*
 * Checks the page of a single call, which is opened from the conversations of a lead, a contact or
 * a deal. Most tests hand in a call of their own, which one shared object serves both to the list
 * and to the page. When a test changes that object or the table of replies later on, the next
 * request sees the change, and so a test can play a deletion, a failure or a recovery. Promises
 * that the test resolves itself keep replies back, so that the states in between can be looked at.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { tunes } from '../service/example/sounds'
import { navigator } from '../src/core/navigation/navigator'
import type { RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

// The last test enlarges the text of the whole document, which would otherwise stay so. Returning
// the promise makes the runner wait until the zone is back.
afterEach(() => {
  document.documentElement.style.fontSize = ''
  return travelTo()
})

/**
 * The id has to be that of the call which `openCall` makes up, or its page would ask the service
 * instead.
 */
const CALL = 'GET call-logs/7'
/** Of the lead whose calls are opened. */
const LEAD_NUMBER = '+493023125647'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const title = heading('Call Details')
const close = page.getByRole('main').getByRole('button', { name: 'Close' })
const rows = page.getByRole('tabpanel', { name: 'Calls' }).getByRole('article')
const notes = page.getByRole('main').last().getByRole('article')
/**
 * Throws while the heading isn't there. Within `expect.poll` that only leads to another try, so
 * sections that come late can be read through `getValues` without a wait of their own.
 */
const getSection = (name: string) => heading(name).element().closest('section') as HTMLElement

/** The values of a section by their labels. */
const getValues = (name: string) =>
  Object.fromEntries(
    [...getSection(name).querySelectorAll('dl > div')].map(({ children: [label, value] }) => [
      label?.textContent,
      value?.textContent,
    ]),
  )

interface Options extends AppOptions {
  kind?: RecordKind
}

/**
 * Opens a call from the conversations of a record. With `call`, that is the record's only one, and the test can change
 * it; else it is the first of the service's own with notes.
 */
async function openCall(call?: object, { kind = 'lead', replies = {}, ...options }: Options = {}) {
  // What the test gives wins over these defaults. The object is turned into JSON at each request,
  // so a later `Object.assign` on it changes what the list and the page get next.
  const held = { id: 7, outcome: 'connected', callType: 'outgoing', ...call }
  if (call) {
    // `??=` leaves a reply that the test brought along in place. An empty object counts as a call
    // too and gets these replies, whereas undefined leaves everything to the service.
    replies['POST call-logs/search'] ??= () => Response.json({ content: [held] })
    replies[CALL] ??= () => Response.json(held)
  }
  await openApp('home', { replies, ...options })
  const { content } = await repositoryOf(kind).search()
  // The first lead has no number, and so no calls.
  navigator.open(`home/${kind}_details`, { id: content[kind === 'lead' ? 1 : 0]?.id as number })
  await button('Conversations').click()
  // A call that was handed in is alone in the list. Among the service's own, the text of the row
  // picks one that has notes.
  const row = call ? rows.first() : rows.filter({ hasText: '2 Notes added' }).first()
  await row.getByRole('button').first().click()
  await expect.element(title).toBeVisible()
  return { held, replies }
}

const choose = async (menu: ReturnType<typeof button>, option: string) => {
  await menu.click()
  await page.getByRole('menuitem', { name: option }).click()
}

async function getOptions() {
  await button('Call options').click()
  // `elements` doesn't wait, so the menu has to be open before it is read. Escape closes it again,
  // which lets a poll call this function repeatedly. The elements keep their text after they have
  // left the page.
  await expect.element(page.getByRole('menuitem').first()).toBeVisible()
  const options = page.getByRole('menuitem').elements()
  await userEvent.keyboard('{Escape}')
  return options.map(({ textContent }) => textContent)
}

/**
 * In Kolkata, five and a half hours ahead, 20:05 UTC is 01:35 on the next day, so both the date
 * and the hour show the zone.
 */
const START = { startTime: '2026-05-31T20:05:00Z' }
const DAY = { Date: 'Jun 1, 2026', Time: '01:35 AM' }

// Types and outcomes are understood in either case and with an underscore. A value that the call
// lacks reads "_ _ _ _", and 90 seconds read 00:01:30. The words for the type depend on the kind
// of record.
test.each<[RecordKind, object, object]>([
  [
    'lead',
    { ...START, callType: 'INCOMING', outcome: 'Missed_Call', phoneNumber: '+13023125647' },
    {
      ...DAY,
      Type: 'Lead called me',
      Outcome: 'Missed Call',
      'Phone number': '+13023125647',
      Duration: '_ _ _ _',
    },
  ],
  [
    'deal',
    { ...START, duration: 90 },
    {
      ...DAY,
      Type: 'I called the contact',
      Outcome: 'Connected',
      'Phone number': '_ _ _ _',
      Duration: '00:01:30',
    },
  ],
  [
    'contact',
    { callType: 'conference', outcome: 'voicemail', duration: 86400 },
    {
      Type: 'Conference',
      Outcome: 'Voicemail',
      'Phone number': '_ _ _ _',
      Date: '_ _ _ _',
      Time: '_ _ _ _',
      Duration: '00:00:00',
    },
  ],
])('a call on a %s, %o, reads %o', async (kind, call, values) => {
  await travelTo('Asia/Kolkata')
  await openCall(call, { kind })
  await expect.poll(() => getValues('General Details')).toEqual(values)
  // The two are the title and the general details: a call without deals, contacts or notes has no
  // empty sections for them.
  await expect.element(page.getByRole('main').last().getByRole('heading')).toHaveLength(2)
})

/**
 * The first is in capitals, and must count as a deal like the others.
 */
const DEALS = [
  { id: 31, entity: 'DEAL', name: 'Desks' },
  { id: 32, entity: 'deal', name: 'Chairs' },
  { id: 33, entity: 'deal', name: 'Lamps' },
]
/**
 * The name differs from the one in the call, so a test can tell the loaded deal from what the call
 * already knew. No currency has the id 999, and the value is therefore shown as a bare number.
 */
const DESKS = {
  id: 31,
  name: 'Desks for all',
  ownedBy: { id: 2, name: 'Ravi Menon' },
  pipeline: { id: 1, name: 'Fit-outs', stage: { id: 2, name: 'Won' } },
  estimatedValue: { currencyId: 999, value: 1500 },
}

test('each deal of a contact’s call loads by itself, and nothing moves when it comes', async () => {
  const desks = Promise.withResolvers<void>()
  // The contact itself comes first among the related records. It is no deal, so the numbering
  // still begins with Desks as #1.
  const { replies } = await openCall(
    { relatedTo: [{ id: 5, entity: 'contact' }, ...DEALS], notes: [{ id: 1, description: 'Later' }] },
    {
      kind: 'contact',
      replies: {
        'GET deals/31': () => desks.promise.then(() => Response.json(DESKS)),
        'GET deals/32': () => refusal(404),
        'GET deals/33': () => refusal(503),
      },
    },
  )
  // Only the deal that failed with 503 offers another try. The one with 404 is gone for good, and
  // the first is still waiting.
  await expect.element(button('Try again')).toBeVisible()
  const first = getSection('Associated Deal #1')
  await expect.element(page.elementLocator(first).getByRole('progressbar').first()).toBeInTheDocument()
  expect(getValues('Associated Deal #1').Name).toBe('Desks')
  // The notes lie below the deals, so their top moves if any deal grows or shrinks. It is taken
  // while placeholders stand for the values of the first deal and must be exactly the same once
  // they are replaced.
  const place = heading('Notes Added').element().getBoundingClientRect().top
  desks.resolve()
  await expect
    .poll(() => getValues('Associated Deal #1'))
    .toEqual({
      Name: 'Desks for all',
      Owner: 'Ravi Menon',
      'Pipeline Stage': 'Fit-outs',
      'Estimated Value': '1,500',
      'Estimated Closure Date': '_ _ _ _',
    })
  expect(heading('Notes Added').element().getBoundingClientRect().top).toBe(place)

  // The second was deleted: nothing can be opened there.
  await expect.poll(() => getValues('Associated Deal #2')).toMatchObject({ Name: 'Chairs', Owner: '_ _ _ _' })
  expect(getSection('Associated Deal #2').querySelector('button')).toBeNull()

  // Replaced before the tap, so that the retry finds the deal. A date without an hour has to stay
  // on its day.
  replies['GET deals/33'] = () => Response.json({ id: 33, name: 'Lamps', estimatedClosureOn: '2026-05-31' })
  await button('Try again').click()
  await expect
    .poll(() => getValues('Associated Deal #3'))
    .toMatchObject({ 'Estimated Closure Date': 'May 31, 2026' })
  await expectAccessible()
})

test('a contact of a deal’s call has the number that was called, and shows at once what was changed on its page', async () => {
  await openCall(undefined, { kind: 'deal' })
  await expect.element(heading('Associated Contact')).toBeVisible()
  const values = () => getValues('Associated Contact')
  // This value comes with the loaded contact, so waiting for it allows the others to be read once,
  // without polling.
  await expect.poll(values).toMatchObject({ 'Do Not Disturb': expect.stringMatching(/^(Yes|No)$/) })
  expect(values()).toMatchObject({
    Email: expect.stringContaining('@'),
    'Phone number': getValues('General Details')['Phone number'],
  })
  await button(values().Name as string).click()
  await button('Actions').click()
  await button('Edit').click()
  await page.getByRole('textbox', { name: 'Last Name' }).fill('Ibsen')
  await button('Save').click()
  await expect.element(heading('Edit Contact')).not.toBeInTheDocument()
  await button('Back').click()
  // Nothing reloads the page here: going back from the contact is enough for the new name to show.
  await expect.poll(() => values().Name).toMatch(/ Ibsen$/)
})

const NOTES = ['First', 'Second', 'Third'].map((description, index) => ({ id: index + 1, description }))

test('notes are added and deleted on the page of a call, each by itself, and the list of calls follows', async () => {
  const { held, replies } = await openCall({ phoneNumber: LEAD_NUMBER, notes: NOTES, notesCount: 3 })
  let kept = NOTES
  // The notes and their number change together, as the page shows the former and the row in the
  // list the latter.
  const keep = (changed: typeof NOTES) => {
    kept = changed
    Object.assign(held, { notes: kept, notesCount: kept.length })
  }
  const menu = (text: string) => notes.filter({ hasText: text }).getByRole('button', { name: 'Note options' })
  const busy = (text: string) => notes.filter({ hasText: text }).getByRole('progressbar')
  replies['PATCH call-logs/7'] = async (message) => {
    const { notes: added } = await message.json()
    // The request brings only the new note. It goes to the front with the next free id, since the
    // newest is expected first.
    keep([{ id: 4, ...added[0] }, ...kept])
    return new Response()
  }
  await choose(button('Call options'), 'Add Note')
  await page.getByRole('dialog').getByRole('textbox').fill('Fourth')
  await button('CREATE NOTE').click()
  await expect.element(notes.first()).toHaveTextContent('Fourth')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()

  // Two deletions are under way at once. The second succeeds while the first still waits, and the
  // first is then refused, so each note must keep its own progress and outcome.
  const refused = Promise.withResolvers<Response>()
  const done = Promise.withResolvers<void>()
  replies['DELETE call-logs/7/notes/1'] = () => refused.promise
  replies['DELETE call-logs/7/notes/2'] = async () => {
    await done.promise
    // Filters the notes as they are when the deletion ends, not as they were when it began.
    keep(kept.filter(({ id }) => id !== 2))
    return new Response()
  }
  await choose(menu('First'), 'Delete')
  await choose(menu('Second'), 'Delete')
  await expect.element(busy('First')).toBeVisible()
  await expect.element(busy('Second')).toBeVisible()
  await expect.element(menu('Third')).toBeVisible()
  done.resolve()
  await expect.element(busy('Second')).not.toBeInTheDocument()
  await expect.element(busy('First')).toBeVisible()
  refused.resolve(refusal(400, '1', 'Not now'))
  await expect.element(page.getByText('Not now')).toBeVisible()
  await expect.element(menu('First')).toBeVisible()
  // Three notes, one added and one deleted. The refused one has its menu back and still counts.
  await expect.element(notes).toHaveLength(3)
  history.back()
  await expect.element(rows.first()).toHaveTextContent('3 Notes added')
})

test('the header is there before the call is, and while that can’t be loaded; the error screen takes the place of a call that is gone', async () => {
  const reply = Promise.withResolvers<Response>()
  // `openCall` waits for the title, which therefore has to appear although the call is held back.
  const { replies, held } = await openCall({}, { replies: { [CALL]: () => reply.promise } })
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  await expect.element(close).toBeVisible()
  reply.resolve(refusal(503))
  await expect.element(button('Try again')).toBeVisible()
  await expect.element(close).toBeVisible()
  replies[CALL] = () => Response.json(held)
  await button('Try again').click()
  await expect.element(heading('General Details')).toBeVisible()
  await close.click()
  replies[CALL] = () => refusal(404)
  await rows.first().getByRole('button').first().click()
  await expect.element(heading("Seems like you've been lost")).toBeVisible()
})

test('a deal’s call opens without the numbers of its contacts, for which it asks again', async () => {
  const replies: Options['replies'] = { 'POST search/contact': () => refusal(503) }
  await openCall(undefined, { kind: 'deal', replies })
  await expect.element(heading('General Details')).toBeVisible()
  // Without the contacts and their numbers, the call can only be deleted. Once the search is
  // answered, the same call can be edited and get notes, which the poll below waits for.
  expect(await getOptions()).toEqual(['Delete'])
  await close.click()
  delete replies['POST search/contact']
  await rows.first().getByRole('button').first().click()
  await expect.element(heading('General Details')).toBeVisible()
  await expect.poll(getOptions).toEqual(['Edit', 'Add Note', 'Delete'])
})

test('the page of a call closes when the call is deleted there, and its row goes', async () => {
  await openCall({})
  await choose(button('Call options'), 'Delete')
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect.element(page.getByText('Call log deleted')).toBeVisible()
  await expect.element(title).not.toBeInTheDocument()
  // The reply for the list would still contain the call, so an empty list shows that the row was
  // taken out without asking again.
  await expect.element(page.getByText('No call logged yet')).toBeVisible()
})

test('without the right to delete notes, they have no menu', async () => {
  const permissions = (kinds: object) => Object.entries(kinds).map(([name, action]) => ({ name, action }))
  await openCall(
    { notes: NOTES },
    {
      replies: {
        'GET users/me/permissions': () =>
          Response.json(
            permissions({ lead: { readAll: true, call: true }, note: { read: true, write: true } }),
          ),
      },
    },
  )
  // Waiting for the third note first makes the next check mean something, as there are no menus
  // either before the notes are drawn.
  await expect.element(notes.nth(2)).toBeVisible()
  await expect.element(button('Note options')).not.toBeInTheDocument()
})

test('a recording is asked for anew when its address has run out, and plays on while the call loads again', async () => {
  const [tune] = tunes()
  const url = tune && URL.createObjectURL(tune.content)
  // The call comes with an address that holds no sound. Only the second reply leads to one that
  // can be played, and the length of 12 seconds proves that it is in use.
  const { held } = await openCall(
    { callRecording: { id: 9, fileName: 'Tuesday.wav', url: 'data:audio/wav,' }, notes: NOTES },
    {
      replies: {
        'GET call-logs/7/call-recordings/9': () => Response.json({ file_name: 'Tuesday.wav', url }),
        'DELETE call-logs/7/notes/1': () => {
          // One note is deleted but all are emptied here. The section can thus vanish only after
          // the call has been loaded again, and the player must still be running then.
          Object.assign(held, { notes: [] })
          return new Response()
        },
      },
    },
  )
  await expect.element(page.getByText('00:00:12')).toBeVisible()
  await button('Play').click()
  await expect.element(button('Pause')).toBeVisible()
  await choose(button('Note options').first(), 'Delete')
  await expect.element(heading('Notes Added')).not.toBeInTheDocument()
  await expect.element(button('Pause')).toBeVisible()
})

test('with large texts on a small phone, long ones stay inside, and keys reach everything', async () => {
  await page.viewport(320, 568)
  document.documentElement.style.fontSize = '200%'
  // A single word without a place to break, wider than the screen at double size. The call and its
  // deal both carry it.
  const long = 'Donaudampfschifffahrtsgesellschaft'.repeat(3)
  await openCall(
    {
      phoneNumber: '+49 30 2312 5647 1234 5678',
      relatedTo: DEALS.slice(0, 1),
      notes: [{ id: 1, description: long }],
    },
    { kind: 'contact', replies: { 'GET deals/31': () => Response.json({ ...DESKS, name: long }) } },
  )
  await expect.element(button(long)).toBeVisible()
  const main = page.getByRole('main').element()
  // The window is 320 pixels wide, so an element whose right edge lies further out sticks out of
  // it.
  const isCutOff = (element: Element) => element.getBoundingClientRect().right > 320
  expect([...main.querySelectorAll('*')].filter(isCutOff)).toEqual([])
  await expectAccessible()
  await userEvent.keyboard('{Tab}{Tab}{Tab}{Tab}')
  await expect.element(button(long)).toHaveFocus()
})
