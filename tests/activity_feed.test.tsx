/*
 * Drives the activity feed of leads, contacts and deals in a real browser: its tabs for notes,
 * tasks and meetings, their paging, filter, errors and rights, and the texts of a meeting. The
 * helpers build on each other: openRecord starts the app and opens a record from its list,
 * openFeed goes on to the feed, and openMeeting fills the meetings tab with a single made-up
 * meeting. The log of requests that openApp returns keeps growing, so tests empty it before the
 * step that they measure. The tests share one browser page, whose size, text size and time zone
 * are put back after each of them.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { SEARCH_DELAY } from '../src/core/bloc/paged_bloc'
import { navigator } from '../src/core/navigation/navigator'
import type { RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

// The swipe test counts in these numbers: a page is 390 wide, and the list ends 60 above 844. A
// size left over from another test would break it.
afterEach(async () => {
  document.documentElement.style.fontSize = ''
  await page.viewport(390, 844)
  await travelTo()
})

const TASKS = 'GET tasks/relation'
const MEETINGS = 'POST meetings/search'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name })
const panel = (name: string) => page.getByRole('tabpanel', { name })
const rows = (name: string) => panel(name).getByRole('article')
const viewAllTasks = page
  .getByRole('region', { name: 'Pending Activities' })
  .getByRole('button', { name: 'View all' })
/**
 * A function rather than a list, so that each poll reads the tabs anew; they may still change
 * while the rights of the user arrive.
 */
const namesOfTabs = () =>
  page
    .getByRole('tab')
    .elements()
    .map((one) => one.getAttribute('aria-label'))

/**
 * Tasks and companies are left out because openRecord waits for an info button that names a lead,
 * a contact or a deal.
 */
interface Options extends AppOptions {
  kind?: Exclude<RecordKind, 'task' | 'company'>
  /** The place of the record in its list. The second lead has several pages of everything. */
  place?: number
}

async function openRecord({ kind = 'lead', place = 0, ...options }: Options = {}) {
  const sent = await openApp('home', options)
  // The id comes from a search of the app's own repository, so place counts from 0 in the order of
  // that search.
  const { content } = await repositoryOf(kind).search()
  const id = content[place]?.id as number
  navigator.open(`home/${kind}_details`, { id })
  await expect.element(page.getByRole('button', { name: /^(Lead|Contact|Deal) Info/ })).toBeVisible()
  return { sent, id }
}

async function openFeed(options?: Options) {
  const opened = await openRecord(options)
  await button('Activity Feed').click()
  await expect.element(page.getByRole('heading', { name: 'Activity Feed' })).toBeVisible()
  return opened
}

async function openMeeting(meeting: object) {
  // The given fields are spread last and win: a case with owner: USER replaces Ravi as the
  // organiser, while one without an owner keeps him.
  const content = [{ id: 7, title: 'Visit', owner: { id: 2, name: 'Ravi Menon' }, ...meeting }]
  await openFeed({ replies: { [MEETINGS]: () => Response.json({ content }) } })
  await tab('Meetings').click()
}

test('with large texts on a small phone, the title of the feed leaves the bar at the foot free', async () => {
  await page.viewport(320, 568)
  document.documentElement.style.fontSize = '200%'
  await openFeed()
  const title = page.getByRole('heading', { name: 'Activity Feed' }).element()
  const call = button('Call').element()
  // The header comes back, and the title goes down.
  const scroller = call.closest('main')?.firstElementChild as HTMLElement
  scroller.scrollTop = 0
  const { x, y, height } = call.getBoundingClientRect()
  // The title must first reach below the upper edge of the button; without that overlap the next
  // check would pass even if the title lay on top. The point a quarter down the button must then
  // still hit the button itself.
  await expect.poll(() => title.getBoundingClientRect().bottom).toBeGreaterThan(y)
  expect(call.contains(document.elementFromPoint(x + 4, y + height / 4))).toBe(true)
})

