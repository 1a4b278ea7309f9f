/*
 * Walks through the wizard that turns a lead into a deal, a contact and a company, from the choice
 * of kinds over one tab per kind and a preview to the result. openWizard opens it from the lead's
 * page, goOn passes the tabs up to the preview, and pick chooses an existing record in a tab. Some
 * tests wrap the service's fetch to hold back, alter or refuse single replies, and others prepare
 * replies through openApp. What was sent is read from the recorded requests, so a test can tell
 * one conversion from two.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const LEAD = 10175
const CONVERT = `POST leads/${LEAD}/convert`

const button = (name: string) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name, exact: true })
const inTab = (name: string) => page.getByRole('tabpanel', { name, exact: true })
/**
 * Looks inside the panel of one kind, so that a label which several forms share does not match
 * twice.
 */
const field = (kind: string, label: string) => inTab(kind).getByLabelText(label)
/**
 * This button belongs to the preview, so the tests take its appearance as the sign that the
 * preview is open.
 */
const edit = button('EDIT DETAILS')
const card = (kind: string) => page.getByRole('region', { name: kind, exact: true })

/** Opens the wizard for these kinds, from the page of a lead whose company is "Amaltas Press". */
async function openWizard(kinds: string[], options?: Parameters<typeof openApp>[1]) {
  const sent = await openApp('home', options)
  navigator.open('home/lead_details', { id: LEAD })
  await button('Actions').click()
  await button('Convert').click()
  for (const kind of kinds) await page.getByRole('checkbox', { name: kind, exact: true }).click()
  await button('CONVERT').click()
  // At least one kind is needed, and the first must be the one whose tab comes first. Waiting for
  // it makes sure that the wizard is open before a test goes on.
  await expect.element(tab(kinds[0] as string)).toHaveAttribute('aria-selected', 'true')
  return {
    // Filters at the time of the call, so conversions sent after the wizard was opened are
    // counted.
    getConversions: () => sent.filter(({ request }) => request === CONVERT).map(({ body }) => body),
    sent,
  }
}

/** Sees all tabs, the last of which is followed by the preview. */
async function goOn(kinds: readonly string[]) {
  for (const kind of kinds) {
    await expect.element(tab(kind)).toHaveAttribute('aria-selected', 'true')
    // NEXT is pressed once the tab has finished loading, so that the press does not meet a form
    // that is still to come.
    await expect.element(inTab(kind).getByRole('progressbar')).not.toBeInTheDocument()
    await button('NEXT').click()
  }
  await expect.element(edit).toBeVisible()
}

async function pick(kind: string, text: string, name: string) {
  await inTab(kind).getByRole('radio', { name: 'Choose existing' }).click()
  // The label is 'Deal*' here but 'Deal Name*' in the form for a new deal, so the asterisk keeps
  // the two apart. The text is what is searched for, and the name selects among the options found.
  await field(kind, `${kind}*`).fill(text)
  await page.getByRole('option', { name }).click()
}

const ALL = ['Deal', 'Contact', 'Company']

test('a lead becomes three new records, which hold what the preview has shown', async () => {
  const { getConversions, sent } = await openWizard(ALL)
  await expectAccessible()
  // All layouts come together, and nothing else has to.
  await expect
    .poll(() => sent.filter(({ query }) => query.view === 'lead-conversion').map(({ request }) => request))
    .toEqual(['GET deals/layout', 'GET contacts/layout', 'GET companies/layout'])
  await field('Deal', 'Deal Name*').fill('Thirty desks')
  await inTab('Deal').getByRole('combobox', { name: 'Pipeline', exact: true }).fill('Fit')
  await page.getByRole('option', { name: 'Fit-outs' }).click()
  await goOn(ALL)
  await expect.element(card('Deal')).toHaveTextContent(/Deal NameThirty desks.*Asha Rao/)
  await expect.element(card('Company')).toHaveTextContent('Company NameAmaltas Press')
  // Native clicks run one after the other without a pause in which the page could disable the
  // button. A button of the same name was pressed in openWizard, so last() takes the later one in
  // the document.
  for (let i = 0; i < 10; i++) (button('CONVERT').last().element() as HTMLElement).click()
  await expect.element(heading('Lead successfully converted')).toBeVisible()
  await expect.element(card('Deal')).toHaveTextContent('Thirty desks')
  // An array has to match in length too, so this also says that ten clicks made one conversion.
  expect(getConversions()).toMatchObject([
    { deal: { mode: 'CREATE', details: { name: 'Thirty desks' } }, contact: { mode: 'CREATE' } },
  ])
  await button('DONE').click()
  await expect.element(page.getByText('Lead Converted Successfully')).toBeVisible()
  // As many entries as before the wizard was opened: home and the page of the lead.
  expect(navigator.state).toHaveLength(2)
  const deals = repositoryOf('deal')
  const [deal] = await deals.getNewest()
  // The test chose a pipeline but no stage, so 'First talk' has come along with the pipeline.
  expect(await deals.getDetails(deal?.id as number)).toMatchObject({
    name: 'Thirty desks',
    pipeline: { name: 'Fit-outs', stage: { name: 'First talk' } },
  })
})

