import * as v from 'valibot'
import { afterEach, expect, test } from 'vitest'
import {
  getInvitee,
  isConducted,
  isOrganiser,
  type Meeting,
  type MeetingDraft,
  toInvitee,
} from '../src/data/activities/meeting'
import { isMultiDay, toShownTime } from '../src/data/activities/meeting_time'
import { MeetingsRepository } from '../src/data/activities/meetings_repository'
import { NotesRepository, toNotesListItem } from '../src/data/activities/notes_repository'
import { relatedToRule } from '../src/data/activities/related_to_rule'
import { TaskDetailsResponse, TasksRepository, toTask } from '../src/data/activities/tasks_repository'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { openApp } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

const HOUR = 3_600_000

const VISIT = { id: 7, title: 'Visit', from: '2030-06-01T03:30:00Z', to: '2030-06-01T04:30:00Z' }

/** Reads one meeting as the service sends it. */
async function readMeeting(meeting: object): Promise<Meeting> {
  const content = [{ ...VISIT, ...meeting }]
  await openApp('home', { replies: { 'POST meetings/search': () => Response.json({ content }) } })
  return (await new MeetingsRepository().search()).content[0] as Meeting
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
  async (zone, from, to, allDay, isLonger) => {
    await travelTo(zone)
    const { time } = await readMeeting({ from, to, allDay, timezone: { id: 372, name: 'Asia/Calcutta' } })
    const shown = toShownTime(time)
    expect(isMultiDay(shown)).toBe(isLonger)
    if (allDay) expect(shown.start.toPlainDateTime().toString()).toBe('2030-06-02T00:00:00')
  },
)

test('a meeting is over once its end has passed', async () => {
  const inHours = (hours: number) => new Date(Date.now() + hours * HOUR).toISOString()
  const isOver = async (from: number, to: number) =>
    isConducted(await readMeeting({ from: inHours(from), to: inHours(to), allDay: to - from >= 24 }))
  expect([await isOver(-2, -0.1), await isOver(-2, 0.1), await isOver(-23, 1)]).toEqual([true, false, false])
})

