/*
 * Checks the page of a single task: its values and tabs, what the user's rights allow, and
 * completing, deleting, editing and adding notes. For most tests openTask does the common part: it
 * opens the app, finds or creates the task through the repository, can alter what the service says
 * of it, and then opens the page. The replies object it returns is the one the app reads, so a
 * test can change an answer midway and delete the entry to let the service answer again.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { fieldRule, getJsonRule } from '../src/common/listing/json_rules'
import { navigator } from '../src/core/navigation/navigator'
import { TasksRepository } from '../src/data/activities/tasks_repository'
import { DealsRepository } from '../src/data/records/deals_repository'
import type { Entity } from '../src/data/records/records_repository'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

/**
 * It sends its requests through the session of the app, so it can be used only after openApp.
 */
const tasks = new TasksRepository()
const button = (name: string) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name })
const panel = (name: string) => page.getByRole('tabpanel', { name })
const options = button('Task options')
const complete = button('Mark as completed')
const heading = (name: string) => page.getByRole('heading', { name })
const card = (name: string) => page.getByRole('article', { name })

interface Options extends AppOptions {
  /** What is different in the task that the service gives. */
  change?: Entity
}

/** Opens a new task of the user, or one of the account's by its name. */
async function openTask(values: Entity | string, { change, replies = {}, ...more }: Options = {}) {
  const sent = await openApp('home', { ...more, replies })
  const id = typeof values === 'string' ? await findTask(values) : await addTask(values)
  if (change) {
    const task = await tasks.getDetails(id)
    // The real task is fetched before this entry exists, and change is spread last so that it
    // wins. The merge is shallow: a changed metaData replaces the whole object.
    replies[`GET tasks/${id}`] = () => Response.json({ ...task, ...change })
  }
  // Emptied in place, since the app goes on adding to this array. The count therefore starts with
  // the opening of the page and leaves out the preparation.
  sent.length = 0
  navigator.open('home/task_details', { id })
  return {
    id,
    sent,
    replies,
    count: (request: string) => sent.filter((one) => one.request === request).length,
  }
}

async function findTask(wanted: string): Promise<number> {
  const { content } = await tasks.search({ size: 1000 })
  return content.find(({ name }) => name === wanted)?.id as number
}

async function addTask(values: Entity): Promise<number> {
  // The values come last, so a test may give its own name; several tests look for the default one
  // as the heading.
  await tasks.save({ name: 'Call back', ...values })
  // The newest task is taken for the one just saved, so another one saved in between would be
  // mistaken for it.
  const [newest] = await tasks.getNewest()
  return newest?.id as number
}

/** The values on a tab's page, by their labels. */
function getValues(name = 'General Information') {
  // A missing panel makes element() throw, and expect.poll tries again, so callers poll until the
  // tab is there.
  const rows = panel(name).element().querySelectorAll('dl > div')
  return Object.fromEntries(
    [...rows].map(({ children: [label, value] }) => [label?.textContent, value?.textContent]),
  )
}

/**
 * The labels are read at once, without waiting for the menu, so callers poll.
 */
const getOffers = () =>
  page
    .getByRole('menuitem')
    .elements()
    .map(({ textContent }) => textContent)

// One moment, three local times: 20:30 UTC on 1 June is 02:00 the next day at +5:30, 16:30 the
// same day at -4 and 08:30 the next day at +12.
test.each([
  ['Asia/Kolkata', '02-06-2026', '02:00 AM'],
  ['America/New_York', '01-06-2026', '04:30 PM'],
  ['Pacific/Auckland', '02-06-2026', '08:30 AM'],
])('in %s, a task is due on %s at %s', async (zone, date, time) => {
  await travelTo(zone)
  const dueDate = '2026-06-01T20:30:00.000Z'
  await openTask({ dueDate, reminder: 'ONE_HOUR', description: 'First <b>this</b>\nthen that' })
  await expect.element(heading('Call back')).toBeVisible()
  await expect
    .poll(() => getValues())
    .toMatchObject({
      Description: 'First <b>this</b>\nthen that',
      Status: 'Open',
      'Due date': date,
      Time: time,
      Reminder: '1 hour before the due date and time',
    })
})

