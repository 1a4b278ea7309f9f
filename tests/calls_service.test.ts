/*
 * Exercises the call log requests of a service end to end: logging, search, edits, notes,
 * recordings and the rights of different users. A test begins with signIn, which starts a service
 * of its own unless it is handed one, and gets back helpers bound to that user's token. The
 * helpers create records, log calls on them and read the results back, so the checks rest on
 * replies and not on the service's inner state. CALL is the valid body that tests vary by
 * spreading changes over it, and isAbout builds the search rule for one record. Steps within a
 * test run in order, since later ones use ids, notes and addresses from earlier ones.
 */
import { expect, test } from 'vitest'
import { getRecords, startService } from './start_service'

// biome-ignore lint/suspicious/noExplicitAny: replies are read as they come
type Json = Record<string, any>

const MINUTE = 60_000

/** Asks as one of the account's users. */
async function signIn(name = 'asha', service = startService()) {
  // The default argument is evaluated at each call, so signIn() alone gives a new service. To let
  // two users meet the same records, pass the first user's service on. The token stays in the
  // closure of ask; requests made through service.ask directly go without it.
  const { accessToken: token } = await service.signIn(`${name}@example.com`)
  const ask = (request: string, body?: object) => service.ask(request, { token, body })

  async function add(kind: string, values: Json = {}): Promise<Json> {
    // One body serves leads, contacts and deals by carrying both lastName and name. A reply
    // without lastName yields the name 'Deal', whatever name was posted, which lets a test see
    // that a call repeats the name it was sent.
    const { id, lastName = 'Deal' } = (
      await ask(`POST ${kind}s/`, { lastName: 'Lee', name: 'Desks', ...values })
    ).reply
    return { id, entity: kind, name: lastName }
  }
  /** Logs a call on a new lead, or with what is given. */
  async function log(values: Json = {}): Promise<Json> {
    const relatedTo = values.relatedTo ?? (await add('lead'))
    // The given values come last and so override both CALL and the new lead.
    const { status, reply } = await ask('POST call-logs', { ...CALL, relatedTo, ...values })
    // Comparing the message along with the status makes a refused call show its reason in the
    // failure.
    expect([status, reply.message]).toEqual([201, undefined])
    return reply
  }
  // A null rule asks for calls without any condition. The default size is meant to hold all
  // results on one page, so tests can compare content as a whole.
  async function found(rule: Json | null, query = 'size=1000&page=1'): Promise<Json> {
    return (await ask(`POST call-logs/search?${query}`, { jsonRule: rule })).reply
  }
  // The same relatedToType goes out for calls on contacts too, and they are still found by id
  // alone.
  const read = async (id: unknown) => (await ask(`GET call-logs/${id}?relatedToType=lead`)).reply
  // The defaults make an upload that is accepted: ten bytes whose values equal their positions, so
  // a part such as bytes 7 to 9 must read '789'.
  const upload = (
    id: unknown,
    fileName = 'talk.mp3',
    content = '0123456789',
    type = 'application/octet-stream',
  ) => {
    const form = new FormData()
    form.set('callRecording[fileName]', fileName)
    form.set('callRecording[data]', new File([content], fileName, { type }))
    return ask(`PATCH call-logs/${id}`, form)
  }
  return { ask, add, log, found, read, upload, service }
}

/**
 * The duration goes out as text and comes back as the number 246. It is not converted, although
 * durationType says minutes: the service counts it in whole seconds.
 */
const CALL = {
  outcome: 'connected',
  callType: 'outgoing',
  startTime: '2021-06-01T05:00:15.000Z',
  phoneNumber: '+919000000001',
  duration: '246',
  durationType: 'minutes',
  isManual: true,
  associatedTo: [],
}

/**
 * The id is turned into text, so records from add (id as created) and from a read call (id as
 * text) both work. Id and entity must match together: a contact's id with the entity 'deal' finds
 * nothing.
 */
const isAbout = ({ id, entity }: Json) => ({
  condition: 'AND',
  rules: [
    {
      id: 'related_to',
      field: 'related_to',
      type: 'related_lookup',
      operator: 'equal',
      value: { id: `${id}`, entity },
    },
  ],
})