test('on a phone held sideways, the buttons are in view', async () => {
  onTestFinished(() => page.viewport(390, 844))
  await page.viewport(667, 375)
  await openWizard(['Deal'])
  await expect.element(button('NEXT')).toBeInViewport({ ratio: 0.9 })
  await expect.element(inTab('Deal').getByRole('radio', { name: 'Create new' })).toBeInViewport()
})

test('on a phone held sideways, the form that is typed in stays when the keyboard opens, with room for its field', async () => {
  onTestFinished(() => page.viewport(390, 844))
  await page.viewport(667, 375)
  await openWizard(ALL)
  await tab('Contact').click()
  const lastName = field('Contact', 'Last Name*')
  await lastName.click()
  // Here the keyboard is imitated by a lower window, from 375 down to 155 pixels, while the field
  // has the focus. Switching tabs or building the form anew would lose that focus.
  await page.viewport(667, 155)
  await expect.element(lastName).toBeInViewport({ ratio: 0.9 })
  await expect.element(tab('Contact')).toHaveAttribute('aria-selected', 'true')
  await expect.element(lastName).toHaveFocus()
  await page.viewport(667, 375)
  await expect.element(heading('Converting Lead')).toBeVisible()
})

test('the company of an existing deal is the company, whatever else was chosen', async () => {
  const { getConversions } = await openWizard(['Deal', 'Company'])
  await tab('Company').click()
  // Typed before the deal is picked, to see that the deal's company takes precedence and that the
  // text is kept meanwhile.
  await field('Company', 'Company Name*').fill('Typed before')
  await tab('Deal').click()
  await pick('Deal', 'desks', '62 desks for the Tilbury depot')
  await tab('Company').click()
  await expect.element(field('Company', 'Company*')).toHaveValue('Copperfinch Freight')
  await expect.element(field('Company', 'Company*')).toBeDisabled()
  await expect.element(inTab('Company').getByRole('radio', { name: 'Create new' })).toBeDisabled()

  // Back to a new deal, and what was typed is there again.
  await tab('Deal').click()
  await inTab('Deal').getByRole('radio', { name: 'Create new' }).click()
  await tab('Company').click()
  await expect.element(field('Company', 'Company Name*')).toHaveValue('Typed before')
  await tab('Deal').click()
  // No deal is picked again: the earlier choice must have been kept while 'Create new' was
  // selected.
  await inTab('Deal').getByRole('radio', { name: 'Choose existing' }).click()
  // One NEXT is enough to get from the Deal tab to the preview, although Company is the later tab.
  await button('NEXT').click()
  await expect.element(card('Company')).toHaveTextContent('Copperfinch Freight')
  await button('CONVERT').last().click()
  await expect.element(heading('Lead successfully converted')).toBeVisible()
  expect(getConversions()).toMatchObject([
    {
      deal: { mode: 'EXISTING', details: { name: '62 desks for the Tilbury depot' } },
      company: { mode: 'EXISTING', details: { name: 'Copperfinch Freight' } },
    },
  ])
})