test('a task without a due time has no date, and its internals are in the phone’s zone', async () => {
  await travelTo('Asia/Kolkata')
  // 15:05 UTC is 20:35 at +5:30. With an empty metaData, the creator shows as a single underscore
  // and the owner stays blank.
  await openTask({}, { change: { createdAt: '2026-03-05T15:05:00.000Z', metaData: {} } })
  await expect.element(heading('Call back')).toBeVisible()
  await expect
    .poll(() => getValues())
    .toMatchObject({ Description: '_ _ _ _', 'Due date': '_ _ _ _', Time: '_ _ _ _' })
  await tab('Internals').click()
  await expect
    .poll(() => getValues('Internals'))
    .toMatchObject({ 'Created by': '_', 'Created at': '2026-03-05 08:35 PM', Owner: '' })
  await expectAccessible()
})

test.each([
  { user: 'asha', tabs: 4, canWriteNotes: true, canComplete: true, offers: ['Edit task', 'Delete'] },
  { user: 'ravi', tabs: 4, canWriteNotes: true, canComplete: true, offers: ['Edit task', 'Delete'] },
  { user: 'lena', tabs: 4, canWriteNotes: true, canComplete: true, offers: ['Edit task'] },
  // Without the bar for notes, there is no button in it either.
  { user: 'mina', tabs: 3, canWriteNotes: false, canComplete: false, offers: ['Edit task', 'Delete'] },
])(
  '$user sees of an own task what the rights grant',
  async ({ user, tabs, canWriteNotes, canComplete, offers }) => {
    await openTask({}, { email: `${user}@example.com` })
    await options.click()
    await expect.poll(getOffers).toEqual(offers)
    await userEvent.keyboard('{Escape}')
    await expect.element(page.getByRole('tab')).toHaveLength(tabs)
    await expect.element(complete).toHaveLength(canComplete ? 1 : 0)
    // The button for notes belongs to the Notes tab, so it is missing until that tab is opened,
    // even for those who may write.
    await expect.element(button('Add new note')).toHaveLength(0)
    if (canWriteNotes) await tab('Notes').click()
    await expect.element(button('Add new note')).toHaveLength(canWriteNotes ? 1 : 0)
  },
)

// For an own task, the grant on the record decides about editing, and updateAll does not make up
// for it: the second row offers nothing. On a task of somebody else, updateAll is enough without
// the grant. Deleting does not wait for that grant: in these rows, delete counts for an own task
// and deleteAll for one of others.
test.each([
  { may: ['update'], isOwner: true, isGranted: true, offers: ['Edit task'] },
  { may: ['update', 'updateAll'], isOwner: true, isGranted: false, offers: [] },
  { may: ['update', 'delete'], isOwner: true, isGranted: false, offers: ['Delete'] },
  { may: ['updateAll'], isOwner: false, isGranted: false, offers: ['Edit task'] },
  { may: ['delete'], isOwner: false, isGranted: false, offers: [] },
  { may: ['deleteAll'], isOwner: false, isGranted: false, offers: ['Delete'] },
])('the menu has $offers for $may, own $isOwner, granted $isGranted', async (given) => {
  const { may, isOwner, isGranted, offers } = given
  const action = Object.fromEntries(['read', 'readAll', ...may].map((right) => [right, true]))
  await openTask(
    {},
    {
      replies: { 'GET users/me/permissions': () => Response.json([{ name: 'task', action }]) },
      change: { ownerId: isOwner ? 1 : 2, recordActions: { update: isGranted } },
    },
  )
  // Without this wait, a page still loading would also have no menu, and the case with no offers
  // would pass too early.
  await expect.element(tab('Internals')).toBeVisible()
  if (!offers.length) return expect(options.elements()).toHaveLength(0)
  await options.click()
  await expect.poll(getOffers).toEqual(offers)
})

test('a completed task has no button', async () => {
  const { id } = await openTask({})
  await expect.element(complete).toBeVisible()
  await tasks.markTaskAsCompleted(id)
  navigator.replace('home/task_details', { id })
  await expect.poll(() => getValues()).toMatchObject({ Status: 'Completed' })
  await expect.element(complete).not.toBeInTheDocument()
})

test('on a colleague’s task, Ravi can only write notes', async () => {
  await openApp('home', { email: 'ravi@example.com' })
  const ofAsha = ['ownerId', 'assignedTo'].map((field) => fieldRule(field, 'long', 'equal', 1))
  const { content } = await tasks.search({ jsonRule: getJsonRule(ofAsha, '') })
  navigator.open('home/task_details', { id: Number(content[0]?.id) })
  await tab('Notes').click()
  await expect.element(button('Add new note')).toBeVisible()
  await expect.element(complete).not.toBeInTheDocument()
  await expect.element(options).not.toBeInTheDocument()
})

