import { expect, test } from 'vitest'
import { startService } from './start_service'

type Json = Record<string, unknown>

const KINDS = ['lead', 'contact', 'deal'] as const
const DAY = 86_400_000

const RAVI = { id: '2', entity: 'user', name: 'Ravi Menon' }
const MEETING = {
  title: 'Visit',
  allDay: false,
  from: '2030-03-04 22:00:00.000Z',
  to: '2030-03-04 23:00:00.000Z',
  timezone: { id: 372, name: 'Asia/Calcutta' },
  participants: [RAVI],
  relatedTo: [],
}

/** Asks as one of the account's users. */
async function signIn(name = 'asha', service = startService()) {
  const { accessToken: token } = await service.signIn(`${name}@example.com`)
  const ask = (request: string, body?: object) => service.ask(request, { token, body })

  async function add(values: Json = {}): Promise<Json> {
    return (await ask('POST tasks/', { name: 'Call back', ...values })).reply
  }
  async function listed(query = '') {
    return (await ask(`POST tasks/search?size=1000${query}`, { jsonRule: null, fields: [] })).reply
      .content as Json[]
  }
  async function plan(values: Json = {}): Promise<Json> {
    const { status, reply } = await ask('POST meetings/', { ...MEETING, ...values })
    expect([status, reply.message]).toEqual([201, undefined])
    return reply
  }
  /** The records that a list opens with. */
  async function first(kind: string): Promise<Json[]> {
    return (await ask(`POST search/${kind}?size=10`, {})).reply.content
  }
  return { ask, add, plan, listed, first, service }
}

const target = (kind: string, id: unknown) =>
  `targetEntityType=${kind.toUpperCase()}&targetEntityId=${id}&size=20&page=0`

const aboutLead = (id: unknown) => ({
  jsonRule: {
    condition: 'AND',
    rules: [{ field: 'related_to', operator: 'equal', value: { id: String(id), entity: 'lead' } }],
  },
})

test('a task needs a name alone, and belongs to who made it', async () => {
  const { ask } = await signIn('ravi')
  expect((await ask('POST tasks/', { name: '' })).reply.message).toBe('Task Name is required')
  const { status, reply } = await ask('POST tasks/', { name: 'Call back' })
  expect([status, reply]).toMatchObject([201, { name: 'Call back', ownerId: 2, createdBy: 2, tenantId: 1 }])
  expect(reply.metaData.idNameStore.status[reply.status]).toBe('Open')
  expect((await ask(`GET tasks/${reply.id}`)).reply).toEqual(reply)
})

test('an edit keeps what is not sent, clears what is null and takes a due time that is past', async () => {
  const { ask, add } = await signIn()
  const dueDate = '2020-06-01T18:30:00.000Z'
  const task = await add({ description: 'Ask for Ann', assignedTo: 3, reminder: 'ONE_DAY', dueDate })
  await ask(`PUT tasks/${task.id}`, { id: String(task.id), tenantId: 1, name: 'Write', description: null })
  const { description, updatedAt, ...rest } = task
  const { reply } = await ask(`GET tasks/${task.id}`)
  expect(reply).toEqual({ ...rest, name: 'Write', updatedAt: expect.any(String) })
  expect((await ask(`PUT tasks/${task.id}`, reply)).status).toBe(204)
  expect((await ask(`GET tasks/${task.id}`)).reply.dueDate).toBe(dueDate)
})

test('rows hold the due time in milliseconds, or 0, and can be sorted by it and by their age', async () => {
  const { add, listed } = await signIn()
  const { id: undated } = await add()
  const { id: dated } = await add({ dueDate: '2020-06-01T18:30:00.000Z' })
  const soonest = await listed('&sort=dueDate,asc')
  expect(soonest[0]).toMatchObject({ id: dated, dueDate: Date.UTC(2020, 5, 1, 18, 30) })
  expect(soonest.at(-1)).toMatchObject({ dueDate: 0 })
  expect((await listed('&sort=createdAt,desc')).slice(0, 2).map(({ id }) => id)).toEqual([dated, undated])
})

