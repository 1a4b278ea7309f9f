/*
 * Checks that a save which fails, or whose outcome is unknown, loses nothing that was typed and
 * leaves one record, not two. addLead puts scripted answers between the form and a service; an
 * answer can refuse, fail before the service sees the request, or let it save and then lose the
 * reply. After an unknown outcome the next press searches for the record, edits it if found and
 * otherwise sends it again. The object named search is shared by the tests and holds an answer for
 * a single search, so it is set before the step that searches. Some tests use requestsOf and its
 * recovery without the page.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { RecordChangesBloc } from '../src/common/blocs/record_changes_bloc'
import { UserBloc } from '../src/common/blocs/user_bloc'
import { EntityFormBloc } from '../src/common/form/entity_form_bloc'
import { Field } from '../src/common/form/field'
import { getFieldError } from '../src/common/form/fields/field_inputs'
import { FormerRecords, requestsOf } from '../src/common/form/record_requests'
import { SaveEntityBloc } from '../src/common/form/save_entity_bloc'
import { navigator as routes } from '../src/core/navigation/navigator'
import { NoConnectionException } from '../src/data/network/exceptions'
import type { FieldType, InfoItemResponse } from '../src/data/records/layout'
import type { Entity, RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { defaultSortParam } from '../src/data/records/search'
import { openApp, type Replies, refusal } from './open_app'
import { pressBack } from './press_back'

const save = page.getByRole('button', { name: 'Save' })
const title = page.getByRole('heading', { name: 'Add Lead' })
const lastName = page.getByLabelText('Last Name*')
const toast = page.getByRole('status')

type Answer = (sent: Request, service: ReturnType<typeof createService>) => Response | Promise<Response>

/** Answers the next search for new records; the list behind the form has searches of its own. */
const search: { answer?: Answer } = {}

/** Opens the form of a new lead. The first ones that are saved get these answers, later ones the service's own. */
async function addLead(...answers: Answer[]) {
  const service = createService()
  const sent = await openApp('home', {
    service,
    replies: {
      'POST leads/': (message) => answers.shift()?.(message, service),
      'POST search/lead'(message) {
        // Undefined leaves the request to the service. Searches without createdAt belong to the
        // list and must not use up the answer.
        if (!message.url.includes('createdAt')) return
        const { answer } = search
        // Cleared before the call, because an answer that throws, such as lost, would otherwise
        // stay for the next search. An answer may also put itself back later.
        search.answer = undefined
        return answer?.(message, service)
      },
    },
  })
  routes.open('home/entity_form', { kind: 'lead' })
  await expect.element(title).toBeVisible()
  await expect.element(lastName).toBeVisible()
  return sent
}

/** The last two leads that were added. */
async function newest() {
  const leads = repositoryOf('lead')
  const rows = await leads.getNewest()
  return Promise.all(rows.slice(0, 2).map(({ id }) => leads.getDetails(id)))
}

const lost: Answer = () => {
  throw new TypeError('Failed to fetch')
}

/**
 * The record is saved, but the form cannot know it. The clone leaves the body of the original
 * request unread.
 */
const lostOnTheWayBack: Answer = async (sent, service) => {
  await service.fetch(sent.clone())
  throw new TypeError('Failed to fetch')
}

/**
 * Saved as well, but with a reply: a 504 comes from something in between and does not tell what
 * the service has done.
 */
const gaveUp: Answer = async (sent, service) => {
  await service.fetch(sent.clone())
  return new Response('<h1>Gateway timeout</h1>', { status: 504 })
}

// Refusals and faults of the service, 503 among them, count as not saved. A failed fetch, a 504
// and a web page with status 200 leave the outcome open and show 'There was no answer'. In two of
// these rows the first try has in fact made the record, so the next press must find it instead of
// sending it again.
test.each<[string, Answer, string]>([
  ['a refusal', () => refusal(400, undefined, 'Pick another name'), 'Pick another name'],
  ['missing rights', () => refusal(403), 'Something went wrong!'],
  ['a missing record', () => refusal(404), 'Something went wrong!'],
  ['a fault of the service', () => refusal(500), 'Something went wrong!'],
  ['a busy service', () => refusal(503), 'Something went wrong!'],
  ['a lost connection', lost, 'There was no answer'],
  ['a lost answer', lostOnTheWayBack, 'There was no answer'],
  ['a gateway that gave up', gaveUp, 'There was no answer'],
  ['the page of a hotel', () => new Response('\n<!doctype html>Welcome!'), 'There was no answer'],
])('after %s all that was typed is there, and the next try makes one record', async (_, answer, message) => {
  await addLead(answer)
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByText(message)).toBeVisible()
  await expect.element(lastName).toHaveValue('Okafor')
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  const [first, second] = await newest()
  expect(first).toMatchObject({ lastName: 'Okafor' })
  expect(second).not.toMatchObject({ lastName: 'Okafor' })
})