test('each tab asks when it is first shown, and not again when the user comes back', async () => {
  const { sent, id } = await openFeed()
  await expect.element(rows('Notes').first()).toHaveTextContent('Asked about delivery.')
  await expectAccessible()
  // The notes have been loaded by now, so a request for them after this line would mean that
  // coming back to the tab asks again.
  sent.length = 0
  await tab('Tasks').click()
  await expect.element(panel('Tasks')).toHaveTextContent(/^All Tasks/)
  await expect.element(rows('Tasks').first()).toBeVisible()
  await expectAccessible()
  await tab('Meetings').click()
  await expect.element(rows('Meetings').first()).toBeVisible()
  await expectAccessible()
  for (const name of ['Tasks', 'Notes', 'Meetings']) await tab(name).click()
  // The list must match in length and order: one request for tasks and one for meetings, although
  // each tab was shown twice. Tasks count their pages from 0 and meetings from 1, and the empty
  // filterParam stands for all tasks, where the block on the record sends pending.
  expect(sent.filter(({ request }) => /notes|tasks|meetings/.test(request))).toMatchObject([
    { request: TASKS, query: { targetEntityId: String(id), filterParam: '', page: '0', size: '20' } },
    {
      request: MEETINGS,
      query: { page: '1', size: '10', sort: 'from,desc' },
      body: {
        jsonRule: {
          condition: 'AND',
          valid: true,
          rules: [{ field: 'related_to', value: { id: String(id), entity: 'lead' } }],
        },
      },
    },
  ])
})

test('a swipe selects the page that it brings, which stays when the phone is turned', async () => {
  await openFeed()
  const pages = panel('Notes').element().parentElement as HTMLElement
  // Down to the bar at the foot.
  await expect.poll(() => Math.round(pages.getBoundingClientRect().bottom)).toBe(844 - 60)
  // Notes, Tasks and Meetings lie side by side, so the third page starts at 2 * 390 = 780.
  pages.scrollTo({ left: 390 * 2, behavior: 'smooth' })
  await expect.element(tab('Meetings')).toHaveAttribute('aria-selected', 'true')
  // The tab may be selected before the smooth scroll has ended, so the final position is awaited
  // before the phone is turned.
  await expect.poll(() => pages.scrollLeft).toBe(390 * 2)
  await page.viewport(844, 390)
  // The new height shows that the turned layout is in place. Only then does the width below belong
  // to it, and the offset must have grown from 780 to twice the new width.
  await expect.poll(() => pages.clientHeight).toBe(300)
  await expect.poll(() => pages.scrollLeft).toBe(pages.clientWidth * 2)
  await expect.element(tab('Meetings')).toHaveAttribute('aria-selected', 'true')
  // Keys and screen readers reach the page in view alone.
  await expect
    .poll(() => ['Notes', 'Tasks', 'Meetings'].map((name) => (panel(name).element() as HTMLElement).inert))
    .toEqual([true, true, false])
})

test('a filter selects the tasks, and stays while another tab is on show', async () => {
  const { sent } = await openRecord()
  await viewAllTasks.click()
  await expect.element(panel('Tasks')).toHaveTextContent(/^Pending Tasks/)
  await button('Filter').click()
  const option = (name: string) => page.getByRole('menuitemradio', { name })
  await expect.element(option('Pending')).toHaveAttribute('aria-checked', 'true')
  await option('Completed').click()
  await expect.element(panel('Tasks')).toHaveTextContent(/^Completed Tasks/)
  await expect.element(rows('Tasks').getByRole('img', { name: 'Completed' })).toBeVisible()
  // Earlier requests for pending tasks are in the log as well, so the newest one is what counts.
  expect(sent.findLast(({ request }) => request === TASKS)?.query.filterParam).toBe('completed')
  await tab('Notes').click()
  await expect.element(button('Filter')).not.toBeInTheDocument()
  await tab('Tasks').click()
  await button('Filter').click()
  await expect.element(option('Completed')).toHaveAttribute('aria-checked', 'true')
  // Going back closes just the menu: the feed behind it must still be there.
  history.back()
  await expect.element(option('Completed')).not.toBeInTheDocument()
  await expect.element(panel('Tasks')).toBeVisible()
})

test('a task that is completed in the feed stays in its place', async () => {
  await openRecord()
  await viewAllTasks.click()
  const first = rows('Tasks').first()
  await expect.element(first).toBeVisible()
  const name = first.element().getAttribute('aria-label')
  await first.getByRole('button', { name: 'Task options' }).click()
  await page.getByRole('menuitem', { name: 'Mark as completed' }).click()
  await expect.element(first.getByRole('img', { name: 'Completed' })).toBeVisible()
  // The same name in the first row shows that the completed task was not replaced by the next
  // pending one.
  expect(first.element().getAttribute('aria-label')).toBe(name)
  await first.getByRole('button', { name: 'Task options' }).click()
  // Edit proves that the menu is open; only then does the missing entry mean anything.
  await expect.element(page.getByRole('menuitem', { name: 'Edit' })).toBeVisible()
  await expect.element(page.getByRole('menuitem', { name: 'Mark as completed' })).not.toBeInTheDocument()
  // Nor does it go when searches know that it is no longer pending.
  await new Promise((resolve) => setTimeout(resolve, SEARCH_DELAY + 500))
  expect(first.element().getAttribute('aria-label')).toBe(name)
})