test('the tasks of a record are right at once after every change', async () => {
  const { ask, add, first } = await signIn()
  const { id: lead } = (await ask('POST leads/', { lastName: 'Lee' })).reply
  const [contact] = await first('contact')
  const relation = [
    { targetEntityType: 'LEAD', targetEntityId: lead, targetEntityName: 'Lee' },
    { targetEntityType: 'CONTACT', targetEntityId: contact?.id },
  ]
  const inDays = (days: number) => new Date(Date.now() + days * DAY).toISOString()
  const { id: late } = await add({ name: 'Late', dueDate: inDays(-1), relation })
  await add({ name: 'Soon', dueDate: inDays(1), relation })
  await add({ name: 'Some day', relation })
  const names = async () => {
    const found = ['', 'pending', 'overdue', 'completed'].map((filter) =>
      ask(`GET tasks/relation?${target('lead', lead)}&sort=dueDate,asc&filterParam=${filter}`),
    )
    const replies = await Promise.all(found)
    return replies.map(({ reply }) => reply.content.map(({ name }: Json) => name).join())
  }
  expect(await names()).toEqual(['Late,Soon,Some day', 'Late,Soon,Some day', 'Late', ''])

  for (const _ of [1, 2]) expect((await ask(`PUT tasks/${late}/complete`)).status).toBe(204)
  expect(await names()).toEqual(['Late,Soon,Some day', 'Soon,Some day', '', 'Late'])

  await ask(`PUT tasks/${late}`, { relation: relation.slice(1) })
  expect(await names()).toEqual(['Soon,Some day', 'Soon,Some day', '', ''])
  expect((await ask(`GET tasks/${late}`)).reply.relation).toMatchObject([{ targetEntityId: contact?.id }])
})

test('a deleted task is gone from everywhere', async () => {
  const { ask, add, listed, first } = await signIn()
  const [deal] = await first('deal')
  const { id } = await add({ relation: [{ targetEntityType: 'DEAL', targetEntityId: deal?.id }] })
  const related = async () => (await ask(`GET tasks/relation?${target('deal', deal?.id)}`)).reply.content
  const ids = async () =>
    [await listed(), await related()].map((rows) => rows.some((row: Json) => row.id === id))
  expect(await ids()).toEqual([true, true])
  expect((await ask(`DELETE tasks/${id}`)).status).toBe(204)
  expect(await ids()).toEqual([false, false])
  for (const request of [`GET tasks/${id}`, `PUT tasks/${id}/complete`, `DELETE tasks/${id}`])
    expect((await ask(request)).status, request).toBe(404)
})

test.each([
  [
    { relation: [{ targetEntityType: 'LEAD', targetEntityId: 1 }] },
    'Related To must be a list of records that exist',
  ],
  [
    { relation: [{ targetEntityType: 'USER', targetEntityId: 1 }] },
    'Related To must be a list of records that exist',
  ],
  [{ dueDate: 'soon' }, 'Due Date must be a date'],
  [{ reminder: 'ONE_WEEK' }, 'Reminder must be one of the options on offer'],
  [{ assignedTo: 99 }, 'Assigned To must be something that exists'],
])('a task with %j is refused', async (values, message) => {
  const { add } = await signIn()
  expect(await add(values)).toMatchObject({ code: '000003', message })
})

test('each user sees, changes and adds what the rights allow', async () => {
  const asha = await signIn()
  const users = {
    asha: asha.ask,
    ravi: (await signIn('ravi', asha.service)).ask,
    lena: (await signIn('lena', asha.service)).ask,
  }
  const { id: ashas } = await asha.add()
  const { id: lenas } = await asha.add({ assignedTo: 3 })
  const { id: lead } = (await asha.ask('POST leads/', { lastName: 'Lee' })).reply
  const { id: lenasLead } = (await users.lena('POST leads/', { lastName: 'Lee' })).reply
  const [deal] = await asha.first('deal')
  const note = (kind: string, id: unknown) => ({
    sourceEntity: { description: 'Hello' },
    targetEntityType: kind,
    targetEntityId: String(id),
  })
  for (const [user, request, status, body] of [
    ['ravi', `GET tasks/${ashas}`, 200],
    ['ravi', `PUT tasks/${ashas}/complete`, 403],
    ['ravi', `DELETE tasks/${ashas}`, 403],
    ['lena', `GET tasks/${ashas}`, 404],
    ['lena', `PUT tasks/${ashas}/complete`, 404],
    ['lena', `PUT tasks/${lenas}/complete`, 204],
    ['lena', `DELETE tasks/${lenas}`, 403],
    ['lena', `GET tasks/relation?${target('lead', lead)}`, 404],
    ['lena', `GET tasks/relation?${target('lead', lenasLead)}`, 200],
    ['lena', `GET tasks/relation?${target('deal', deal?.id)}`, 403],
    ['lena', `GET notes/relation?${target('deal', deal?.id)}`, 403],
    ['lena', 'POST notes/relation', 404, note('LEAD', lead)],
    ['lena', 'POST notes/relation', 201, note('TASK', lenas)],
    ['ravi', 'POST notes/relation', 201, note('LEAD', lead)],
    ['asha', `GET notes/relation?${target('company', 1)}`, 400],
  ] as const)
    expect.soft((await users[user](request, body)).status, `${user}: ${request}`).toBe(status)
})