test('a save that gets no answer for 30 seconds is given up, and can be tried again', async () => {
  // Only the timers are faked, and they also go on by themselves, so that the waiting of expect
  // can end. Date stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  // Settles only when the app aborts the request, so the message below cannot come from a reply.
  const wait = vi.fn<Answer>(
    ({ signal }) =>
      new Promise((_, reject) => {
        signal.onabort = () => reject(signal.reason)
      }),
  )
  await addLead(wait)
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByText('Saving')).toBeVisible()
  await expect.poll(() => wait).toHaveBeenCalled()
  vi.advanceTimersByTime(30_000)
  await expect.element(page.getByText('There was no answer')).toBeVisible()
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  expect((await newest())[0]).toMatchObject({ lastName: 'Okafor' })
})

test('a record that may have been saved is looked for, however long that takes, and not sent again', async () => {
  const sent = await addLead(lostOnTheWayBack)
  const message = page.getByRole('alert')
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(message).toHaveTextContent('There was no answer')
  search.answer = lost
  await save.click()
  // The same message is on the screen since the first press, so it proves nothing by itself. The
  // emptied slot shows that the second press has really searched.
  await expect.poll(() => search.answer).toBeUndefined()
  await expect.element(message).toHaveTextContent('There was no answer')
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  expect(sent.filter(({ request }) => request === 'POST leads/')).toHaveLength(1)
})

test('a saved record that the search finds late is not sent again', async () => {
  const sent = await addLead(lostOnTheWayBack)
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('There was no answer')
  const savedAt = Date.now()
  const isLate = () => Date.now() - savedAt < 2_500
  // Finds nothing for 2.5 seconds and puts itself back by a timer, which runs after the slot was
  // cleared. A search after 1,000 ms arms the next one; a search after 2,600 ms is empty too but
  // arms none, and the one after that reaches the service.
  search.answer = () => {
    if (isLate()) setTimeout(() => Object.assign(search, { answer }))
    return Response.json({ content: [] })
  }
  const { answer } = search
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  expect(isLate()).toBe(false)
  expect(sent.filter(({ request }) => request === 'POST leads/')).toHaveLength(1)
})

test('what was changed after a lost answer goes into the record that was saved', async () => {
  await addLead(lostOnTheWayBack)
  await page.getByLabelText('First Name').fill('Ngozi')
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('There was no answer')
  // The saved record has 'Ngozi'. It must be found by what was sent first, not by what is typed
  // now, and the emptied name has to be removed from it.
  await page.getByLabelText('First Name').fill('')
  await lastName.fill('Okafor-Lind')
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  const [first, second] = await newest()
  expect(first).toMatchObject({ lastName: 'Okafor-Lind' })
  expect(first).not.toHaveProperty('firstName')
  expect(second).not.toMatchObject({ firstName: 'Ngozi' })
})

test('a lost record is not mistaken for an older one that is like it', async () => {
  await addLead((sent, service) => service.fetch(sent), lost)
  await page.getByLabelText('First Name').fill('Ngozi')
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  routes.open('home/entity_form', { kind: 'lead' })
  // The older lead has this last name too and so holds what is typed here. Taking it for the lost
  // one would turn Ngozi Okafor into Okafor-Lind.
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('There was no answer')
  await lastName.fill('Okafor-Lind')
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  const [first, second] = await newest()
  expect(first).toMatchObject({ lastName: 'Okafor-Lind' })
  expect(second).toMatchObject({ firstName: 'Ngozi', lastName: 'Okafor' })
})

