/*
 * Puts the pipeline panel on a bare record page and moves records through it, while watching which
 * requests leave the app. Most of the setup is in openRecord: it starts the app on a service of
 * its own, finds a fitting record, forgets the requests made so far and opens the page with the
 * panel folded. What it returns lets a test unfold the panel, replace replies, count requests and
 * read the stored record. A replaced reply that gives undefined passes the request on to the
 * service, which is how a test fails once and then succeeds.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { PermissionsBloc } from '../src/common/blocs/permissions_bloc'
import { RecordChangesBloc } from '../src/common/blocs/record_changes_bloc'
import { UserBloc } from '../src/common/blocs/user_bloc'
import { PipelinePanel } from '../src/common/pipeline/pipeline_panel'
import { RecordDetailsBloc } from '../src/common/record/record_details_bloc'
import { Provide, useWatched } from '../src/core/bloc/provide'
import { navigator } from '../src/core/navigation/navigator'
import { PipelinesRepository } from '../src/data/records/pipelines_repository'
import type { MoneyResponse, PipelineFieldResponse, RecordActions } from '../src/data/records/record_values'
import type { RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'
import { pressBack } from './press_back'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const dialog = page.getByRole('dialog')
const inDialog = (name: string) => dialog.getByRole('button', { name, exact: true })
/**
 * Finds the panel's header by its state and not by its text, since the text is what the tests
 * expect to change.
 */
const unfolded = page.getByRole('button', { expanded: true })
const toast = page.getByRole('status')

/** A page with nothing but the record's name and its panel. */
function RecordPage({ kind, id }: { kind: RecordKind; id: number }) {
  return (
    <Provide
      blocs={(find) => {
        // These blocs are looked up in the surrounding app, so the page hears of changes made
        // elsewhere, for instance in the form. Just the details bloc belongs to this page.
        const sources = {
          changes: find(RecordChangesBloc),
          permissions: find(PermissionsBloc),
          user: find(UserBloc),
        }
        return [new RecordDetailsBloc(kind, id, sources)]
      }}
    >
      <RecordView />
    </Provide>
  )
}

function RecordView() {
  // Watching the bloc renders the page again when the record is loaded or changed. The panel is
  // there only while the loaded record has a pipeline, so it vanishes when the record loses it.
  const record = useWatched(RecordDetailsBloc)
  return (
    <main>
      <h1>{record.getFullName()}</h1>
      {record.data?.pipeline && <PipelinePanel />}
    </main>
  )
}

/**
 * Choices for openRecord. Stage and right together select the record, and if no example has both,
 * the test fails before a page is opened.
 */
interface Options {
  kind?: 'lead' | 'deal'
  /** The one that the record is in. */
  stage?: string
  /**
   * The account that the app is opened with. It goes together with mayUpdate, as the rights in a
   * record depend on who reads it.
   */
  email?: string
  /** Whether the user has the right to change this very record. */
  mayUpdate?: boolean
}

/** Opens a record that has come this far in its pipeline, with the panel still folded. */
async function openRecord({ kind = 'lead', stage = 'Contacted', email, mayUpdate = true }: Options = {}) {
  // Created here and not left to openApp, so that a test can hand a request to the service itself
  // and then lose the answer.
  const service = createService()
  const replies: Replies = {}
  const sent = await openApp('home', { email, service, replies })
  const id = await findIn(kind, stage, mayUpdate)
  const path = `${kind}s/${id}`
  // The ids of the stages are needed by answerMoves, and asking for them here keeps this request
  // out of the count.
  const { stages } = await new PipelinesRepository().getPipeline(kind, id)
  // Drops the requests made while looking for the record. The array is emptied in place because
  // openApp goes on adding to this very one.
  sent.length = 0
  navigator.push(<RecordPage kind={kind} id={id} />)
  const header = page.getByRole('button', { expanded: false })
  // The stage name appears in the header once the record is loaded, so tests start from a complete
  // page.
  await expect.element(header).toHaveTextContent(stage)
  return {
    id,
    path,
    replies,
    service,
    /** Stands in for the service when the record is moved, to whatever stage. */
    answerMoves(answer: (message: Request) => Response | undefined | Promise<Response | undefined>) {
      // A move has the stage's id in its path, so the same answer is registered for each stage of
      // the pipeline.
      for (const stage of stages) replies[`POST ${path}/pipeline-stages/${stage.id}/activate`] = answer
    },
    // The prefix fits both the reading of the pipeline and the moves, whose paths go on with
    // "pipeline-stages". Requests for the record itself don't match.
    requests: (method: string) =>
      sent.filter(({ request }) => request.startsWith(`${method} ${path}/pipeline`)),
    read: () => repositoryOf(kind).getDetails(id),
    unfold: () => header.click(),
  }
}