test('a call is found from each of its records, and names them as it was told', async () => {
  const { add, log, found, read } = await signIn()
  const [contact, one, other] = [await add('contact'), await add('deal'), await add('deal')]
  // The second deal is sent without a name and with a phoneNumber, to show that a call keeps just
  // what it was told about a record.
  const associatedTo = [one, { id: other.id, entity: 'deal', phoneNumber: '123' }]
  const call = await log({ relatedTo: { ...contact, id: `${contact.id}` }, associatedTo })
  const relatedTo = [contact, ...associatedTo]
  const { phoneNumber } = CALL
  expect(call).toEqual({
    id: expect.any(Number),
    ...{ outcome: 'connected', callType: 'outgoing', startTime: CALL.startTime, isManual: true },
    ...{ phoneNumber, duration: 246, notes: [], notesCount: 0 },
    relatedTo: relatedTo.map((record) => ({ ...record, id: `${record.id}` })),
    owner: { id: 1, name: 'Asha Rao' },
    createdBy: { id: 1, name: 'Asha Rao' },
  })
  expect(await read(call.id)).toEqual(call)
  // Search gives the ids as add returned them, while a single read gives them as text. That is why
  // relatedTo is replaced here before comparing.
  for (const record of [contact, one, other])
    expect((await found(isAbout(record))).content).toEqual([{ ...call, relatedTo }])
  expect((await found(isAbout({ ...contact, entity: 'deal' }))).content).toEqual([])
})

test('calls come page by page, counted from 1, the latest first, and are filtered by outcome and type', async () => {
  const { add, log, found } = await signIn()
  const relatedTo = await add('lead')
  const startingAt = (hour: number, values: Json = {}) =>
    log({ relatedTo, startTime: `2021-06-01T0${hour}:00:00.000Z`, ...values })
  // The calls are logged in the order 2, 3, 1 o'clock, so sorting by start time (3, 2, 1) differs
  // from sorting by creation in either direction.
  const { id: second } = await startingAt(2, { outcome: 'busy' })
  const { id: third } = await startingAt(3, { callType: 'incoming' })
  const { id: first } = await startingAt(1, { outcome: 'busy', callType: 'incoming' })
  const about = isAbout(relatedTo)
  const pageOf = async (no: number) => {
    const { content, page, last, totalElements } = await found(about, `size=2&page=${no}`)
    expect([page, totalElements]).toEqual([{ no, size: 2 }, 3])
    return [content.map(({ id }: Json) => id), last]
  }
  expect([await pageOf(1), await pageOf(2)]).toEqual([
    [[third, second], false],
    [[first], true],
  ])
  // The extra rules are joined to the record's rule by AND. With busy and outgoing, the 1 o'clock
  // call drops out as incoming and the 3 o'clock call as connected, which leaves the 2 o'clock
  // one.
  const filtered = async (...filters: [field: string, value: string][]) => {
    const rules = filters.map(([field, value]) => ({ field, operator: 'equal', type: 'string', value }))
    const { content } = await found({ condition: 'AND', rules: [...about.rules, ...rules] })
    return content.map(({ id }: Json) => id)
  }
  expect(await filtered(['outcome', 'busy'])).toEqual([second, first])
  expect(await filtered(['call_type', 'incoming'])).toEqual([third, first])
  expect(await filtered(['outcome', 'busy'], ['call_type', 'outgoing'])).toEqual([second])
  expect(await filtered(['outcome', 'rejected'])).toEqual([])
})

test.each([
  [{ outcome: 'undefined' }, 'A call has no outcome "undefined"'],
  [{ callType: 'sideways' }, 'A call has no type "sideways"'],
  [{ startTime: 'yesterday' }, '"yesterday" is no moment in UTC'],
  [{ startTime: '2021-06-01T05:00:15.000' }, '"2021-06-01T05:00:15.000" is no moment in UTC'],
  [{ duration: '245.99999999999997' }, '"245.99999999999997" are no whole seconds'],
  [{ relatedTo: { id: '1', entity: 'lead' } }, 'There is no lead 1'],
  [{ associatedTo: [{ id: 1, entity: 'user' }] }, 'There is no user 1'],
  [{ phoneNumber: undefined }, 'The request is incomplete'],
])('a call with %j is refused', async (values, message) => {
  const { ask, add, log, read } = await signIn()
  const call = await log()
  // The lead is real and the changes come last, so the changed field is the sole reason for the
  // refusal. The call logged before serves as the target of the PUT and must come out unchanged.
  const sent = { ...CALL, relatedTo: await add('lead'), ...values }
  for (const request of ['POST call-logs', `PUT call-logs/${call.id}`])
    expect(await ask(request, sent)).toMatchObject({ status: 400, reply: { message } })
  expect(await read(call.id)).toEqual(call)
})