test.each([
  ['Tasks', TASKS, ['0', '1', '2']],
  ['Meetings', MEETINGS, ['1', '2', '3', '4', '5']],
])('%s come page by page, until there are no more', async (name, request, pages) => {
  const { sent } = await openFeed({ place: 1 })
  sent.length = 0
  await tab(name).click()
  await expect.element(rows(name).first()).toBeVisible()
  // The element with the role feed does not scroll itself; its parent does.
  const list = panel(name).getByRole('feed').element().parentElement as HTMLElement
  await expect
    .poll(() => {
      // Each poll scrolls to the present end, which calls for the next page, until the log holds
      // the expected numbers. One page too many would make the lists differ.
      list.scrollTo({ top: list.scrollHeight })
      return sent.filter((one) => one.request === request).map(({ query }) => query.page)
    })
    .toEqual(pages)
  // Scroll positions can be fractions while the two heights are rounded, so a gap of less than 2
  // pixels counts as the end.
  await expect.poll(() => list.scrollHeight - list.scrollTop - list.clientHeight).toBeLessThan(2)
})

test('a new note on the record brings the notes, with the new one on top', async () => {
  await openFeed()
  // The feed opens on the notes, so another tab is chosen first; otherwise the switch back could
  // not be seen.
  await tab('Tasks').click()
  await button('Actions').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Notes' }).click()
  // The characters of markup must come back as plain text, not as a bold word.
  await page.getByRole('textbox').fill('3 < 5 <b>desks</b>')
  await page.getByRole('button', { name: /create note/i }).click()
  await expect.element(tab('Notes')).toHaveAttribute('aria-selected', 'true')
  await expect.element(rows('Notes').first()).toHaveTextContent('3 < 5 <b>desks</b>')
})

test('who closes the feed by its own button by keyboard goes on from there', async () => {
  await openFeed()
  const back = page
    .getByRole('heading', { name: 'Activity Feed' })
    .element()
    .parentElement?.querySelector('button')
  back?.focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(button('Activity Feed')).toBeVisible()
  // Focus may rest on the button or on an element around it. The body contains the button too, and
  // has focus when nothing else does, so the next line rules it out.
  expect(document.activeElement?.contains(button('Activity Feed').element())).toBe(true)
  expect(document.activeElement).not.toBe(document.body)
})

test('a new task on the record brings the tasks, with the new one among them', async () => {
  await openFeed()
  await button('Actions').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Tasks' }).click()
  await page.getByRole('textbox', { name: 'Task Name*' }).fill('Measure the hall')
  await button('Add Task').click()
  await expect.element(tab('Tasks')).toHaveAttribute('aria-selected', 'true')
  await expect.element(panel('Tasks')).toHaveTextContent('Measure the hall')
})

test.each([
  ['asha', 'lead', ['Notes', 'Tasks', 'Meetings'], true],
  // Not his own, and he may not change the tasks of others.
  ['ravi', 'lead', ['Notes', 'Tasks', 'Meetings'], false],
  ['ravi', 'deal', ['Notes', 'Tasks', 'Meetings'], true],
  ['lena', 'contact', ['Notes', 'Tasks'], true],
] as const)('%s sees on a %s the tabs %j, and may change tasks: %s', async (user, kind, tabs, isEditable) => {
  await openFeed({ email: `${user}@example.com`, kind })
  // The tabs are polled because they depend on rights that can arrive after the heading.
  await expect.poll(namesOfTabs).toEqual(tabs)
  await tab('Tasks').click()
  await expect.element(rows('Tasks').first()).toBeVisible()
  await expect
    .element(rows('Tasks').first().getByRole('button', { name: 'Task options' }))
    .toHaveLength(isEditable ? 1 : 0)
})

test('who may see no activities of a record has no way to its feed', async () => {
  await openRecord({ email: 'mina@example.com', kind: 'deal' })
  // The list behind the page shows deals once the user's rights are known.
  await expect.element(page.getByRole('feed', { name: 'Deals', includeHidden: true })).toBeInTheDocument()
  await expect.element(button('Activity Feed')).not.toBeInTheDocument()
})

test.each([
  ['Tasks', TASKS, 'No tasks found'],
  ['Meetings', MEETINGS, 'No meetings found'],
])('%s that could not be loaded can be asked for again, and may be none', async (name, request, nothing) => {
  const replies: Options['replies'] = {}
  // The object is handed over empty and filled later, as replies are looked up at each request.
  // The tasks on the record page thus load normally, and only the request of the tab fails.
  await openFeed({ replies })
  replies[request] = () => refusal(400)
  await tab(name).click()
  await expect.element(panel(name).getByRole('alert')).toBeVisible()
  replies[request] = () => Response.json({ content: [] })
  await panel(name).getByRole('button', { name: 'Try again' }).click()
  await expect.element(panel(name)).toHaveTextContent(`${nothing}Congratulations - you're all caught up!`)
})

