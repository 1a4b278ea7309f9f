/*
 * Drives the pipeline and stage fields of a record's form in a browser page, finding them by role
 * and label as a user would. The usual path is to open the app, find an example record by its
 * stage name, open its form, change it and save, and then read the record again through its
 * repository, so that the stored result counts and not just the display. Tests that need a late or
 * failing reply put a function into the replies object, keyed by method and path. Such a function
 * may give undefined, and then the service answers as usual.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { KINDS } from '../service/records/kinds'
import { editLayout } from '../service/records/layouts'
import { EntityFormBloc } from '../src/common/form/entity_form_bloc'
import type { Field } from '../src/common/form/field'
import { navigator } from '../src/core/navigation/navigator'
import { formatDate } from '../src/core/utils/dates'
import { LookupRepository } from '../src/data/records/lookup_repository'
import type { Entity } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'

/**
 * Without exact, the name would also match the "Pipeline stage" combobox, because names are
 * matched by substring.
 */
const pipeline = page.getByRole('combobox', { name: 'Pipeline', exact: true })
const stage = page.getByRole('combobox', { name: 'Pipeline stage' })
const closureDate = page.getByLabelText('Actual Closure Date')
const option = (name: string) => page.getByRole('option', { name, exact: true })
/**
 * Exact matters for short names such as "No", which longer button names could contain.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })

type Kind = 'lead' | 'deal'

/** Finds a record by the stage that it is in. */
async function findIn(kind: Kind, stageName: string): Promise<Entity & { id: number }> {
  // The search supplies just the ids, and the details are then read one after the other until a
  // stage fits. A record beyond the first hundred is not found and ends in the error below.
  const { content } = await repositoryOf(kind).search({ size: 100 })
  for (const { id } of content) {
    const record = await repositoryOf(kind).getDetails(id)
    // Records without a pipeline are part of the examples, so the stage is looked for first;
    // stageOf would throw on them.
    if ((record.pipeline as Entity | undefined)?.stage && stageOf(record) === stageName)
      return { ...record, id }
  }
  throw new Error(`No ${kind} is in the stage ${stageName}`)
}

/**
 * The casts check nothing at run time: a record without a pipeline or stage makes this throw a
 * TypeError.
 */
const stageOf = ({ pipeline }: Entity) => ((pipeline as Entity).stage as Entity).name

/** Opens the form of a record in this stage, and gives the way to read the record again. */
async function openForm(kind: Kind, stageName: string) {
  const { id } = await findIn(kind, stageName)
  navigator.open('home/entity_form', { kind, id })
  // Waits until the form has loaded the record, since callers go on to read and change fields at
  // once.
  await expect.element(stage).toHaveTextContent(stageName)
  return () => repositoryOf(kind).getDetails(id)
}

/**
 * Leave the answer out when no question is expected, as for the first pipeline of a new deal. A
 * given answer waits for its button, so it also proves that the question was asked.
 */
async function choosePipeline(name: string, answer?: 'Yes' | 'No') {
  await pipeline.click()
  await option(name).click()
  if (answer) await button(answer).click()
}

async function save() {
  await button('Save').click()
  // The form closing is the sign that the save went through. Without this wait, a test could read
  // the record before the change is stored.
  await expect.element(button('Save')).not.toBeInTheDocument()
}

// The last name in each row is the first stage of the other pipeline, where the record has to
// land. The names must match the example data of the service.
test.each([
  ['lead', 'Contacted', 'Trade fairs', 'Met at the fair'],
  ['deal', 'Won', 'Repeat orders', 'Order received'],
] as const)('a %s moves to another pipeline when the user agrees', async (kind, before, other, first) => {
  await openApp('home')
  const read = await openForm(kind, before)
  // This reads the value once without retrying, which works because openForm has already waited
  // for the stage.
  const former = (pipeline.element() as HTMLInputElement).value
  await choosePipeline(other, 'No')
  await expect.element(pipeline).toHaveValue(former)
  await expect.element(stage).toHaveTextContent(before)
  // After "No" the form has to count as unchanged, not merely show the old names again.
  await expect.element(button('Save')).toBeDisabled()
  await choosePipeline(other, 'Yes')
  await expect.element(pipeline).toHaveValue(other)
  await expect.element(stage).toHaveTextContent(first)
  await save()
  const record = await read()
  // For the deal this is a real change: it was closed as won, and the first stage of the other
  // pipeline opens it again, so its closure date has to go too.
  expect(record).toMatchObject({ pipeline: { name: other, stage: { name: first } }, forecastingType: 'OPEN' })
  expect(record).not.toHaveProperty('actualClosureDate')
})