// An edit is lost in two ways: it took effect and the reply was lost, or it never got there. The
// bloc sees the same exception both times.
test.each([
  ['came back', async (request: () => Promise<unknown>) => void (await request())],
  ['arrived', async () => {}],
])('a value that was taken back is gone from the record, though no edit %s', async (_, meet) => {
  await openApp('home')
  const repository = repositoryOf('lead')
  const { save, recovery } = requestsOf('lead', undefined, new UserBloc())
  let isLost = true
  const saving = new SaveEntityBloc(
    {
      // Saves and then fails every time, so success can only come by way of an edit.
      async save(lead) {
        await save(lead)
        throw new NoConnectionException()
      },
      recovery: recovery && {
        ...recovery,
        async edit(id, lead) {
          if (!isLost) return repository.edit(id, lead)
          await meet(() => repository.edit(id, lead))
          throw new NoConnectionException()
        },
      },
    },
    { kind: 'lead' },
    new RecordChangesBloc(),
  )
  saving.start()
  const lead = { ownerId: 1, lastName: 'Okafor', city: 'Lagos' }
  // The first call stores city, the second tries to add zipcode, and the third to take both back.
  // Where no edit arrived, the record has city until the fourth call; where they did, zipcode was
  // stored by an edit that seemed to fail. In both cases neither may be left at the end.
  await saving.saveForm(async () => lead)
  await saving.saveForm(async () => ({ ...lead, zipcode: '100001' }))
  await saving.saveForm(async () => ({ ownerId: 1, lastName: 'Okafor' }))
  isLost = false
  await saving.saveForm(async () => ({ ownerId: 1, lastName: 'Okafor' }))
  expect(saving.state.kind).toBe('Success')
  const [first, second] = await newest()
  expect(first).toMatchObject({ lastName: 'Okafor' })
  expect(first).not.toHaveProperty('city')
  expect(first).not.toHaveProperty('zipcode')
  expect(second).not.toMatchObject({ lastName: 'Okafor' })
})

test('a new record is saved though the earlier ones could not be asked for', async () => {
  const replies = {
    'POST search/lead': ({ url }: Request) => (url.includes('createdAt') ? refusal(500) : undefined),
  }
  await openApp('home', { replies })
  const closed = routes.open('home/entity_form', { kind: 'lead' })
  await lastName.fill('Okafor')
  await save.click()
  await expect(closed).resolves.toBe(true)
})

test('a new record waits three seconds for the earlier ones, and is none of them however late they come', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const isSent = Promise.withResolvers<void>()
  const isAnswered = vi.fn()
  // Set before the form opens, because it has to catch the search that the form makes for the
  // records that are there already.
  search.answer = async (message, service) => {
    await isSent.promise
    const answer = await service.fetch(message)
    setTimeout(isAnswered)
    return answer
  }
  const sent = await addLead(lostOnTheWayBack)
  const getSaves = () => sent.filter(({ request }) => request === 'POST leads/')
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByText('Saving')).toBeVisible()
  expect(getSaves()).toEqual([])
  vi.advanceTimersByTime(3_000)
  await expect.element(page.getByRole('alert')).toHaveTextContent('There was no answer')
  // Only now does the service answer the first search, and by now it holds the new lead. Taking
  // that lead for an earlier one would make the next press send it again.
  isSent.resolve()
  await expect.poll(() => isAnswered).toHaveBeenCalled()
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  expect(getSaves()).toHaveLength(1)
})

test('while the earlier records are unknown, the time of its making tells whether a record can be the new one', async () => {
  // The earlier records never come, so only the time is left to judge by. 2020 is long before this
  // form; a record made now, or one without a time, may be the new one and must not be ruled out.
  const former = new FormerRecords(() => new Promise(() => {}))
  expect(former.isOlder('2020-03-04T10:00:00.000+0000')).toBe(true)
  expect(former.isOlder(new Date().toISOString())).toBe(false)
  expect(former.isOlder(undefined)).toBe(false)
})

test('who may not look for the lost record can send it again', async () => {
  await addLead(lost)
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('There was no answer')
  search.answer = () => refusal(403)
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  expect((await newest())[0]).toMatchObject({ lastName: 'Okafor' })
})