interface Known {
  pipeline?: PipelineFieldResponse
  recordActions?: RecordActions
}

async function findIn(kind: RecordKind, stage: string, mayUpdate: boolean): Promise<number> {
  const { content } = await repositoryOf(kind).search({ size: 100 })
  for (const { id } of content) {
    const { pipeline, recordActions } = (await repositoryOf(kind).getDetails(id)) as Known
    // The right is compared strictly, so a record that says nothing about it fits neither true nor
    // false.
    if (pipeline?.stage?.name === stage && recordActions?.update === mayUpdate) return id
  }
  throw new Error(`No ${kind} is in the stage ${stage}`)
}

/** The unfolded panel says so, and so does the row of the stage. */
async function expectAt(stage: string) {
  // The header and the row are checked separately, because the header also has to be right while
  // the rows are hidden.
  await expect.element(unfolded).toHaveTextContent(stage)
  await expect.element(button(stage)).toHaveAttribute('aria-current', 'step')
}

test('a lead is moved on, closed for a reason and opened again, all in the unfolded panel', async () => {
  const { path, requests, unfold, read } = await openRecord()
  // A folded panel makes do with the stage in the record; the pipeline is asked for when it is
  // unfolded.
  expect(requests('GET')).toEqual([])
  await unfold()
  await expectAt('Contacted')
  await expectAccessible()

  await button('Visit planned').click()
  await inDialog('Mark as current').click()
  await expectAt('Visit planned')

  await button('Close Lead').click()
  // Nothing can be sent until a way to close has been picked.
  await expect.element(inDialog('Close Lead')).toBeDisabled()
  await dialog.getByText('Lead Lost').click()
  await dialog.getByLabelText('Too expensive').click()
  await dialog.getByText('Lead Unqualified').click()
  // This reason is checked without a click, so it is preset for "Unqualified".
  await expect.element(dialog.getByLabelText('Private household')).toBeChecked()
  await dialog.getByText('Lead Lost').click()
  // The reason picked for "Lost" has survived the detour over the other way to close.
  await expect.element(dialog.getByLabelText('Too expensive')).toBeChecked()
  await expectAccessible()
  await inDialog('Close Lead').click()
  // The anchors make sure that a closed record shows its stage and nothing else, not even the name
  // of the pipeline.
  await expect.element(unfolded).toHaveTextContent(/^Lost$/)
  await button('Status details').click()
  // Text content joins label and value without a space, hence "ReasonToo expensive".
  await expect.element(dialog).toHaveTextContent('ReasonToo expensive')
  await expect.element(inDialog('Mark as current')).not.toBeInTheDocument()
  await inDialog('Close').click()

  await button('Contacted').click()
  await inDialog('Mark as current').click()
  await expectAt('Contacted')
  expect(await read()).toMatchObject({ pipeline: { stage: { name: 'Contacted' } }, forecastingType: 'OPEN' })
  // A plain move sends an empty body, also when it opens a closed lead again. Closing sends both
  // properties, with null for the one that doesn't apply.
  expect(requests('POST').map(({ body }) => body)).toEqual([
    {},
    { reasonForClosing: 'Too expensive', actualValue: null },
    {},
  ])
  // Three moves, but one reading: the panel takes the new stages from the answer to the move
  // instead of asking again.
  expect(requests('GET').map(({ request }) => request)).toEqual([`GET ${path}/pipeline`])
})