test('the stage that closed a deal is offered until another is picked, and the closure date goes with it', async () => {
  const sent = await openApp('home')
  await openForm('deal', 'Won')
  await expect.element(closureDate).not.toHaveValue('')
  await stage.click()
  await option('Measuring').click()
  // The date empties as soon as an open stage is picked, before anything is saved.
  await expect.element(closureDate).toHaveValue('')
  await expect.element(closureDate).toBeDisabled()
  await stage.click()
  await expect.element(option('Negotiation')).toBeVisible()
  // "Won" was on offer just because the deal was in it. Once "Measuring" is picked, the closing
  // stage is gone from the list.
  await expect.element(option('Won')).not.toBeInTheDocument()
  await option('Negotiation').click()
  await save()
  const body = sent.find(({ request }) => request.startsWith('PUT'))?.body as Entity
  const id = expect.any(Number)
  // toEqual allows no further properties, so the pipeline is sent with nothing but its id, name
  // and stage.
  expect(body.pipeline).toEqual({ id, name: 'Fit-outs', stage: { id, name: 'Negotiation' } })
  // The null has to be in the body: an edit leaves fields that it doesn't mention as they are.
  expect(body.actualClosureDate).toBeNull()
})

test('Save waits for the first stage of the pipeline that was picked last', async () => {
  // One promise for each pipeline, keyed by its name, lets the test decide in which order the
  // stages arrive.
  const late = { 'Fit-outs': Promise.withResolvers<void>(), 'Repeat orders': Promise.withResolvers<void>() }
  const replies: Replies = {}
  const sent = await openApp('home', { replies })
  // The ids are known only once the app runs, so the replies are added after openApp has been
  // given the object.
  for (const { id, name } of await findPipelines())
    replies[`GET pipelines/${id}/stages`] = () =>
      late[name as keyof typeof late].promise.then(() => undefined)
  navigator.open('home/entity_form', { kind: 'deal' })
  await page.getByLabelText('Deal Name*').fill('Desks')
  await choosePipeline('Fit-outs')
  await choosePipeline('Repeat orders', 'Yes')
  await expect.element(stage).toHaveTextContent('Loading...')
  await expect.element(stage).toBeDisabled()
  // Save is pressed while the stage is still loading, so the form has to hold the request back
  // until the stage is there.
  await button('Save').click()
  // The pipeline picked last is answered first, and the outdated answer follows. If that one were
  // taken over, the deal would be saved with a stage of "Fit-outs".
  late['Repeat orders'].resolve()
  late['Fit-outs'].resolve()
  await expect.element(button('Save')).not.toBeInTheDocument()
  const saves = sent.filter(({ request }) => request === 'POST deals/')
  expect(saves.map(({ body }) => body)).toMatchObject([
    { pipeline: { name: 'Repeat orders', stage: { name: 'Order received' } } },
  ])
})

/**
 * The name filter is left open, so this finds the deal pipelines whatever they are called. A test
 * above uses it too, which works because test bodies run after the whole module has been
 * evaluated.
 */
const findPipelines = () =>
  new LookupRepository().getLookupContent('search/pipeline/lookup?entityType=DEAL&q=name:', '')

test('without the stages nothing is sent, and the next try asks for them again', async () => {
  // The replies look at this flag on each request, so the form can open with its stages before the
  // failure is switched on.
  let isBroken = false
  const replies: Replies = {}
  const sent = await openApp('home', { replies })
  for (const { id } of await findPipelines())
    replies[`GET pipelines/${id}/stages`] = () => (isBroken ? refusal(500) : undefined)
  const read = await openForm('deal', 'Measuring')
  isBroken = true
  await choosePipeline('Repeat orders', 'Yes')
  // The failed loading is told in an alert; the failed save below is told in a status message with
  // the same words.
  await expect.element(page.getByRole('alert')).toHaveTextContent('Something went wrong!')
  await button('Save').click()
  await expect.element(page.getByRole('status').getByText('Something went wrong!')).toBeVisible()
  await expect.element(pipeline).toHaveValue('Repeat orders')
  expect(sent.some(({ request }) => request.startsWith('PUT'))).toBe(false)
  isBroken = false
  await save()
  expect(stageOf(await read())).toBe('Order received')
})

