/*
 * Checks the rules by which the service moves records through their pipelines, by sending requests
 * to it without a browser. signIn gives a function that asks in the name of one user, and start
 * uses it to create a record and to move it by stage names instead of ids. The tests compare the
 * history of the stages with what the record itself says about stage, forecasting type and closure
 * date, because a move, an edit and a conversion all have to keep the two in step.
 */
import { expect, test } from 'vitest'
import { getRecords, startService } from './start_service'

type Json = Record<string, unknown>
/**
 * The request is the method and the path in one string, such as "GET leads/7". A refusal comes
 * back as a status too and doesn't throw.
 */
type Ask = (request: string, body?: object) => Promise<{ status: number; reply: Reply }>
// biome-ignore lint/suspicious/noExplicitAny: replies are looked into, not typed
type Reply = any

/**
 * The default is evaluated at each call, so every test gets a fresh service. Pass an existing one
 * to sign in a second user to the same records.
 */
async function signIn(name = 'asha', service = startService()) {
  const { accessToken: token } = await service.signIn(`${name}@example.com`)
  const ask: Ask = (request, body) => service.ask(request, { token, body })
  return { ask, service }
}

/** A new record at the first stage of a pipeline, and how it is moved by the name of a stage. */
async function start(ask: Ask, plural: string, pipelineName: string) {
  const entityType = plural === 'leads' ? 'LEAD' : 'DEAL'
  const lookup = `GET search/pipeline/lookup?entityType=${entityType}&q=name:${pipelineName}`
  // Takes the first pipeline found by the name, so the name has to be distinctive enough.
  const [pipeline] = (await ask(lookup)).reply.content
  // One body serves both kinds: a lead goes by its last name, a deal by its name.
  const { id } = (await ask(`POST ${plural}/`, { name: 'Desks', lastName: 'Lee', pipeline })).reply
  const path = `${plural}/${id}`
  const { stages } = (await ask(`GET ${path}/pipeline`)).reply
  // The ids are looked up in the stages read at the start. An unknown name fails here with a
  // TypeError, before a request is sent.
  const stageId = (name: string) => stages.find((stage: Json) => stage.name === name).id
  return {
    path,
    stageId,
    // The default also applies when undefined is passed, so a move without a reason sends an empty
    // body.
    activate: (name: string, closing = {}) =>
      ask(`POST ${path}/pipeline-stages/${stageId(name)}/activate`, closing),
    read: async () => (await ask(`GET ${path}`)).reply,
  }
}

/**
 * Short words for the expected texts. A status that isn't listed here would show up as "undefined"
 * in them.
 */
const WORDS: Record<string, string> = { COMPLETED: 'done', IN_PROGRESS: 'now', SKIPPED: 'skipped' }

/** The stages of a pipeline that aren't unexplored. */
const progress = ({ stages }: Reply): string =>
  stages
    .filter(({ status }: Json) => status !== 'UNEXPLORED')
    .map(({ name, status }: { name: string; status: string }) => `${name} ${WORDS[status]}`)
    .join(', ')

test('a lead skips stages, goes back, is closed and opened again', async () => {
  const { ask } = await signIn()
  const { path, activate, read } = await start(ask, 'leads', 'New customers')
  // The rows build on each other. Going back to "Contacted" makes "Visit planned" unexplored
  // again, closing doesn't mark open stages as skipped, and "Lost" leaves no trace when "Won"
  // follows it. Opening the lead at "Ready for a quote" then skips "Visit planned".
  for (const [stage, reason, forecastingType, expected] of [
    ['Visit planned', undefined, 'OPEN', 'New done, Contacted skipped, Visit planned now'],
    ['Contacted', undefined, 'OPEN', 'New done, Contacted now'],
    ['Lost', 'Too expensive', 'CLOSED_LOST', 'New done, Contacted done, Lost done'],
    ['Won', undefined, 'CLOSED_WON', 'New done, Contacted done, Won done'],
    [
      'Ready for a quote',
      undefined,
      'OPEN',
      'New done, Contacted done, Visit planned skipped, Ready for a quote now',
    ],
  ] as const) {
    const { reply } = await activate(stage, reason && { reasonForClosing: reason, actualValue: null })
    expect(progress(reply)).toBe(expected)
    // The answer to a move is the whole new history, so a client needs no second request.
    expect((await ask(`GET ${path}/pipeline`)).reply).toEqual(reply)
    for (const { status, startedAt, completedAt } of reply.stages) {
      const times = [startedAt, completedAt].filter(Boolean).length
      // A completed stage has a start and an end, the current one just a start, and skipped or
      // unexplored stages have neither.
      expect(times).toBe({ COMPLETED: 2, IN_PROGRESS: 1 }[status as string] ?? 0)
    }
    expect(reply.stages.find(({ name }: Json) => name === stage).reason).toBe(reason)
    expect(await read()).toMatchObject({ pipeline: { stage: { name: stage } }, forecastingType })
  }
})

test('a won deal has its worth and the date of its closing, and loses the date when it is closed no more', async () => {
  const { ask } = await signIn()
  const { path, activate, read } = await start(ask, 'deals', 'Fit-outs')
  const actualValue = { currencyId: 3, value: 1500.5 }
  await activate('Lost', { reasonForClosing: 'Project was called off', actualValue })
  // The worth was sent along, but a lost deal doesn't keep it.
  expect(await read()).not.toHaveProperty('actualValue')
  await activate('Won', { reasonForClosing: null, actualValue })
  const won = await read()
  // The closing and the update are the same moment, so the two dates have to be equal to the
  // letter.
  expect(won).toMatchObject({ actualValue, actualClosureDate: won.updatedAt, forecastingType: 'CLOSED_WON' })
  await activate('Negotiation')
  expect(await read()).not.toHaveProperty('actualClosureDate')
  // Won again, so that there is a date to lose when the pipeline is taken away next.
  await activate('Won')
  await ask(`PUT ${path}`, { pipeline: null })
  expect(await read()).not.toHaveProperty('actualClosureDate')
})