test('the folded panel names the new stage before the record does, and then what a colleague made of it', async () => {
  const { path, replies, unfold, id } = await openRecord()
  await unfold()
  await button('Visit planned').click()
  const answer = Promise.withResolvers<undefined>()
  // Holds back the record that is read again after the move, so the new stage in the header can't
  // come from there.
  replies[`GET ${path}`] = () => answer.promise
  await inDialog('Mark as current').click()
  await expectAt('Visit planned')
  await unfolded.click()
  const folded = page.getByRole('button', { expanded: false })
  await expect.element(folded).toHaveTextContent('Visit planned')

  // Further requests go to the service again, while the one already waiting stays pending.
  delete replies[`GET ${path}`]
  const { stages } = await new PipelinesRepository().getPipeline('lead', id)
  const next = stages.find(({ name }) => name === 'Ready for a quote')?.id as number
  await new PipelinesRepository().activateStage('lead', id, next)
  // The waiting request is passed to the service only now, after the colleague's move, and so
  // brings the later stage. The header has to follow the record from here on and drop the stage it
  // remembered.
  answer.resolve(undefined)
  await expect.element(folded).toHaveTextContent('Ready for a quote')
})

test('on return, the list shows the new stage', async () => {
  const { unfold } = await openRecord()
  await unfold()
  await button('Ready for a quote').click()
  await inDialog('Mark as current').click()
  // Waits for the answer to the move, so that going back leaves the page and not an open dialog.
  await expect.element(dialog).not.toBeInTheDocument()
  const name = page.getByRole('heading', { level: 1 }).element().textContent ?? ''
  history.back()
  // The name may occur in more than one entry, so the first match is taken.
  await expect
    .element(page.getByRole('article').filter({ hasText: name }).first())
    .toHaveTextContent('Ready for a quote')
})

// The last column is the body to be sent. The reasons in the second and third rows are not picked
// by the test, so the dialog has to preset them; becoming a customer needs none.
test.each([
  ['lead', 'Met at the fair', 'Lead Became a customer', { reasonForClosing: null, actualValue: null }],
  ['lead', 'New', 'Lead Unqualified', { reasonForClosing: 'Private household', actualValue: null }],
  ['deal', 'Measuring', 'Deal Lost', { reasonForClosing: 'Another offer was cheaper', actualValue: null }],
] as const)('a %s at "%s" is closed as "%s" without further questions', async (kind, stage, way, closing) => {
  const { requests, unfold } = await openRecord({ kind, stage })
  await unfold()
  await button(kind === 'lead' ? 'Close Lead' : 'Close Deal').click()
  await dialog.getByText(way).click()
  await inDialog(kind === 'lead' ? 'Close Lead' : 'Close Deal').click()
  // This button appears once the record is closed, so the request has been answered by then.
  await expect.element(button('Status details')).toBeVisible()
  expect(requests('POST')).toMatchObject([{ body: closing }])
})

test('a way to close for which the pipeline has no stage is not offered', async () => {
  const { unfold } = await openRecord({ stage: 'Met at the fair' })
  await unfold()
  await button('Close Lead').click()
  // Counted before a way is picked, so the two radios are ways to close and not reasons.
  await expect.element(dialog.getByRole('radio')).toHaveLength(2)
})

test('a deal is won only with its worth in its own currency, which another choice empties', async () => {
  const { requests, unfold, read } = await openRecord({ kind: 'deal', stage: 'Quote sent' })
  // The currency of the estimated value is the one in which the actual value has to be sent.
  const { estimatedValue } = (await read()) as { estimatedValue: MoneyResponse }
  await unfold()
  await button('Close Deal').click()
  await dialog.getByText('Deal Won').click()
  const amount = dialog.getByRole('textbox', { name: 'Actual Value*' })
  const close = inDialog('Close Deal')
  await expect.element(close).toBeDisabled()
  await amount.fill('12x')
  await expect.element(dialog).toHaveTextContent('Invalid number')
  await expect.element(close).toBeDisabled()
  // Leaves a valid amount behind, to show that switching to "Lost" and back empties it. A picked
  // reason, by contrast, is kept over such a switch.
  await amount.fill('7')
  await dialog.getByText('Deal Lost').click()
  await dialog.getByText('Deal Won').click()
  await expect.element(amount).toHaveValue('')
  await expect.element(close).toBeDisabled()
  await amount.fill('1500.5')
  await close.click()
  await expect.element(button('Status details')).toBeVisible()
  const { currencyId } = estimatedValue
  // The typed text has to arrive as the number 1500.5, along with the currency, and with null as
  // the reason.
  expect(requests('POST')).toMatchObject([
    { body: { reasonForClosing: null, actualValue: { currencyId, value: 1500.5 } } },
  ])
})