const USER = { id: 1, entity: 'user', name: 'Asha Rao' }
const OWNER = { id: 2, entity: 'user', name: 'Ravi Menon' }
/**
 * The id equals that of USER on purpose: only the entity tells the two apart when the user's
 * answer is looked up.
 */
const LEAD = { id: 1, entity: 'lead', name: 'Ann 🧰 <i>' }
/**
 * In Asia/Calcutta, 5:30 ahead of UTC, this is 09:00 AM to 10:00 AM.
 */
const DAY = { from: '2030-06-01T03:30:00Z', to: '2030-06-01T04:30:00Z' }

// An organiser sees no RSVP line, and a cancelled meeting that is over says Cancelled, not
// Conducted. An end at 19:30 UTC is 01:00 AM of the next day in Calcutta, so both dates are shown.
// The whole day runs from midnight to midnight in Honolulu, 10 hours behind UTC, and must read as
// 01 Jun alone; by the user's zone it would touch two days.
test.each([
  [
    'one participant, no answer',
    { ...DAY, participants: [LEAD] },
    'Ann 🧰 <i>RSVP : No response01 Jun 2030 (09:00 AM - 10:00 AM)',
  ],
  [
    'an answer of the user, not of a lead with the same id',
    {
      ...DAY,
      participants: [
        { ...LEAD, rsvpResponse: 'NO' },
        { ...USER, rsvpResponse: 'MAY_BE' },
      ],
    },
    'Ann 🧰 <i> & 1 otherRSVP : Maybe01 Jun',
  ],
  ['the user as organiser', { ...DAY, owner: USER, participants: [] }, 'Visit01 Jun'],
  [
    'the end on another day',
    { from: DAY.from, to: '2030-06-01T19:30:00Z' },
    '01 Jun 2030 (09:00 AM) - 02 Jun 2030 (01:00 AM)',
  ],
  [
    'cancelled and over',
    { from: '2020-06-01T03:30:00Z', to: '2020-06-01T04:30:00Z', status: 'CANCELLED' },
    'RSVP : No responseCancelled',
  ],
  ['over', { from: '2020-06-01T03:30:00Z', to: '2020-06-01T04:30:00Z', owner: USER }, 'VisitConducted'],
  [
    'a whole day in a zone of its own',
    {
      from: '2030-06-01T10:00:00Z',
      to: '2030-06-02T10:00:00Z',
      allDay: true,
      timezone: { id: 1, name: 'Pacific/Honolulu' },
    },
    '01 Jun 2030 (Full day event)',
  ],
])('a meeting with %s says so', async (_, meeting, text) => {
  await travelTo('Asia/Calcutta')
  await openMeeting(meeting)
  await expect.element(rows('Meetings')).toHaveTextContent(text)
})

test('the participants of a meeting are told with their answers', async () => {
  const participants = [OWNER, { ...USER, email: 'asha@example.com', rsvpResponse: 'YES' }, LEAD]
  await openMeeting({ ...DAY, participants })
  // The button names the first participant and counts the rest: 3 - 1 = 2.
  await button('Ravi Menon & 2 others').click()
  const sheet = page.getByRole('dialog', { name: 'Visit' })
  await expect.element(sheet).toHaveTextContent('Participants (3)')
  const people = sheet.getByRole('listitem')
  // The patterns are tied to the end of each row, where the role or the answer stands. A missing
  // answer reads Pending here, though the card says No response.
  await expect.element(people.nth(0)).toHaveTextContent(/Ravi MenonOrganizer$/)
  await expect.element(people.nth(1)).toHaveTextContent(/Asha Raoasha@example.comUserYes$/)
  await expect.element(people.nth(2)).toHaveTextContent(/Ann 🧰 <i>LeadPending$/)
  await expectAccessible(sheet.element())
})

test('the dialog of a contact shows the feed, too', async () => {
  await openApp('home')
  const [contact] = (await repositoryOf('contact').search()).content
  navigator.open('home/quick_contact', { id: contact?.id as number })
  await expect.element(rows('Notes').first()).toBeVisible()
  await tab('Tasks').click()
  // Here the tasks start with the pending ones, while the tab in the feed of a record starts with
  // all of them.
  await expect.element(panel('Tasks')).toHaveTextContent(/^Pending Tasks/)
  await expect.element(page.getByRole('heading', { name: 'Activity Feed' })).not.toBeInTheDocument()
})