test('an edit replaces all but the notes', async () => {
  const { ask, add, log, read, found } = await signIn()
  const call = await log({ isManual: false })
  await ask(`PATCH call-logs/${call.id}`, { isManual: true, notes: [{ description: 'Friendly' }] })
  const { notes } = await read(call.id)
  const contact = await add('contact')
  const sent = { ...CALL, outcome: 'voicemail', duration: undefined, isManual: null, relatedTo: contact }
  // Neither an empty list nor one with an extra note has an effect: the single note added by PATCH
  // stays, and notesCount remains 1.
  for (const changed of [[], [...notes, { description: 'Another' }]])
    expect((await ask(`PUT call-logs/${call.id}`, { ...sent, notes: changed })).status).toBe(204)
  // The edit leaves out duration, so it must vanish from the call. isManual stays in rest as
  // false, since neither the PATCH with true nor the PUT with null changes it.
  const { duration, ...rest } = call
  expect(await read(call.id)).toEqual({
    ...{ ...rest, outcome: 'voicemail', notes, notesCount: 1 },
    relatedTo: [{ ...contact, id: `${contact.id}` }],
  })
  expect((await found(isAbout(call.relatedTo[0]))).content).toEqual([])
})

test('notes are added and deleted one by one, and change nothing else', async () => {
  const { ask, log, read } = await signIn()
  const call = await log({ isManual: false })
  const write = (description: string) =>
    ask(`PATCH call-logs/${call.id}`, { isManual: true, notes: [{ description }] })
  expect((await write(' ')).status).toBe(400)
  for (const text of ['First', 'Second']) expect((await write(text)).status).toBe(204)
  const { notes, notesCount, ...rest } = await read(call.id)
  // With its notes taken out, the call must equal the one first logged, so the isManual sent along
  // with each note was ignored.
  expect([{ ...rest, notes: [], notesCount: 0 }, notesCount]).toEqual([call, 2])
  const createdBy = { id: 1, name: 'Asha Rao' }
  expect(notes).toMatchObject([
    { description: 'Second', createdBy, createdAt: expect.stringMatching(/T.*Z$/) },
    { description: 'First', createdBy },
  ])
  const request = `DELETE call-logs/${call.id}/notes/${notes[0].id}`
  // The two requests run one after the other: the first deletes the newest note, the second finds
  // it gone.
  expect([(await ask(request)).status, (await ask(request)).status]).toEqual([204, 404])
  expect((await read(call.id)).notes).toEqual([notes[1]])
})

test('a recording is there after its upload, stays while edits name one, and goes with the first that names none', async () => {
  const { ask, log, read, upload } = await signIn()
  const callRecording = { fileName: 'talk.mp3' }
  const call = await log({ callRecording })
  // Naming a file while logging does not create a recording; it appears once the upload has come.
  expect(call.callRecording).toBeUndefined()
  expect((await ask(`PATCH call-logs/${call.id}`, new FormData())).reply.message).toMatch(
    'recording is missing',
  )
  expect((await upload(call.id, 'talk.mp3', '0123456789', 'audio/mpeg')).status).toBe(400)

  expect((await upload(call.id)).status).toBe(204)
  const { callRecording: first } = await read(call.id)
  expect(first).toMatchObject({ fileName: 'talk.mp3', fileSize: 10 })
  const request = `GET call-logs/${call.id}/call-recordings/${first.id}`
  expect((await ask(request)).reply).toEqual({
    file_name: 'talk.mp3',
    url: expect.stringContaining('https://crm.test/'),
  })

  const edit = (values: Json) =>
    ask(`PUT call-logs/${call.id}`, { ...CALL, relatedTo: call.relatedTo[0], ...values })
  await edit({ callRecording: { fileName: 'other.amr' } })
  // The name in an edit is not matched against the stored file: 'other.amr' still keeps talk.mp3
  // under its old id. A new upload replaces it and gives a new id, after which the old id answers
  // 404.
  expect((await read(call.id)).callRecording).toMatchObject({ id: first.id, fileName: 'talk.mp3' })
  await upload(call.id, 'other.amr')
  const { callRecording: second } = await read(call.id)
  expect(second.fileName).toBe('other.amr')
  expect(second.id).not.toBe(first.id)
  expect((await ask(request)).status).toBe(404)
  await edit({})
  expect((await read(call.id)).callRecording).toBeUndefined()
})