test('a form whose token could not be renewed is known not to be saved', async () => {
  const sent = await addLead()
  await lastName.fill('Okafor')
  // 7,200,000 ms are two hours, enough for the token to count as expired. The fetch in place is
  // kept, to be put back later.
  const [expired, { fetch }] = [Date.now() + 7_200_000, window]
  vi.spyOn(Date, 'now').mockReturnValue(expired)
  // The renewal comes before the save and fails, so the save itself never leaves. That is a sure
  // 'not saved', shown as 'No internet!' and not as an open outcome.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  await save.click()
  await expect.element(toast).toHaveTextContent('No internet!')
  await expect.element(page.getByText('There was no answer')).not.toBeInTheDocument()
  vi.stubGlobal('fetch', fetch)
  await save.click()
  await expect.element(title).not.toBeInTheDocument()
  expect(sent.filter(({ request }) => request === 'POST leads/')).toHaveLength(1)
})

test('the list shows what may have been saved, once the form is left', async () => {
  await addLead(lostOnTheWayBack)
  await lastName.fill('Okafor')
  await save.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('There was no answer')
  // No save was confirmed, and yet the list has to be refreshed when the form closes, since the
  // record may be there.
  history.back()
  await expect.element(page.getByRole('article', { name: 'Okafor' })).toBeVisible()
})

test('an answered switch and a number that is not changed by saving it are all that is asked for', () => {
  const errorOf = (type: FieldType, value?: unknown) => {
    const item = { type, internalName: 'cfField', required: true, active: true } as InfoItemResponse
    const field = new Field(item, 'lead', {})
    field.value = value
    return getFieldError(field)
  }
  expect(errorOf('TOGGLE')).toBeUndefined()
  expect(errorOf('CHECKBOX', false)).toBeUndefined()
  expect(errorOf('NUMBER')).toBeDefined()
  // 9007199254740991 is 2^53 - 1, the largest integer that JavaScript counts as exact. The longer
  // one would read back as 12345678901234567000, so it is an error.
  expect(errorOf('NUMBER', '9007199254740991')).toBeUndefined()
  expect(errorOf('NUMBER', '12345678901234567890')).toBeDefined()
})

test('ten taps at once save one record, with the last character', async () => {
  const answer = Promise.withResolvers<void>()
  const sent = await addLead(async (message, service) => {
    await answer.promise
    return service.fetch(message)
  })
  await userEvent.type(lastName.element(), 'Okafor')
  // Clicks without a pause, right after the last key, so that a second save or one with an
  // unfinished name would show in the bodies below.
  for (let i = 0; i < 10; i++) (save.element() as HTMLElement).click()
  await expect.element(page.getByText('Saving')).toBeVisible()
  await pressBack()
  await expect.element(page.getByText('Saving')).toBeVisible()
  answer.resolve()
  await expect.element(title).not.toBeInTheDocument()
  const saved = sent.filter(({ request }) => request === 'POST leads/')
  expect(saved.map(({ body }) => body)).toEqual([{ ownerId: 1, lastName: 'Okafor' }])
})

test('a phone that is offline sends nothing, and says so', async () => {
  const sent = await addLead()
  await lastName.fill('Okafor')
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  // Emptied in place, since openApp goes on adding to this same array.
  sent.length = 0
  await save.click()
  await expect.element(toast).toHaveTextContent('No internet!')
  expect(sent.map(({ request }) => request)).not.toContain('POST leads/')
  await expect.element(lastName).toHaveValue('Okafor')
})

const CREATED = { status: 201 }

/**
 * The status and the start of the JSON arrive, then the stream fails, so reading the body throws
 * although the status says that the record was made.
 */
function cutOff(): Response {
  const body = new ReadableStream({
    start(stream) {
      stream.enqueue(new TextEncoder().encode('{"id": 7, "fir'))
      stream.error(new TypeError('network error'))
    },
  })
  return new Response(body, CREATED)
}

test.each([
  ['no body', () => new Response(null, { status: 204 })],
  ['an empty body', () => new Response('', CREATED)],
  ['a broken body', () => new Response('<html>', CREATED)],
  ['a body that breaks off', cutOff],
])('%s is as good as any other answer that says "saved"', async (_, answer) => {
  // Each answer is a function, because the body of a Response can be read only once and each kind
  // needs a new one. The service never sees these saves; the status alone has to close the form as
  // saved.
  const replies = { 'POST leads/': answer, 'POST contacts/': answer }
  await openApp('home', { replies })
  for (const kind of ['lead', 'contact'] as const) {
    const closed = routes.open('home/entity_form', { kind })
    await lastName.fill('Okafor')
    await save.click()
    await expect(closed).resolves.toBe(true)
    await expect.element(save).not.toBeInTheDocument()
  }
})