test('a failed completion leaves the button; after the next one the page closes', async () => {
  const replies: Options['replies'] = {}
  const { id, count } = await openTask({}, { replies })
  const request = `PUT tasks/${id}/complete`
  replies[request] = () => refusal(400, '1', 'Not now')
  await complete.click()
  await expect.element(page.getByText('Not now')).toBeVisible()
  // Resolving to undefined leaves the answer to the service, but 50 ms later, so that the request
  // is still open during the taps.
  replies[request] = async () => void (await new Promise((resolve) => setTimeout(resolve, 50)))
  const element = complete.element() as HTMLElement
  // These clicks go straight to the element, one right after the other; the locator's own click
  // would first wait for the button to be usable.
  for (let tap = 0; tap < 10; tap++) element.click()
  await expect.element(page.getByText('Task completed successfully.')).toBeVisible()
  await expect.element(heading('Call back')).not.toBeInTheDocument()
  // One for the refused try and one for the ten taps together.
  expect(count(request)).toBe(2)
})

test('a task is deleted after a question, and all pages that show it close', async () => {
  const replies: Options['replies'] = {}
  const { id, count } = await openTask({}, { replies })
  const request = `DELETE tasks/${id}`
  const remove = async (answer: string) => {
    await options.click()
    await page.getByRole('menuitem', { name: 'Delete' }).click()
    await page.getByRole('dialog').getByRole('button', { name: answer }).click()
  }
  await remove('Cancel')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(count(request)).toBe(0)

  replies[request] = () => refusal(400, '1', 'Not now')
  await remove('Delete')
  await expect.element(page.getByText('Not now')).toBeVisible()

  delete replies[request]
  // A second page of the same task is laid over the first. Deleting must close both, which brings
  // the stack back to 1, the home screen alone.
  const below = navigator.state.length
  navigator.open('home/task_details', { id })
  await expect.poll(() => navigator.state.length).toBe(below + 1)
  await remove('Delete')
  await expect.element(page.getByText('Task deleted successfully.')).toBeVisible()
  await expect.poll(() => navigator.state.length).toBe(1)
  expect(count(request)).toBe(2)
})

test('a task whose deletion got no answer is gone after the next try', async () => {
  const service = createService()
  const { id, replies } = await openTask({}, { service })
  // The service does delete the task, but the app only sees a lost connection. The entry removes
  // itself, so the second try reaches the service, which no longer has the task; the page has to
  // count that as deleted.
  replies[`DELETE tasks/${id}`] = async (message) => {
    await service.fetch(message)
    delete replies[`DELETE tasks/${id}`]
    throw new TypeError('Failed to fetch')
  }
  for (const isGone of [false, true]) {
    await options.click()
    await page.getByRole('menuitem', { name: 'Delete' }).click()
    await button('Delete').click()
    if (!isGone) await expect.element(page.getByText('No internet!')).toBeVisible()
  }
  await expect.element(page.getByText('Task deleted successfully.')).toBeVisible()
  await expect.element(options).not.toBeInTheDocument()
})

test('values of unexpected types leave the rest of a task readable', async () => {
  // The page shows a placeholder for the status it can't read, but still formats a due date given
  // in milliseconds. Month 0 is January, and noon UTC keeps the date at 5 January in nearly all
  // zones.
  await openTask({}, { change: { status: 'Open', createdAt: 5, dueDate: Date.UTC(2030, 0, 5, 12) } })
  await expect
    .poll(() => getValues())
    .toMatchObject({ Status: '_ _ _ _', 'Due date': '05-01-2030', Priority: expect.any(String) })
})

test('a task that can’t be loaded can be asked for again; one that is gone gives way to the error screen', async () => {
  const replies: Options['replies'] = {}
  const { id } = await openTask({}, { replies })
  await expect.element(heading('Call back')).toBeVisible()
  replies[`GET tasks/${id}`] = () => refusal(503)
  // The name passed along gives the page its heading although the task itself can't be loaded.
  navigator.replace('home/task_details', { id, name: 'Call back' })
  await expect.element(heading('Call back')).toBeVisible()
  await expect.element(button('Try again')).toBeVisible()
  delete replies[`GET tasks/${id}`]
  await button('Try again').click()
  await expect.element(tab('Internals')).toBeVisible()
  // The 503 left the page open with a button to try again; after a 404 there is nothing to ask for
  // again.
  replies[`GET tasks/${id}`] = () => refusal(404)
  navigator.replace('home/task_details', { id })
  await expect.element(heading("Seems like you've been lost")).toBeVisible()
})