test('a recording is served without a token, whole or in parts, until its address runs out', async () => {
  let time = Date.now()
  // The service reads its clock through this closure, so raising time later moves the service
  // forward without waiting.
  const { log, read, upload, service } = await signIn('asha', startService({ now: () => time }))
  const { id } = await log()
  await upload(id, 'Gespräch 1.m4a')
  const { url } = (await read(id)).callRecording
  // An empty range stands for the whole file and gives 200. Range ends are inclusive: 8-99 is cut
  // to 8-9, -3 means the last three bytes, and 10- starts past the last byte, 9, hence 416.
  const part = async (range = '') => {
    const { status, headers, reply } = await service.ask(`GET ${url}`, { headers: { range } })
    return [status, reply, headers.get('content-range'), headers.get('content-length')]
  }
  const { headers } = await service.ask(`GET ${url}`)
  expect(Object.fromEntries(headers)).toMatchObject({
    'accept-ranges': 'bytes',
    'access-control-allow-origin': '*',
    'content-disposition': "inline; filename*=UTF-8''Gespr%C3%A4ch%201.m4a",
    'content-length': '10',
    'content-type': 'audio/mp4',
  })
  expect(await part()).toEqual([200, '0123456789', null, '10'])
  expect(await part('bytes=0-1')).toEqual([206, '01', 'bytes 0-1/10', '2'])
  expect(await part('bytes=7-')).toEqual([206, '789', 'bytes 7-9/10', '3'])
  expect(await part('bytes=8-99')).toEqual([206, '89', 'bytes 8-9/10', '2'])
  expect(await part('bytes=-3')).toEqual([206, '789', 'bytes 7-9/10', '3'])
  expect(await part('bytes=10-')).toEqual([416, '', 'bytes */10', null])

  time += 5 * MINUTE
  expect((await part())[0]).toBe(200)
  const { url: later } = (await read(id)).callRecording
  // The first address is now 11 minutes old and refused, though it worked at 5. The later one,
  // issued at minute 5, is 6 minutes old and still works, so each read must hand out a newly dated
  // address.
  time += 6 * MINUTE
  expect((await part())[0]).toBe(404)
  expect((await service.ask(`GET ${later}`)).status).toBe(200)
})

test('only sound is served as more than bytes', async () => {
  const { log, read, upload, service } = await signIn()
  const { id } = await log()
  // The type follows the file name, not the upload: .m4a gave audio/mp4 above, while .html falls
  // back to plain bytes that a browser will not show as a page.
  await upload(id, 'page.html', '<script>alert(1)</script>')
  const { headers } = await service.ask(`GET ${(await read(id)).callRecording.url}`)
  expect(headers.get('content-type')).toBe('application/octet-stream')
})

test('whoever may read one of its records sees a call, and the rest takes rights', async () => {
  const asha = await signIn()
  // All four users share one service, so they differ only in what they may see and do.
  const ravi = await signIn('ravi', asha.service)
  const lena = await signIn('lena', asha.service)
  const mina = await signIn('mina', asha.service)
  const users = { asha, ravi, lena, mina }
  const [lead, deal] = [await asha.add('lead'), await asha.add('deal')]
  const lenas = await lena.add('contact')
  const onLead = await asha.log({ relatedTo: lead })
  const onBoth = await asha.log({ relatedTo: lenas, associatedTo: [deal] })
  const ravis = await ravi.log({ relatedTo: lead })
  await asha.ask(`PATCH call-logs/${onBoth.id}`, { notes: [{ description: 'Hm' }] })
  const [note] = (await asha.read(onBoth.id)).notes
  const sent = (relatedTo: Json, ...associatedTo: Json[]) => ({ ...CALL, relatedTo, associatedTo })
  // The rows depend on their order: ravi edits his call before asha deletes it, and her later
  // requests for it expect 404. A call on a record the user can't see gives 400, like a record
  // that doesn't exist; 403 is for a visible record without the right. The soft check lets the
  // remaining rows run after a failure.
  for (const [user, request, status, body] of [
    ['ravi', `GET call-logs/${onLead.id}`, 200],
    ['ravi', `PUT call-logs/${onLead.id}`, 403, sent(lead)],
    ['ravi', `DELETE call-logs/${onLead.id}`, 403],
    ['ravi', `PUT call-logs/${ravis.id}`, 204, sent(lead)],
    ['ravi', `DELETE call-logs/${onBoth.id}/notes/${note.id}`, 403],
    ['lena', `GET call-logs/${onLead.id}`, 404],
    ['lena', `GET call-logs/${onBoth.id}`, 200],
    ['lena', 'POST call-logs', 403, sent(lenas)],
    ['lena', 'POST call-logs', 400, sent(lead)],
    ['lena', `PATCH call-logs/${onBoth.id}`, 204, { notes: [{ description: 'Seen' }] }],
    ['mina', `GET call-logs/${onLead.id}`, 404],
    ['mina', `GET call-logs/${onBoth.id}`, 200],
    ['mina', 'POST call-logs', 403, sent(deal)],
    ['asha', `DELETE call-logs/${ravis.id}`, 204],
    ['asha', `GET call-logs/${ravis.id}`, 404],
    ['asha', `PUT call-logs/${ravis.id}`, 404, sent(lead)],
    ['asha', `DELETE call-logs/${ravis.id}`, 404],
  ] as const)
    expect.soft((await users[user].ask(request, body)).status, `${user}: ${request}`).toBe(status)
  expect((await mina.found(isAbout(lead))).content).toEqual([])
  expect((await ravi.upload(onLead.id)).status).toBe(403)
})