test('notes stay as they were typed, the newest first, with the names of their writers', async () => {
  const { ask, add, service } = await signIn()
  const ravi = await signIn('ravi', service)
  const { id } = await add()
  const write = (description: string, { ask }: typeof ravi) =>
    ask('POST notes/relation', {
      sourceEntity: { description },
      targetEntityId: String(id),
      targetEntityType: 'TASK',
    })
  const typed = '  3 < 5,\n<b>really</b> '
  const { reply } = await write(typed, ravi)
  expect(reply).toMatchObject({ description: typed, createdBy: 2, createdAt: expect.any(Number) })
  await write('Later', { ...ravi, ask })
  const { content, metaData } = (await ask(`GET notes/relation?${target('task', id)}&sort=createdAt,desc`))
    .reply
  expect(content.map(({ description }: Json) => description)).toEqual(['Later', typed])
  expect(Object.keys(content[1]).toSorted()).toEqual([
    'createdAt',
    'createdBy',
    'description',
    'id',
    'ownerId',
  ])
  expect(metaData.idNameStore.createdBy).toEqual({ 1: 'Asha Rao', 2: 'Ravi Menon' })
})

test('the meetings of a record come page by page, counted from 1, the latest first', async () => {
  const { ask, first, service } = await signIn()
  const [, busy] = await first('lead')
  const starts: number[] = []
  for (let page = 1, isLast = false; !isLast; page++) {
    const { reply } = await ask(
      `POST meetings/search?size=10&page=${page}&sort=from,desc`,
      aboutLead(busy?.id),
    )
    expect(reply.page).toEqual({ no: page, size: 10 })
    starts.push(...reply.content.map(({ from }: Json) => Date.parse(String(from))))
    isLast = reply.last
  }
  expect(starts.length).toBeGreaterThan(10)
  expect(starts).toEqual(starts.toSorted((one, other) => other - one))
  const lena = await signIn('lena', service)
  expect((await lena.ask('POST meetings/search', aboutLead(busy?.id))).reply.totalElements).toBe(0)
  const unknown = { jsonRule: { condition: 'AND', rules: [{ field: 'colour', value: 'red' }] } }
  expect((await ask('POST meetings/search', unknown)).status).toBe(400)
})

test.each(KINDS)('the first %ss have tasks, notes and meetings of every sort', async (kind) => {
  const { ask, first } = await signIn()
  for (const { id } of await first(kind)) {
    const tasksThatAre = async (filter: string) =>
      (await ask(`GET tasks/relation?${target(kind, id)}&sort=dueDate,asc&filterParam=${filter}`)).reply
        .content as Json[]
    const pending = await tasksThatAre('pending')
    const isDue =
      (from: number, to: number) =>
      ({ dueDate }: Json) => {
        const today = new Date().setHours(0, 0, 0, 0)
        return Number(dueDate) >= today + from * DAY && Number(dueDate) < today + to * DAY
      }
    expect((await tasksThatAre('overdue')).length).toBeGreaterThan(0)
    expect((await tasksThatAre('completed')).length).toBeGreaterThan(0)
    expect(pending.some(isDue(0, 1))).toBe(true)
    expect(pending.some(isDue(1, 2))).toBe(true)

    const notes = (await ask(`GET notes/relation?${target(kind, id)}`)).reply.content as Json[]
    const texts = notes.map(({ description }) => String(description))
    for (const sort of [/.{300}/, /\n.*\n/, /<b>/]) expect(texts.some((text) => sort.test(text))).toBe(true)

    const rule = { field: 'related_to', operator: 'equal', value: { id: String(id), entity: kind } }
    const meetings = (await ask('POST meetings/search?size=100', { jsonRule: rule })).reply.content as Json[]
    expect(meetings.some(({ to }) => Date.parse(String(to)) < Date.now())).toBe(true)
    expect(meetings.some(({ status }) => status === 'CANCELLED')).toBe(true)
    expect(meetings.some(({ allDay }) => allDay)).toBe(true)
  }
})