test("a lead with the user's id is not the user", async () => {
  const participants = [
    { id: 1, entity: 'lead', name: 'Ann' },
    { id: 1, entity: 'USER', name: 'Asha', rsvpResponse: 'MAY_BE' },
  ]
  const meeting = await readMeeting({ owner: { id: 1, name: 'Asha' }, participants, status: 'CANCELLED' })
  expect(meeting.status).toBe('cancelled')
  expect([isOrganiser(meeting, 1), isOrganiser(meeting, 2), isOrganiser(await readMeeting({}))]).toEqual([
    true,
    false,
    false,
  ])
  expect(meeting.participants.map(({ isOrganiser }) => isOrganiser)).toEqual([false, true])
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

test('a meeting whose times or zone are strange empties no list', async () => {
  const content = [
    { ...VISIT, from: 'soon' },
    { ...VISIT, timezone: { id: 1, name: 'Middle/Earth' } },
  ]
  await openApp('home', { replies: { 'POST meetings/search': () => Response.json({ content }) } })
  await travelTo('Asia/Calcutta')
  const page = await new MeetingsRepository().search()
  expect(page.content.map(({ time }) => time.start.toPlainTime().toString())).toEqual(['09:00:00'])
})

test('an edit of one field sends all others as they were', async () => {
  await travelTo('America/New_York')
  const sent = await openApp('home')
  const meetings = new MeetingsRepository()
  const [lead] = (await new LeadsRepository().search()).content
  const person = { id: lead?.id as number, entity: 'lead', name: 'Ann' } as const
  const timezone = { id: 372, name: 'Asia/Calcutta' }
  const start = Temporal.ZonedDateTime.from('2030-03-05T00:00:30.125[Asia/Calcutta]')
  const meeting: MeetingDraft = {
    title: 'Visit',
    time: { start, end: start.add({ days: 2 }), isAllDay: true, timezone },
    location: '',
    description: undefined,
    participants: [
      toInvitee({ ...person, emails: [{ value: 'a@b.example' }, { value: 'c@d.example', primary: true }] }),
      toInvitee({ id: 2, entity: 'user', name: 'Ravi', emails: [] }),
    ],
    relatedTo: [{ targetEntityId: person.id, targetEntityType: 'LEAD', targetEntityName: 'Ann' }],
  }
  await meetings.save(meeting)
  expect(sent.find(({ request }) => request === 'POST meetings/')?.body).toEqual({
    title: 'Visit',
    allDay: true,
    from: '2030-03-04 18:30:30.125Z',
    to: '2030-03-06 18:30:30.125Z',
    timezone,
    participants: [
      { id: String(person.id), entity: 'lead', name: 'Ann', email: 'c@d.example' },
      { id: '2', entity: 'user', name: 'Ravi' },
    ],
    location: '',
    relatedTo: [{ id: String(person.id), entity: 'lead', name: 'Ann' }],
  })

  const { content } = await meetings.search({ jsonRule: relatedToRule('lead', person.id), size: 100 })
  const id = content.find(({ title }) => title === 'Visit')?.id as number
  const saved = await meetings.getDetails(id)
  await meetings.edit(id, { ...saved, title: 'Longer visit' })
  const { updatedAt, ...edited } = await meetings.getDetails(id)
  const { updatedAt: _, ...before } = saved
  expect(JSON.stringify(edited)).toBe(JSON.stringify({ ...before, title: 'Longer visit' }))
})

test('an edit gives back what a meeting came with, also without names and of kinds that are new', async () => {
  const participants = [
    { id: '3', entity: 'USER_GROUP', name: 'Sales' },
    { id: '4', entity: 'lead' },
  ]
  const relatedTo = [{ id: '10130', entity: 'deal' }]
  const replies = {
    'GET meetings/7': () => Response.json({ ...VISIT, participants, relatedTo }),
    'PUT meetings/7': () => new Response(),
  }
  const sent = await openApp('home', { replies })
  const meetings = new MeetingsRepository()
  await meetings.edit(7, await meetings.getDetails(7))
  const edit = sent.find(({ request }) => request === 'PUT meetings/7')
  const body = edit?.body as { participants: object[]; relatedTo: object[] }
  expect(body.participants).toEqual(participants)
  expect(body.relatedTo).toEqual(relatedTo)
})

test('a list names the records of a meeting in its own way', async () => {
  const relatedTo = [{ targetEntityId: 10130, targetEntityType: 'DEAL', targetEntityName: 'Desks' }]
  const replies = { 'POST meetings/search': () => Response.json({ content: [{ ...VISIT, relatedTo }] }) }
  await openApp('home', { replies })
  const { content } = await new MeetingsRepository().search()
  expect(content.map((meeting) => meeting.relatedTo)).toEqual([relatedTo])
})

test('people are found, invited and answer, and meetings are cancelled and deleted', async () => {
  const sent = await openApp('home', { email: 'ravi@example.com' })
  const meetings = new MeetingsRepository()
  const [asha] = await meetings.findInvitees('Asha R')
  expect(asha).toMatchObject({ id: 1, entity: 'user', name: 'Asha Rao', email: 'asha@example.com' })
  const { content } = await meetings.search({ size: 100 })
  const owned = (userId: number) => content.find((meeting) => isOrganiser(meeting, userId))?.id as number
  const meetingId = owned(1)
  const answer = { rsvpMessage: 'Late', notifyOrganiser: true }
  await meetings.updateRsvp({ meetingId, participantId: 2, rsvp: 'may_be', ...answer })
  expect(getInvitee(await meetings.getDetails(meetingId), 2)).toMatchObject({
    rsvp: 'may_be',
    rsvpMessage: 'Late',
  })
  await meetings.updateRsvp({ meetingId, participantId: 2, rsvp: 'undefined', ...answer })
  const answers = sent.filter(({ request }) => request === `POST meetings/${meetingId}/rsvp`)
  expect(answers.at(-1)?.body).toEqual({ rsvpResponse: '', ...answer, id: 2 })
  await meetings.cancel(owned(2))
  expect((await meetings.getDetails(owned(2))).status).toBe('cancelled')
  await meetings.delete(owned(2))
  await expect(meetings.getDetails(owned(2))).rejects.toThrow()
})