test('every lead, contact and deal with a number has a call with each outcome', async () => {
  const { ask, found } = await signIn()
  const { content } = await found(null, 'size=10000&page=1')
  const outcomes = new Map<string, Set<string>>()
  // A call counts for each record it names. The kind is part of the key because a lead and a deal
  // may share an id, and the set counts a repeated outcome once.
  for (const { relatedTo, outcome } of content as Json[])
    for (const { id, entity } of relatedTo)
      outcomes.set(`${entity} ${id}`, (outcomes.get(`${entity} ${id}`) ?? new Set()).add(outcome))
  const [leads, contacts, deals] = [
    await getRecords(ask, 'lead'),
    await getRecords(ask, 'contact'),
    await getRecords(ask, 'deal'),
  ]
  // A record without phoneNumbers gives undefined > 0, which is false.
  const isCallable = ({ phoneNumbers }: Json) => phoneNumbers?.length > 0
  const callable = contacts.filter(isCallable).map(({ id }) => id)
  const expected = [
    ...leads.filter(isCallable).map(({ id }) => `lead ${id}`),
    ...callable.map((id) => `contact ${id}`),
    ...deals
      .filter(({ associatedContacts = [] }) =>
        associatedContacts.some(({ id }: Json) => callable.includes(id)),
      )
      .map(({ id }) => `deal ${id}`),
  ]
  // Guards against two empty lists passing as equal in the next check, which also fails if a
  // record without a number has a call.
  expect(expected.length).toBeGreaterThan(100)
  expect([...outcomes.keys()].toSorted()).toEqual(expected.toSorted())
  for (const some of outcomes.values()) expect(some.size).toBeGreaterThanOrEqual(5)
})

test('the lists open with records that have calls of every sort, whose recordings sound', async () => {
  const { ask, found, service } = await signIn()
  const firstCalls = async (kind: string) => {
    const record = (await getRecords(ask, kind, 10)).find(({ phoneNumbers }: Json) => phoneNumbers?.length)
    const [{ dialCode, value }] = record.phoneNumbers
    return { number: dialCode + value, ...(await found(isAbout({ id: record.id, entity: kind }))) } as Json
  }
  const [ofLead, ofContact] = [await firstCalls('lead'), await firstCalls('contact')]
  expect(ofLead.totalElements).toBeGreaterThan(20)
  expect(ofContact.content[0].relatedTo.map(({ entity }: Json) => entity)).toEqual([
    'contact',
    'deal',
    'deal',
  ])
  for (const { content, number } of [ofLead, ofContact]) {
    expect(content).toContainEqual(expect.objectContaining({ outcome: 'voicemail', phoneNumber: number }))
    // Exactly one call has a number other than the record's first.
    expect(content.filter(({ phoneNumber }: Json) => phoneNumber !== number)).toHaveLength(1)
    const recorded: Json[] = content.filter(({ callRecording }: Json) => callRecording)
    expect(recorded.filter(({ isManual }) => !isManual)).toHaveLength(1)
    for (const { callRecording, duration } of recorded) {
      const response = await service.fetch(callRecording.url)
      // The context serves just to decode, so one channel and one frame are enough. The promise is
      // not awaited here because an .amr file is expected to fail decoding, while others must last
      // exactly as many seconds as the call's duration.
      const sound = new OfflineAudioContext(1, 1, 8000).decodeAudioData(await response.arrayBuffer())
      if (callRecording.fileName.endsWith('.amr')) await expect(sound).rejects.toThrow()
      else expect((await sound).duration).toBe(duration)
    }
  }
})