test.each<RecordKind>(['lead', 'contact', 'deal', 'company', 'task'])(
  'a new %s is found again by what was sent, whatever its fields hold',
  async (kind) => {
    await openApp('home')
    const repository = repositoryOf(kind)
    const form = new EntityFormBloc(kind)
    await form.getForm()
    const { content } = await repository.search({ size: 30, sortParam: defaultSortParam })
    const others = content.map(({ id }) => new EntityFormBloc(kind, { id }))
    await Promise.all(others.map((other) => other.getForm()))
    const items = (await repository.getCreateLayout()).flatMap(({ layoutItems }) => layoutItems)
    // The types that have no value yet. One is struck out when a field of it is filled without an
    // error, and the test fails if any is left.
    const missing = new Set(items.map(({ item }) => item?.type))
    for (const { internalName, type, pickLists } of items.flatMap(({ item }) => item ?? []))
      for (const other of others) {
        const field = form.getField(internalName) as Field
        // A pick list takes its first option, other fields the value of an existing record. The
        // loop goes on to the next record while the value is missing or wrong.
        field.value = (type === 'PICK_LIST' && pickLists[0]) || other.getField(internalName)?.value
        if (field.value === undefined || getFieldError(field)) continue
        missing.delete(type)
        break
      }
    expect([...missing]).toEqual([])

    const sent = form.entityDelta
    const { recovery } = requestsOf(kind, undefined, new UserBloc())
    await expect(recovery?.find(sent)).resolves.toBeUndefined()
    await repository.save(sent)
    const [newest] = await repository.getNewest()
    await expect(recovery?.find(sent)).resolves.toBe(newest?.id)
  },
)

// The values in kept are laid over the stored task. One moment counts as equal in three notations:
// Date.UTC counts months from 0, so 5 is June and the result is again 18:30. A missing creator is
// no objection, another one is.
test.each<[string, Entity, boolean]>([
  ['a moment in another way', { dueDate: '2030-06-01T18:30:00.000+0000' }, true],
  ['a moment in milliseconds', { dueDate: Date.UTC(2030, 5, 1, 18, 30) }, true],
  ['ids as texts', { assignedTo: '2', createdBy: '1' }, true],
  ['no creator', { createdBy: null }, true],
  ['another creator', { createdBy: 2 }, false],
  ['another moment', { dueDate: '2030-06-01T18:31:00.000Z' }, false],
])('a new task that comes back with %s', async (_, kept, isFound) => {
  const replies: Replies = {}
  await openApp('home', { replies })
  const tasks = repositoryOf('task')
  const { recovery } = requestsOf('task', undefined, new UserBloc())
  // Comes before the save, so that the new task cannot be among the records known beforehand.
  await recovery?.prepare()
  const sent = { name: 'Call Ann', dueDate: '2030-06-01T18:30:00.000Z', reminder: 'ONE_HOUR', assignedTo: 2 }
  await tasks.save(sent)
  const [id] = (await tasks.getNewest()).map(({ id }) => id)
  const task = await tasks.getDetails(id as number)
  // The search gives only the id, as a text, and the name, so the rest has to be compared from the
  // details.
  replies['POST tasks/search'] = () => Response.json({ content: [{ id: String(id), name: 'Call Ann' }] })
  replies[`GET tasks/${id}`] = () => Response.json({ ...task, ...kept })
  await expect(recovery?.find(sent)).resolves.toBe(isFound ? id : undefined)
})

test('a lost record is found among newcomers that are gone or that the user may not see', async () => {
  const replies: Replies = {}
  await openApp('home', { replies })
  const leads = repositoryOf('lead')
  const { recovery } = requestsOf('lead', undefined, new UserBloc())
  await recovery?.prepare()
  const sent = { lastName: 'Okafor' }
  for (let i = 0; i < 3; i++) await leads.save(sent)
  const [gone, hidden, own] = (await leads.getNewest()).map(({ id }) => id)
  replies[`GET leads/${gone}`] = () => refusal(404)
  replies[`GET leads/${hidden}`] = () => refusal(403)
  await expect(recovery?.find(sent)).resolves.toBe(own)
  // A 500 says nothing about the record, which may be the very one that was sent, so find must
  // fail instead of passing over it as it does after 403 and 404.
  replies[`GET leads/${hidden}`] = () => refusal(500)
  await expect(recovery?.find(sent)).rejects.toThrow()
})