test('after an edit, the page shows the new values on the same tab', async () => {
  await openTask({})
  // A tab other than the first is chosen, since the first would be selected after a fresh start as
  // well.
  await tab('Internals').click()
  await options.click()
  await page.getByRole('menuitem', { name: 'Edit task' }).click()
  await page.getByLabelText('Task Name').fill('Write back')
  await page.getByRole('button', { name: /save/i }).click()
  await expect.element(heading('Write back')).toBeVisible()
  await expect.element(tab('Internals')).toHaveAttribute('aria-selected', 'true')
})

test('a new note on the task stands on top of its notes', async () => {
  await openTask({})
  await tab('Notes').click()
  // The second round proves the order: with one note, top and bottom are the same.
  for (const text of ['First', 'Second']) {
    await button('Add new note').click()
    await page.getByRole('textbox').fill(text)
    await button('CREATE NOTE').click()
    await expect.element(page.getByRole('textbox')).not.toBeInTheDocument()
    await expect.element(page.getByRole('article').first()).toHaveTextContent(text)
  }
  await expect.element(tab('Notes')).toHaveAttribute('aria-selected', 'true')
})

test('related records show their own values, and follow changes', async () => {
  const { count } = await openTask('Agree on a day for the showroom')
  await tab('Related entities').click()
  await expect.element(card('Meera Krishnaswamy')).toHaveTextContent('Lead Owner : Asha Rao')
  await expect.element(card('62 desks')).toHaveTextContent('Estimated Value : GBP 41850')
  const contact = card('Imogen Adeyemi')
  await expect.element(contact).toHaveTextContent(/Open Deal : 2 worth INR \d+.*2 Deal$/)
  for (const plural of ['leads', 'deals', 'contacts'])
    expect(count(`GET ${plural}/layout/list`)).toBeLessThan(2)
  await expectAccessible()

  // The card carries the id of its record. The form opens over the task page, and after saving,
  // the card has to show the new name without the test opening the page again.
  const id = Number(contact.element().getAttribute('data-id'))
  navigator.open('home/entity_form', { kind: 'contact', id })
  await page.getByLabelText('Last Name').fill('Lee')
  await page.getByRole('button', { name: /save/i }).click()
  await card('Imogen Lee').getByRole('button').click()
  await expect.element(heading('Imogen Lee')).toBeVisible()
})

test('two related deals show their own values', async () => {
  await openApp('home')
  const { content } = await new DealsRepository().search({ size: 2 })
  const relation = content.map(({ id }) => ({ targetEntityType: 'DEAL', targetEntityId: id }))
  navigator.open('home/task_details', { id: await addTask({ relation }) })
  await tab('Related entities').click()
  for (const { name, estimatedValue } of content)
    await expect.element(card(name)).toHaveTextContent(`${estimatedValue?.value}`)
})

test('a record that can’t be loaded has a name and can be asked for again; a contact does without its deals', async () => {
  const { id, replies } = await openTask('Agree on a day for the showroom')
  const [lead] = (await tasks.getDetails(id)).relation as { targetEntityId: number }[]
  const request = `GET leads/${lead?.targetEntityId}`
  replies[request] = () => refusal(503)
  replies['GET deals/estimated-value'] = () => refusal(403)
  await tab('Related entities').click()
  await expect.element(button('Try again')).toBeVisible()
  // The pattern ends right after the initials, so the card has no line about deals. In the test
  // before last, the same card goes on with its open deals and their worth.
  await expect.element(card('Imogen Adeyemi')).toHaveTextContent(/Department : Facilities *IA$/)
  delete replies[request]
  await button('Try again').click()
  await expect.element(card('Meera Krishnaswamy')).toHaveTextContent('Lead Owner : Asha Rao')
})

const DEAL = { targetEntityType: 'DEAL', targetEntityId: 1, targetEntityName: 'Desks' }

// The two deals of a kind that the account may not read are told as a count. The hidden one keeps
// the name it has in the relation, with a note on the missing rights.
test.each([
  ['none', 'asha', [], 'No related entities found'],
  ['two of a kind that the user may not read', 'lena', [DEAL, DEAL], /No. of Entities: 2\s+\(You don't have/],
  ['one that is hidden from the user', 'asha', [DEAL], /Desks.*You don't have required permissions/],
])('of related records, there can be %s', async (_, user, relation, told) => {
  // The relation is changed only in the reply for this task, so the related records need not exist
  // in the service.
  await openTask({}, { email: `${user}@example.com`, change: { relation } })
  await tab('Related entities').click()
  await expect.element(panel('Related entities')).toHaveTextContent(told)
})