test('a pipeline gets its stage also while the form does not show it', async () => {
  const replies: Replies = {}
  await openApp('home', { replies })
  // Both pipelines are needed: the first is replaced before its stage can matter, and just the
  // second has failing stages.
  const [first, second] = await findPipelines()
  const form = new EntityFormBloc('deal')
  await form.getForm()
  const field = form.getField('pipeline') as Field
  const stages = `GET pipelines/${second?.id}/stages`
  replies[stages] = () => refusal(503)
  field.value = first
  field.value = second
  // The delta is refused rather than given with a pipeline that lacks its stage. The second call
  // below shows that the failure isn't remembered.
  await expect(form.getCompleteDelta()).rejects.toThrow()
  delete replies[stages]
  await expect(form.getCompleteDelta()).resolves.toMatchObject({
    pipeline: { ...second, stage: { name: 'Order received' } },
  })
})

test('an emptied pipeline is missed, but does not keep the form from being saved', async () => {
  await openApp('home')
  const read = await openForm('deal', 'Measuring')
  // Narrows the search to the pipeline's own field, so that a "Clear" button elsewhere in the form
  // can't match.
  const own = page.elementLocator(document.querySelector('[data-field="pipeline"]') as Element)
  await own.getByRole('button', { name: 'Clear' }).click()
  await button('Yes').click()
  await expect.element(pipeline).toHaveValue('')
  await expect.element(pipeline).toHaveAccessibleDescription('This is required field')
  await expect.element(stage).toBeDisabled()
  await expect.element(stage).toHaveTextContent('Select pipeline stage')
  await save()
  const record = await read()
  expect(record).not.toHaveProperty('pipeline')
  // A deal without a pipeline has no forecasting type, whereas a lead in the same state is "OPEN".
  expect(record).not.toHaveProperty('forecastingType')
})

test('a field that is no longer active shows its pipeline and stage, and neither can be changed', async () => {
  // Copies the fields instead of changing them, because KINDS is shared with the other tests of
  // this module.
  const fields = KINDS.deal.fields.map((field) => ({ ...field, isInactive: field.id === 'pipeline' }))
  await openApp('home', {
    replies: { 'GET deals/layout': () => Response.json(editLayout({ ...KINDS.deal, fields })) },
  })
  await openForm('deal', 'Measuring')
  await expect.element(pipeline).toHaveValue('Fit-outs')
  await expect.element(pipeline).toBeDisabled()
  await expect.element(stage).toBeDisabled()
  await expect.element(page.getByText('This field is no longer active')).toBeVisible()
})

test('a pipeline is changed by keyboard, and the list does not open again behind the question', async () => {
  await openApp('home')
  await openForm('deal', 'Measuring')
  await pipeline.click()
  await expect.element(option('Repeat orders')).toBeVisible()
  // Two steps down reach "Repeat orders", so this depends on the order in which the pipelines are
  // listed.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}')
  await expect.element(page.getByRole('dialog', { name: 'Warning' })).toBeVisible()
  await userEvent.keyboard('{Tab}{Tab}{Enter}')
  await expect.element(stage).toHaveTextContent('Order received')
  // Focus has to return to the field once the question is answered, and that must not open its
  // list again.
  await expect.element(pipeline).toHaveFocus()
  await expect.element(page.getByRole('listbox')).not.toBeInTheDocument()
  await expectAccessible(document.querySelector('[data-field="pipeline"]') as Element)
})

test('a deal was closed in the past, and the day when it was can be changed but not emptied', async () => {
  await openApp('home')
  const read = await openForm('deal', 'Won')
  // A datetime-local input takes its value in this form, in local time and without a zone.
  const local = (moment: number) => formatDate(moment, "yyyy-MM-dd'T'HH:mm")
  const tomorrow = Date.now() + 24 * 60 * 60 * 1000
  // Neither a moment in the future nor an emptied input may count as a change, which the disabled
  // Save then shows.
  for (const refused of [local(tomorrow), '']) await closureDate.fill(refused)
  await expect.element(button('Save')).toBeDisabled()
  // The valid moment is taken over, and emptying the input after it must not undo that.
  for (const picked of ['2021-03-04T09:15', '']) await closureDate.fill(picked)
  await expect.element(page.getByText('Mar 04, 2021 | 09:15 AM')).toBeVisible()
  await save()
  // A text without a zone is parsed as local time, so the expected moment is right in whatever
  // time zone the test runs.
  expect(await read()).toMatchObject({
    actualClosureDate: new Date('2021-03-04T09:15').toISOString(),
    forecastingType: 'CLOSED_WON',
  })
})