test('an edit and a conversion move a lead like an activation', async () => {
  const { ask } = await signIn()
  const { path, stageId, read } = await start(ask, 'leads', 'New customers')
  const { pipeline } = await read()
  const history = async () => progress((await ask(`GET ${path}/pipeline`)).reply)
  // The id of the stage is enough here; the service finds the rest.
  await ask(`PUT ${path}`, { pipeline: { ...pipeline, stage: { id: stageId('Visit planned') } } })
  expect(await history()).toBe('New done, Contacted skipped, Visit planned now')
  await ask(`POST ${path}/convert`, {})
  // The conversion completes the stage that the lead was in and goes to "Won". "Ready for a quote"
  // is passed over but stays unexplored, as with any other closing.
  expect(await history()).toBe('New done, Contacted skipped, Visit planned done, Won done')
  const { status, reply } = await ask(`POST ${path}/pipeline-stages/${stageId('New')}/activate`, {})
  expect([status, reply.message]).toEqual([400, 'This lead is converted and stays as it is'])
})

test('a lead that is taken out of its pipeline is open', async () => {
  const { ask } = await signIn()
  const { path, activate, read } = await start(ask, 'leads', 'New customers')
  // Closed first, so that "OPEN" at the end is a change and not just the initial state.
  await activate('Won')
  await ask(`PUT ${path}`, { pipeline: null })
  expect((await ask(`GET ${path}/pipeline`)).status).toBe(404)
  expect((await read()).forecastingType).toBe('OPEN')
})

test('a record is moved only by those who may, to its own stages, for reasons on offer', async () => {
  const { ask, service } = await signIn()
  const { path, stageId, activate } = await start(ask, 'leads', 'New customers')
  const fair = await start(ask, 'leads', 'Trade fairs')
  const bare = (await ask('POST leads/', { lastName: 'Lee' })).reply
  const before = (await ask(`GET ${path}/pipeline`)).reply
  const to = (id: number, record = path) => `POST ${record}/pipeline-stages/${id}/activate`
  // Signed in to the same service, as the lead would otherwise be unknown to it.
  const ravi = (await signIn('ravi', service)).ask
  // The requests are started while this array is built and not one by one in the loop. That does
  // no harm, because each has to be refused and so none can affect another.
  for (const [reply, status, message] of [
    [ravi(to(stageId('Contacted')), {}), 403, 'You may not change this lead'],
    [ask(to(fair.stageId('Followed up')), {}), 400, '"New customers" has no such stage'],
    [activate('Lost', { reasonForClosing: 'Bad weather' }), 400, 'This reason is not on offer for "Lost"'],
    [activate('Lost', { reasonForClosing: '' }), 400, 'This reason is not on offer for "Lost"'],
    [activate('Won', { reasonForClosing: 'Too expensive' }), 400, 'This reason is not on offer for "Won"'],
    [ask(to(stageId('Contacted'), `leads/${bare.id}`), {}), 404, 'This lead has no pipeline'],
    [ask(`GET leads/${bare.id}/pipeline`), 404, 'This lead has no pipeline'],
    [ask('GET leads/1/pipeline'), 404, 'There is no such lead'],
  ] as const)
    expect.soft(await reply).toMatchObject({ status, reply: { message } })
  // None of the refused moves may have left a trace in the history.
  expect((await ask(`GET ${path}/pipeline`)).reply).toEqual(before)
})

test.each(['lead', 'deal'])('every example %s has a history, which an edit leaves as it is', async (kind) => {
  const { ask } = await signIn()
  const seen = new Set<string>()
  for (const { id, pipeline, createdAt, updatedAt } of await getRecords(ask, kind, 100)) {
    const path = `${kind}s/${id}`
    const { status, reply } = await ask(`GET ${path}/pipeline`)
    expect(status).toBe(pipeline ? 200 : 404)
    // Records without a pipeline have no history to look into, and the 404 above was all to expect
    // of them.
    if (!pipeline) continue
    const visited = reply.stages.filter(({ startedAt }: Json) => startedAt)
    // The stage that a record is still in has no end, so the last update stands in for it.
    const times = visited.flatMap(({ startedAt, completedAt }: Json) => [startedAt, completedAt ?? updatedAt])
    // ISO texts of the same form sort by time, so this shows that no stage starts before the
    // previous one ended.
    expect(times.toSorted()).toEqual(times)
    // The history covers the whole life of the record, from its creation to its last update.
    expect([times[0], times.at(-1)]).toEqual([createdAt, updatedAt])
    expect(visited.at(-1).id).toBe(pipeline.stage.id)
    for (const stage of reply.stages)
      seen.add(`${stage.status} ${stage.reason ? 'with' : 'without'} a reason`)
    await ask(`PUT ${path}`, { city: 'Pune' })
    // The edit changes the record without touching its pipeline, so not even the times in the
    // history may move.
    expect((await ask(`GET ${path}/pipeline`)).reply).toEqual(reply)
  }
  // Status and reason are counted together: "COMPLETED with a reason" and "COMPLETED without a
  // reason" are two of the five. The examples of each kind have to cover them all.
  expect(seen.size).toBe(5)
})
