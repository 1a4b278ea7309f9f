import * as v from 'valibot'
import { afterEach, expect, test } from 'vitest'
import { getInvitee, isConducted, toMeeting } from '../src/data/activities/meeting'
import { MeetingsRepository, relatedToRule } from '../src/data/activities/meetings_repository'
import { NotesRepository, toNotesListItem } from '../src/data/activities/notes_repository'
import { TaskDetailsResponse, TasksRepository, toTask } from '../src/data/activities/tasks_repository'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { openApp } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

const HOUR = 3_600_000

/** Reads one meeting as the service sends it. */
async function readMeeting(meeting: object, userId = 1) {
  const content = [{ id: 7, title: 'Visit', ...meeting }]
  await openApp('home', { replies: { 'POST meetings/search': () => Response.json({ content }) } })
  const page = await new MeetingsRepository().search()
  return page.content.map((one) => toMeeting(one, userId))[0] as ReturnType<typeof toMeeting>
}

test('the app reads all that it asks about tasks and notes, and adds to them', async () => {
  const sent = await openApp('home')
  const [lead] = (await new LeadsRepository().search()).content
  const record = { kind: 'lead', id: lead?.id as number } as const
  const tasks = new TasksRepository()
  await Promise.all([tasks.getColumnsLayout(), tasks.getCreateLayout(), tasks.getEditLayout()])
  const { content, metaData } = await tasks.getRelatedTasks({ ...record, status: 'overdue' })
  const [task] = content.map((one) => toTask(one, metaData))
  expect(task).toMatchObject({
    name: expect.stringContaining('Meera'),
    assignedTo: expect.stringMatching(/ /),
  })
  expect(Date.now() - (task?.dueByTime as number)).toBeGreaterThan(0)

  const id = task?.id as number
  const details = await tasks.getDetails(id)
  const { relation } = v.parse(TaskDetailsResponse, details)
  expect(relation[0]?.targetEntityId).toBe(record.id)
  await tasks.edit(id, { ...details, name: 'Call Ann' })
  expect(sent.find(({ request }) => request === `PUT tasks/${id}`)?.body).toMatchObject({
    id: String(id),
    tenantId: 1,
    name: 'Call Ann',
  })
  expect(await tasks.getDetails(id)).toMatchObject({ name: 'Call Ann', dueDate: details.dueDate })

  const notes = new NotesRepository()
  await notes.addNote(record, ' a < b ')
  const page = await notes.getNotes(record, { size: 1 })
  expect(page.content.map((note) => toNotesListItem(note, page.metaData))).toMatchObject([
    { description: ' a < b ', createdBy: 'Asha Rao' },
  ])
})

test('a task that was saved without an answer is found by what was sent', async () => {
  await openApp('home')
  const tasks = new TasksRepository()
  const task = { name: 'Call Ann', dueDate: '2030-06-01T18:30:00.000Z', reminder: 'ONE_HOUR', assignedTo: 2 }
  await tasks.save(task)
  await tasks.save({ name: 'Some day' })
  const [undated, dated] = await tasks.getNewest(Object.keys(task))
  expect(dated).toMatchObject({ ...task, createdBy: 1 })
  expect(undated?.dueDate).toBeUndefined()
})

test('rows that lack a date have none, and one that is no task empties no list', async () => {
  const content = [{ id: 1, name: 'Call', dueDate: 0, status: 5 }, { name: 'No id' }, { id: 2 }]
  const metaData = { idNameStore: { status: { 5: 'In progress' } } }
  const notes = [{ id: 3, description: 'Hello', createdAt: 0 }]
  await openApp('home', {
    replies: {
      'POST tasks/search': () => Response.json({ content, metaData }),
      'GET notes/relation': () => Response.json({ content: notes }),
    },
  })
  const page = await new TasksRepository().search()
  const tasks = page.content.map((task) => toTask(task, page.metaData))
  expect(tasks).toMatchObject([
    { id: 1, status: 'In progress' },
    { id: 2, name: '', status: '' },
  ])
  expect(tasks.map(({ dueByTime }) => dueByTime)).toEqual([undefined, undefined])
  const [note] = (await new NotesRepository().getNotes({ kind: 'task', id: 1 })).content
  expect(note?.createdAt).toBeUndefined()
})

test.each([
  ['Asia/Calcutta', '2030-06-01T23:00:00Z', '2030-06-02T01:00:00Z', false, false],
  ['Asia/Calcutta', '2030-06-01T17:30:00Z', '2030-06-01T19:30:00Z', false, true],
  // Until midnight.
  ['Asia/Calcutta', '2030-06-01T17:30:00Z', '2030-06-01T18:30:00Z', false, false],
  ['America/New_York', '2030-06-01T18:30:00Z', '2030-06-02T18:30:00Z', true, false],
  ['Pacific/Auckland', '2030-06-01T18:30:00Z', '2030-06-03T18:30:00Z', true, true],
])(
  'in %s, a meeting from %s to %s (all day: %s) ends on another day: %s',
  async (zone, from, to, allDay, isMultiDay) => {
    await travelTo(zone)
    const meeting = await readMeeting({ from, to, allDay, timezone: { id: 372, name: 'Asia/Calcutta' } })
    expect(meeting.isMultiDay).toBe(isMultiDay)
    if (allDay) expect(meeting.from?.toPlainDateTime().toString()).toBe('2030-06-02T00:00:00')
  },
)

test.each([
  ['a meeting that has just ended', { from: -2, to: -1 }, true],
  ['a meeting that goes on', { from: -30, to: 1 }, false],
  ['an all-day meeting of today without an end', { from: 0, allDay: true }, false],
  ['a meeting without times', {}, false],
])(
  '%s is over: %j, %s',
  async (_, { from, to, allDay }: { from?: number; to?: number; allDay?: boolean }, isOver) => {
    const inHours = (hours?: number) =>
      hours === undefined ? undefined : new Date(Date.now() + hours * HOUR).toISOString()
    expect(isConducted(await readMeeting({ from: inHours(from), to: inHours(to), allDay }))).toBe(isOver)
  },
)

test("a lead with the user's id is not the user", async () => {
  const participants = [
    { id: 1, entity: 'lead', name: 'Ann' },
    { id: 1, entity: 'USER', name: 'Asha', rsvpResponse: 'MAY_BE' },
  ]
  const meeting = await readMeeting({ owner: { id: 1, name: 'Asha' }, participants, status: 'CANCELLED' })
  expect(meeting).toMatchObject({ isOrganiser: true, status: 'cancelled' })
  expect(meeting.invitees.map(({ isOrganiser }) => isOrganiser)).toEqual([false, true])
  expect(getInvitee(meeting, 1)).toMatchObject({ name: 'Asha', rsvp: 'may_be' })
  expect(getInvitee(await readMeeting({}), undefined)).toBeUndefined()
})

test('the meetings of a record are found by it', async () => {
  await openApp('home')
  const [lead] = (await new LeadsRepository().search()).content
  const jsonRule = relatedToRule('lead', lead?.id as number)
  const { content } = await new MeetingsRepository().search({ jsonRule })
  expect(content.map(({ title }) => title)).toContain('First talk with Meera')
  expect(content.every(({ title }) => title.includes('Meera'))).toBe(true)
})