test('a dialog sends one request and stays until it is answered', async () => {
  const { answerMoves, requests, unfold } = await openRecord()
  // Keeps the answer open for as long as the test tries to get out of the dialog.
  const late = Promise.withResolvers<undefined>()
  answerMoves(() => late.promise)
  await unfold()
  await button('Visit planned').click()
  await expect.element(inDialog('Mark as current')).toBeVisible()
  const mark = inDialog('Mark as current').element() as HTMLElement
  // Two direct clicks in a row leave no time to render a disabled button in between. A click
  // through the locator would wait for the button to be enabled and so miss this case.
  mark.click()
  mark.click()
  await expect.element(dialog.getByRole('progressbar')).toBeVisible()
  // Neither Escape nor going back may close the dialog while the move is unanswered. Its own
  // "Close" is disabled for the same time.
  await userEvent.keyboard('{Escape}')
  await pressBack()
  await expect.element(inDialog('Close')).toBeDisabled()
  late.resolve(undefined)
  await expect.element(dialog).not.toBeInTheDocument()
  await expectAt('Visit planned')
  expect(requests('POST')).toHaveLength(1)
})

test('a failed move can be tried again', async () => {
  const { answerMoves, unfold } = await openRecord()
  // The replies are taken from the end: first "Not today", then the 500 with its general message.
  // The third try finds the array empty, gets undefined and so reaches the service.
  const refusals = [refusal(500), refusal(400, undefined, 'Not today')]
  answerMoves(() => refusals.pop())
  await unfold()
  await button('Visit planned').click()
  for (const message of ['Not today', 'Something went wrong!']) {
    await inDialog('Mark as current').click()
    await expect.element(toast).toHaveTextContent(message)
  }
  // The dialog has stayed open through both failures, so the move can be repeated without opening
  // it again.
  await inDialog('Mark as current').click()
  await expectAt('Visit planned')
})

test('a record that is gone when it is moved makes way for a page that says so', async () => {
  const { answerMoves, unfold } = await openRecord()
  answerMoves(() => refusal(404))
  await unfold()
  await button('Visit planned').click()
  await inDialog('Mark as current').click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('been lost')
  // The page about the lost record has taken the place of the record's page, so one step back
  // leads to the list.
  await button('Back').click()
  await expect.element(page.getByRole('article').first()).toBeVisible()
})

test('who leaves after a lost reply sees whether the record has moved', async () => {
  const { answerMoves, service, unfold } = await openRecord()
  // The service carries out the move, and then the answer is lost in the way that fetch reports a
  // broken connection. The app can't know that the record has moved.
  answerMoves(async (message) => {
    await service.fetch(message)
    throw new TypeError('Failed to fetch')
  })
  await unfold()
  await button('Visit planned').click()
  await inDialog('Mark as current').click()
  await expect.element(toast).toHaveTextContent('No internet!')
  // Leaving the dialog after such a failure has to bring the current state, although the move
  // itself looked like a failure.
  await inDialog('Close').click()
  await expectAt('Visit planned')
})

test('stages that could not be loaded can be asked for again', async () => {
  const { replies, path, unfold } = await openRecord()
  // One refusal for the first attempt; afterwards pop gives undefined and the service answers "Try
  // again".
  const refusals = [refusal(500)]
  replies[`GET ${path}/pipeline`] = () => refusals.pop()
  await unfold()
  await button('Try again').click()
  await expectAt('Contacted')
})

test('a record that somebody has taken out of its pipeline loses the panel', async () => {
  const { id, unfold } = await openRecord()
  // Changed straight through the repository, so the open page still shows the panel. Unfolding it
  // then asks for a pipeline that the service no longer has for this lead.
  await repositoryOf('lead').edit(id, { pipeline: undefined })
  await unfold()
  await expect.element(unfolded).not.toBeInTheDocument()
  await expect.element(page.getByRole('heading', { level: 1 })).toBeVisible()
})

test('after another change of the record, the unfolded panel asks again', async () => {
  const { id, requests, unfold } = await openRecord()
  await unfold()
  await expectAt('Contacted')
  // The form opens over the record page, and saving it leads back to the panel, which is still
  // unfolded.
  navigator.open('home/entity_form', { kind: 'lead', id })
  await page.getByRole('combobox', { name: 'Pipeline stage' }).click()
  await page.getByRole('option', { name: 'Visit planned' }).click()
  await button('Save').click()
  await expectAt('Visit planned')
  // One request for the unfolding and one after the edit, as an edit doesn't bring the stages
  // along like a move does.
  expect(requests('GET')).toHaveLength(2)
})