test('a meeting belongs to who made it, takes place with those who were invited, and names its records as it was told', async () => {
  const { ask, plan, first } = await signIn()
  const [lead] = await first('lead')
  const about = { id: String(lead?.id), entity: 'lead' }
  const relatedTo = [{ ...about, name: 'A lead' }, about]
  const { id } = await plan({ participants: [about, RAVI], location: 'Yard', relatedTo })
  const { reply } = await ask(`GET meetings/${id}`)
  const asha = { id: 1, name: 'Asha Rao' }
  expect(reply).toMatchObject({
    ...{ title: 'Visit', status: 'SCHEDULED', location: 'Yard', timezone: MEETING.timezone },
    ...{ from: '2030-03-04T22:00:00.000Z', to: '2030-03-04T23:00:00.000Z' },
    ...{ owner: asha, createdBy: asha, updatedBy: asha, relatedTo },
  })
  expect(reply.participants).toMatchObject([
    { id: lead?.id, entity: 'lead' },
    { id: 2, name: 'Ravi Menon', email: 'ravi@example.com' },
  ])
  const target = { targetEntityId: lead?.id, targetEntityType: 'LEAD' }
  const rows = (await ask('POST meetings/search?size=1000&page=1', aboutLead(lead?.id))).reply.content
  expect(rows.find((row: Json) => row.id === id).relatedTo).toEqual([
    { ...target, targetEntityName: 'A lead' },
    target,
  ])
})

test.each([
  [{ title: 'ab' }, 'A title has 3 to 255 characters'],
  [{ title: 'a'.repeat(256) }, 'A title has 3 to 255 characters'],
  [{ participants: [] }, 'Nobody is invited'],
  [{ to: '2030-03-04 21:00:00.000Z' }, 'A meeting must not end before it starts'],
  [{ from: '2030-03-04 22:00:00.000' }, '"2030-03-04 22:00:00.000" is no moment in UTC'],
  [{ timezone: { id: 1 } }, 'There is no such time zone'],
  [{ participants: [{ id: '2', entity: 'lead' }] }, 'There is no lead 2'],
  [{ relatedTo: [{ id: '2', entity: 'user' }] }, 'There is no user 2'],
])('a meeting with %o is refused', async (values, message) => {
  const { ask, plan } = await signIn()
  const { id } = await plan()
  for (const request of ['POST meetings/', `PUT meetings/${id}`])
    expect(await ask(request, { ...MEETING, ...values })).toMatchObject({ status: 400, reply: { message } })
})

test('an edit keeps the answers of those who stay, and a cancelled meeting stays as it is', async () => {
  const { ask, plan, service } = await signIn()
  const [ravi, mina] = [await signIn('ravi', service), await signIn('mina', service)]
  const { id } = await plan()
  const answer = { rsvpResponse: 'YES', notifyOrganiser: false, rsvpMessage: 'Gladly', id: 2 }
  const participants = async () => (await ask(`GET meetings/${id}`)).reply.participants
  expect((await ravi.ask(`POST meetings/${id}/rsvp`, answer)).status).toBe(204)
  const lena = { id: '3', entity: 'user' }
  expect((await ask(`PUT meetings/${id}`, { ...MEETING, participants: [lena, RAVI] })).status).toBe(204)
  expect(await participants()).toMatchObject([{ id: 3 }, { id: 2, rsvpResponse: 'YES' }])

  expect((await ravi.ask(`PUT meetings/${id}`, MEETING)).status).toBe(403)
  expect((await ravi.ask(`POST meetings/${id}/cancel`)).status).toBe(403)
  expect((await mina.ask(`GET meetings/${id}`)).status).toBe(404)
  expect((await ask(`POST meetings/${id}/cancel`)).status).toBe(204)
  expect((await ask(`GET meetings/${id}`)).reply.status).toBe('CANCELLED')
  expect((await ask(`PUT meetings/${id}`, MEETING)).status).toBe(400)
  expect((await ravi.ask(`POST meetings/${id}/rsvp`, answer)).status).toBe(400)
  expect((await ravi.ask(`DELETE meetings/${id}`)).status).toBe(403)
  expect((await ask(`DELETE meetings/${id}`)).status).toBe(204)
  expect((await ask(`GET meetings/${id}`)).status).toBe(404)
})

test('whoever answers without being invited takes part, and nobody answers for others', async () => {
  const { ask, plan, service } = await signIn('mina')
  const ravi = await signIn('ravi', service)
  const { id } = await plan({ participants: [{ id: '3', entity: 'user' }] })
  const answer = { rsvpResponse: '', notifyOrganiser: true, rsvpMessage: 'Where?', id: 2 }
  expect((await ravi.ask(`POST meetings/${id}/rsvp`, { ...answer, id: 3 })).status).toBe(403)
  expect((await ravi.ask(`POST meetings/${id}/rsvp`, answer)).status).toBe(204)
  const { participants } = (await ask(`GET meetings/${id}`)).reply
  expect(participants.at(-1)).toMatchObject({ id: 2, name: 'Ravi Menon', rsvpMessage: 'Where?' })
  expect(participants.at(-1).rsvpResponse).toBeUndefined()
})