test('the company of an existing deal has its name, also where the deal holds the id alone', async () => {
  const service = createService()
  // The original function is taken out before it is replaced; a wrapper that called service.fetch
  // would call itself without end.
  const { fetch } = service
  service.fetch = async (message: Request, ...rest: []) => {
    const reply = await fetch(message, ...rest)
    // Matches an address that ends in a deal's number, such as 'deals/12', but not 'deals/layout'.
    // Other replies are passed on with their bodies unread.
    if (!/\/deals\/\d+$/.test(message.url)) return reply
    const deal = await reply.json()
    const { id, name } = deal.company
    // A company held as { id: 3, name: 'A' } becomes the bare 3, and its name moves to
    // idNameStore.company[3]. The wizard has to look it up there.
    return Response.json({ ...deal, company: id, metaData: { idNameStore: { company: { [id]: name } } } })
  }
  await openWizard(['Deal', 'Company'], { service })
  await pick('Deal', 'desks', '62 desks for the Tilbury depot')
  await tab('Company').click()
  await expect.element(field('Company', 'Company*')).toHaveValue('Copperfinch Freight')
})

test('of two deals that are picked quickly, the second decides, though the first answers last', async () => {
  const first = Promise.withResolvers<undefined>()
  const service = createService()
  let asked = 0
  const fetch = service.fetch
  service.fetch = async (message: Request, ...rest: []) => {
    const isDeal = /\/deals\/\d+$/.test(message.url)
    // The counter goes up for requests for a deal alone, as && stops before it otherwise. The
    // first of them waits for the promise and later ones pass straight through.
    if (isDeal && asked++ === 0) await first.promise
    return fetch(message, ...rest)
  }
  await openWizard(['Deal', 'Company'], { service })
  await pick('Deal', 'desks', '62 desks for the Tilbury depot')
  await pick('Deal', 'Waiting', 'Waiting rooms in nine practices')
  // Let go after the second pick, so the answer for the first deal comes when that deal is no
  // longer the chosen one.
  first.resolve(undefined)
  await tab('Company').click()
  await expect.element(field('Company', 'Company*')).toHaveValue('Wattlebird Health')
})

test('a contact brings its company once the deal with another one no longer counts', async () => {
  await openWizard(ALL)
  await pick('Deal', 'desks', '62 desks for the Tilbury depot')
  await tab('Contact').click()
  // The contact belongs to a different company than the deal. While the existing deal counts, its
  // company decides; once the deal is a new one, the contact's company takes its place.
  await pick('Contact', 'Abigail', 'Abigail')
  await tab('Deal').click()
  await inTab('Deal').getByRole('radio', { name: 'Create new' }).click()
  await tab('Company').click()
  await expect.element(field('Company', 'Company*')).toHaveValue('Juniper Halt Hotels')
})

test('a wizard that is closed while it waits opens nothing', async () => {
  const company = Promise.withResolvers<undefined>()
  const service = createService()
  const fetch = service.fetch
  service.fetch = async (message: Request, ...rest: []) => {
    // Holds back the deal's details, without which the wizard can not know the company, so NEXT
    // has to wait.
    if (/\/deals\/\d+$/.test(message.url)) await company.promise
    return fetch(message, ...rest)
  }
  await openWizard(['Deal', 'Company'], { service })
  await pick('Deal', 'desks', '62 desks for the Tilbury depot')
  await button('NEXT').click()
  const waiting = page.getByRole('progressbar', { name: 'Loading' })
  await expect.element(waiting).toBeVisible()
  await button('Close').click()
  // Noted after the wizard has closed and before the reply arrives. The comparison with toBe then
  // demands the very same state, so the late reply may not have navigated.
  const open = navigator.state
  company.resolve(undefined)
  await expect.element(waiting).not.toBeInTheDocument()
  expect(navigator.state).toBe(open)
})

test('the lead’s money is not left out because the currencies could not be loaded', async () => {
  let isDown = true
  // The flag is read at each request, so setting it to false makes the next attempt succeed. A new
  // refusal is made each time because a response body can be read just once.
  const replies = { 'GET picklists/standard': () => (isDown ? refusal(503) : undefined) }
  await openWizard(['Deal'], { replies })
  await expect.element(button('Try again')).toBeVisible()
  isDown = false
  await button('Try again').click()
  // The estimated value was filled in from the lead, and such fields are out of sight until this
  // box is ticked.
  await page.getByLabelText('Show auto-mapped fields').click()
  await expect.element(page.getByRole('textbox', { name: 'Estimated Value' })).toHaveValue('222500')
})