// The first lead is one that the user may change, but its conversion forbids a move. The second is
// open, but this user lacks the right.
test.each([
  ['a converted lead', { stage: 'Won' }],
  ['a lead that the user may only read', { email: 'ravi@example.com', mayUpdate: false }],
])('%s stays where it is', async (_, options) => {
  const { unfold } = await openRecord(options)
  await unfold()
  await button('Visit planned').click()
  await expect.element(inDialog('Close')).toBeVisible()
  await expect.element(inDialog('Mark as current')).not.toBeInTheDocument()
  await inDialog('Close').click()
  await expect.element(button('Close Lead')).not.toBeInTheDocument()
})

/**
 * Half a day on top, as in 3.5, keeps the result at "3 days" however long the tests take, since
 * part of a day isn't counted.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

// The expected texts are the dialog's labels and values run together. The completed stage ends in
// 2021, long before its start of 40 days ago, and such a negative span has to read "For a few
// seconds". Times that are not known must leave out their labels as well.
test.each([
  ['in progress', { status: 'IN_PROGRESS', startedAt: daysAgo(3.5) }, 'DurationSince 3 days'],
  [
    'completed',
    { status: 'COMPLETED', startedAt: daysAgo(40), completedAt: '2021-03-05T14:30:00', description: '' },
    'Entered at05/Mar/2021 at 02:30 PMDurationFor a few secondsDescription',
  ],
  ['never begun', { status: 'UNEXPLORED', description: 'Ask first' }, 'DescriptionAsk first'],
])('a stage that was %s says no more than is known', async (_, stage, details) => {
  const { replies, path, unfold } = await openRecord()
  const pipeline = { name: 'Desks', stages: [{ id: 7, name: 'Talk', ...stage }] }
  replies[`GET ${path}/pipeline`] = () => Response.json(pipeline)
  await unfold()
  await page.getByRole('listitem').getByRole('button').click()
  const marking = stage.status === 'IN_PROGRESS' ? '' : 'Mark as current'
  // The anchors rule out further text. For the stage that was never begun, the pattern is
  // "^TalkTitleTalkDescriptionAsk firstMark as current$".
  await expect.element(dialog).toHaveTextContent(new RegExp(`^TalkTitleTalk${details}${marking}$`))
})

test('who uses the keyboard is not lost when the record is closed', async () => {
  const { unfold } = await openRecord()
  await unfold()
  await expect.element(button('Close Lead')).toBeVisible()
  // Focus is set directly, so that the dialog is opened with a key and no mouse click is involved.
  button('Close Lead').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(dialog).toBeVisible()
  // Past the X to the first way to close, and on to the button.
  await userEvent.keyboard('{Tab}{Tab} {Tab}{Enter}')
  // The button that opened the dialog is gone once the lead is closed, so focus can't return to it
  // and has to go to the header.
  await expect.element(unfolded).toHaveFocus()
  await expect.element(unfolded).toHaveTextContent('Won')
})

test('a pipeline that comes without stages has none, and can not be closed', async () => {
  const { path, replies, unfold } = await openRecord()
  replies[`GET ${path}/pipeline`] = () => Response.json({ id: 3, name: 'Bare' })
  await unfold()
  await expect.element(unfolded).toHaveTextContent('Bare')
  // The one button left is the header, so there are neither rows for stages nor a button to close
  // the record.
  expect(page.getByRole('main').getByRole('button').elements()).toHaveLength(1)
})

test('a record is closed, in whatever letters the service writes that', async () => {
  const replies: Replies = {}
  await openApp('home', { replies })
  const [deal] = await repositoryOf('deal').getNewest()
  const id = deal?.id as number
  const pipeline = { id: 1, name: 'Sales', stage: { id: 2, name: 'Signed' } }
  // The type is in small letters here, unlike the "CLOSED_WON" that the service otherwise gives.
  replies[`GET deals/${id}`] = () => Response.json({ id, forecastingType: 'closed_won', pipeline })
  navigator.push(<RecordPage kind="deal" id={id} />)
  // An open one would name its pipeline, too.
  await expect.element(page.getByRole('button', { expanded: false })).toHaveTextContent(/^Signed$/)
})