test('the notes on a meeting come page by page, counted from 1, the newest first', async () => {
  const { ask, plan } = await signIn()
  const { id } = await plan()
  for (const description of ['First', 'Second', 'Third'])
    expect((await ask(`POST meetings/${id}/notes`, { description })).reply).toMatchObject({
      description,
      createdBy: { id: 1, name: 'Asha Rao' },
      createdAt: expect.stringMatching(/T.*Z$/),
    })
  const pageOf = async (page: number) => {
    const { content, last } = (await ask(`GET meetings/${id}/notes?size=2&page=${page}`)).reply
    return [content.map(({ description }: Json) => description).join(), last]
  }
  expect([await pageOf(1), await pageOf(2)]).toEqual([
    ['Third,Second', false],
    ['First', true],
  ])
})

test('people to invite are found by name or address, as far as the user may see them', async () => {
  const asha = await signIn()
  const mina = await signIn('mina', asha.service)
  const { id } = (await asha.ask('POST leads/', { lastName: 'Menon', emails: [{ value: 'x@far.example' }] }))
    .reply
  const found = async (typed: string, { ask }: typeof mina) =>
    (await ask(`GET search/meeting-invitee/lookup?q=key:${typed}`)).reply
  expect(await found('menon', mina)).toEqual([
    { id: 2, entity: 'user', name: 'Ravi Menon', emails: [{ value: 'ravi@example.com', primary: true }] },
  ])
  expect((await found('menon', asha)).map(({ id, entity }: Json) => [entity, id])).toContainEqual([
    'lead',
    id,
  ])
  expect(await found('far.exam', asha)).toMatchObject([{ id, entity: 'lead' }])
  expect(new Set((await found('', asha)).map(({ entity }: Json) => entity)).size).toBe(3)
})

test('meetings are searched by each of their columns', async () => {
  const { ask, plan } = await signIn()
  const { id } = await plan({
    location: 'Boat house',
    allDay: true,
    participants: [{ id: '4', entity: 'user' }],
  })
  const found = async (field: string, operator: string, value: unknown): Promise<boolean> => {
    const rules = [{ field, operator, value }]
    const { reply } = await ask('POST meetings/search?size=1000&page=1', {
      jsonRule: { condition: 'AND', rules },
    })
    return reply.content.some((meeting: Json) => meeting.id === id)
  }
  const cases: [string, string, unknown, unknown][] = [
    ['allDay', 'equal', true, false],
    ['from', 'greater', '2030-03-04T21:00:00.000Z', '2030-03-04T22:30:00.000Z'],
    ['to', 'less', '2030-03-04T23:30:00.000Z', '2030-03-04T22:30:00.000Z'],
    ['location', 'contains', 'boat', 'moon'],
    ['participants', 'equal', { id: 4, entity: 'user', name: 'Mina Okoye' }, { id: 4, entity: 'lead' }],
  ]
  for (const [field, operator, right, wrong] of cases)
    expect([field, await found(field, operator, right), await found(field, operator, wrong)]).toEqual([
      field,
      true,
      false,
    ])
  expect(await found('status', 'equal', 'Cancelled')).toBe(false)
  await ask(`POST meetings/${id}/cancel`)
  expect(await found('status', 'equal', 'Cancelled')).toBe(true)
})

test('everybody finds meetings of every sort, over several pages', async () => {
  const { service } = await signIn()
  for (const name of ['asha', 'ravi', 'lena', 'mina']) {
    const { ask } = await signIn(name, service)
    const { totalElements, content } = (await ask('POST meetings/search?size=1000&sort=from,asc', {})).reply
    expect(totalElements).toBeGreaterThan(10)
    const starts = content.map(({ from }: Json) => Date.parse(String(from)))
    expect(starts).toEqual(starts.toSorted((one: number, other: number) => one - other))
    const isRunning = ({ from, to }: Json) =>
      Date.parse(String(from)) < Date.now() && Date.parse(String(to)) > Date.now()
    expect(content.some(isRunning)).toBe(true)
    expect(new Set(content.map(({ owner }: Json) => (owner as Json).id)).size).toBe(4)
    expect(new Set(content.map(({ timezone }: Json) => (timezone as Json).id)).size).toBeGreaterThan(2)
  }
})