test('a company that can not be asked for keeps the wizard where it is, until it can', async () => {
  let isDown = true
  const service = createService()
  const fetch = service.fetch
  service.fetch = async (message: Request, ...rest: []) =>
    isDown && /\/deals\/\d+$/.test(message.url) ? refusal(503) : fetch(message, ...rest)
  await openWizard(['Deal', 'Company'], { service })
  await pick('Deal', 'desks', '62 desks for the Tilbury depot')
  await button('NEXT').click()
  await expect.element(page.getByText('Something went wrong!')).toBeVisible()
  // The failed request must not move the wizard on. Pressing NEXT again is what repeats it, with
  // the picked deal still in place.
  await expect.element(tab('Deal')).toHaveAttribute('aria-selected', 'true')
  isDown = false
  await button('NEXT').click()
  await expect.element(card('Company')).toHaveTextContent('Copperfinch Freight')
})

test('what is missing or wrong is shown, also where the lead has filled it in unseen', async () => {
  const service = createService()
  const fetch = service.fetch
  service.fetch = async (message: Request, ...rest: []) => {
    const reply = await fetch(message, ...rest)
    // Only the lead's own details end this way; the conversion's address goes on with '/convert'
    // and is left as it is.
    if (!message.url.endsWith(`/leads/${LEAD}`)) return reply
    return Response.json({ ...(await reply.json()), companyWebsite: 'no address' })
  }
  await openWizard(['Company'], { service })
  await field('Company', 'Company Name*').fill('')
  await button('NEXT').click()
  // One error is the emptied name, the other the website that came from the lead and is no valid
  // address.
  await expect.element(page.getByText('2 errors found')).toBeVisible()
  // Nobody has ticked the box in this test. It has to tick itself, or the error in the website
  // would be counted but not seen.
  await expect.element(page.getByLabelText('Show auto-mapped fields')).toBeChecked()
  await field('Company', 'Company Name*').fill('Amaltas')
  await expect.element(page.getByText('1 error found')).toBeVisible()
  await button('Next error').click()
  await expect.element(field('Company', 'Website')).toHaveFocus()
  // Fills whatever has the focus, which shows that 'Next error' leads to a field that can be typed
  // in right away.
  await userEvent.fill(document.activeElement as Element, 'https://amaltas.example')
  await button('NEXT').click()
  await expect.element(edit).toBeVisible()
})

test('a refused conversion costs nothing that was typed', async () => {
  // One refusal for the first attempt; after that pop() gives undefined, and the second attempt is
  // expected to succeed.
  const answers = [refusal(400, '1', 'The owner may not own deals')]
  const { getConversions } = await openWizard(['Deal'], { replies: { [CONVERT]: () => answers.pop() } })
  await field('Deal', 'Deal Name*').fill('Thirty desks')
  await goOn(['Deal'])
  await button('CONVERT').last().click()
  await expect.element(page.getByText('The owner may not own deals')).toBeVisible()
  await edit.click()
  await expect.element(field('Deal', 'Deal Name*')).toHaveValue('Thirty desks')
  await button('NEXT').click()
  await button('CONVERT').last().click()
  await expect.element(heading('Lead successfully converted')).toBeVisible()
  // Both attempts were sent, the refused one and the one that went through.
  expect(getConversions()).toHaveLength(2)
})

test('a conversion whose reply is lost is not made twice', async () => {
  const service = createService()
  const replies = {
    // The service makes the conversion, but the wizard is told 504. It has to find out that the
    // lead is converted and show the result instead of sending the request again.
    async [CONVERT](message: Request) {
      await service.fetch(message)
      return refusal(504)
    },
  }
  const { getConversions } = await openWizard(['Contact'], { service, replies })
  await goOn(['Contact'])
  await button('CONVERT').last().click()
  await expect.element(heading('Lead successfully converted')).toBeVisible()
  await expect.element(card('Contact')).toHaveTextContent('Meera Krishnaswamy')
  expect(getConversions()).toHaveLength(1)
})

test('Back asks before what was typed is lost, as BACK does', async () => {
  await openWizard(['Deal'])
  // Nothing has been typed since the wizard opened, and the question is asked all the same. The
  // first way back is the navigator's, the second the wizard's own button.
  navigator.back()
  const question = page.getByText('Going back will lead to loss of your data')
  await expect.element(question).toBeVisible()
  await button('No').click()
  await expect.element(question).not.toBeInTheDocument()
  await expect.element(tab('Deal')).toBeVisible()
  await button('BACK').click()
  await button('Yes').click()
  // 'Yes' leads back to the choice of kinds, where the earlier choice is still ticked.
  await expect.element(page.getByRole('checkbox', { name: 'Deal' })).toBeChecked()
})
