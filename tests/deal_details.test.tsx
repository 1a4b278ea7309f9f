/*
 * Checks the page of a single deal and its info pane against the service that openApp provides.
 * Nearly everything starts with openDeal, which finds a deal by name, may change it through the
 * repository, and then navigates to it. Replies given to openApp stand in for single requests,
 * such as refused companies or narrower permissions. The pane is read either by its texts or,
 * through getSections, as a table of labels and values.
 */
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { DealsRepository } from '../src/data/records/deals_repository'
import type { Entity } from '../src/data/records/records_repository'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

// One test moves to another time zone. The call without a zone follows every test, so the others
// don't inherit it.
afterEach(() => travelTo())

const DESKS = '62 desks for the Tilbury depot'
const button = (name: string | RegExp) => page.getByRole('button', { name })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const pane = page.getByRole('region', { name: 'Deal Info' })

interface Change {
  change?: (deal: Entity) => Entity
}

/** Opens a deal by its name, after some values of it were changed. */
async function openDeal(name: string, { change, ...options }: AppOptions & Change = {}) {
  const sent = await openApp('home', options)
  const deals = new DealsRepository()
  // Looks the id up by name, with a page size meant to hold all deals at once. The cast assumes
  // that the name exists; a misspelt one ends up as an undefined id in the next call.
  const id = (await deals.search({ size: 1000 })).content.find((deal) => deal.name === name)?.id as number
  const deal = await deals.getDetails(id)
  // Sends the whole deal with the changed values laid over it, so a change needs to name just the
  // fields it is about.
  if (change) await deals.edit(id, { ...deal, ...change(deal) })
  // Empties the array in place, because openApp goes on adding to this very array. What it holds
  // later are the requests of the page, without those of the preparation.
  sent.length = 0
  navigator.open('home/deal_details', { id })
  await expect.element(heading(name)).toBeVisible()
  // The deal is returned as it was before the change.
  return { sent, deal }
}

/** The values below their labels, by the heading of their section. */
function getSections() {
  // Pairs each dt with the element right after it. Sections are keyed by their h2, so two with the
  // same heading would collapse into the later one.
  const sections = pane.element().querySelectorAll('section')
  return Object.fromEntries(
    [...sections].map((section) => [
      section.querySelector('h2')?.textContent,
      Object.fromEntries(
        [...section.querySelectorAll('dt')].map((label) => [
          label.textContent,
          label.nextElementSibling?.textContent,
        ]),
      ),
    ]),
  )
}

test('a deal says whose it is, for which company, what it is worth, and how many contacts it has', async () => {
  await openDeal(DESKS)
  await expect.element(page.getByText('Company : Copperfinch Freight')).toBeVisible()
  await expect.element(page.getByText('Estimated Value : GBP 41,850')).toBeVisible()
  await expect.element(page.getByText(/^Deal Owner : /)).toBeVisible()
  await expect.element(button(/^Fit-outs/)).toBeVisible()
  await expect.element(button('Associated Contacts 3 Contacts')).toBeVisible()
  await expect.element(button('Actions')).toBeVisible()
  await expectAccessible()
})

// Zero takes the singular here, as one does; the test above has the plural for three.
test.each([
  [0, '0 Contact'],
  [1, '1 Contact'],
])('%i of its contacts are counted as "%s"', async (count, counted) => {
  const change = (deal: Entity) => ({
    associatedContacts: (deal.associatedContacts as Entity[]).slice(0, count),
  })
  await openDeal(DESKS, { change })
  await expect.element(button(`Associated Contacts ${counted}`)).toBeVisible()
})

test('who may neither read contacts nor change deals gets no card and no button for that', async () => {
  const permissions = [{ name: 'deal', action: { read: true, readAll: true } }]
  await openDeal(DESKS, { replies: { 'GET users/me/permissions': () => Response.json(permissions) } })
  // Waits for a card that this user may see. Without it, the two checks for absence would pass on
  // a page that has not loaded yet.
  await expect.element(button(/^Deal Info/)).toBeVisible()
  await expect.element(button(/^Associated/)).not.toBeInTheDocument()
  await expect.element(button('Actions')).not.toBeInTheDocument()
})

test('the info page tells of the deal, its company and its product', async () => {
  const { sent } = await openDeal('Workshop benches')
  await button(/^Deal Info/).click()
  await expect.element(pane.getByText('GBP 18,240')).toBeVisible()
  // Sets the other details apart, since they are checked for one label only. The remaining
  // sections must match exactly, so an extra section or label fails the test.
  const { 'Other Details': others, ...sections } = getSections()
  expect(sections).toEqual({
    'General Information': {
      'Deal Owner': expect.stringMatching(/\w/),
      'Estimated Value': 'GBP 18,240',
      'Actual Value': 'GBP 17,328',
      'Estimated Closure Date': expect.stringMatching(/^\d\d\/\d\d\/\d{4}$/),
      'Actual Closure Date': expect.stringMatching(/^\d\d\/\d\d\/\d{4} at \d+:\d\d [AP]M$/),
    },
    'Company Information': {
      Company: 'Quillwood School of Design',
      Industry: 'Education',
      Website: 'https://www.quillwood-school-of.example',
    },
    'Product Information': {
      Product: 'Forge workbench',
      Price: 'INR 38600',
      Description: 'Carries 400 kg, with a vice at either end.',
    },
    Source: { Campaign: expect.any(String), Source: expect.any(String) },
  })
  expect(others).toHaveProperty('Insured By')
  await expectAccessible()
  // The info page and the page before it must share one request for the layout.
  expect(sent.filter(({ request }) => request === 'GET deals/layout')).toHaveLength(1)

  await pane.getByRole('button', { name: 'Forge workbench' }).click()
  await expect.element(page.getByRole('dialog', { name: 'Products and services (1)' })).toBeVisible()
})

// The deal closes at 20:00 UTC on 6 May. Calcutta is 5:30 ahead, which makes it 01:30 on 7 May;
// New York is 4 hours behind in May, which makes it 16:00 on 6 May. Days come before months in the
// result.
test.each([
  ['Asia/Calcutta', '07/05/2026'],
  ['America/New_York', '06/05/2026'],
])('in %s, a deal closes on %s', async (zone, day) => {
  // The zone is set before the app opens, so that nothing is formatted in the former one.
  await travelTo(zone)
  await openDeal(DESKS, { change: () => ({ estimatedClosureOn: '2026-05-06T20:00:00.000Z' }) })
  await button(/^Deal Info/).click()
  await expect.element(pane.getByText(day)).toBeVisible()
})

test.each([403, 404])(
  'a company and a product that are refused with %i leave the rest of the deal',
  async (status) => {
    const replies: AppOptions['replies'] = { 'GET products/': () => refusal(status) }
    const { deal } = await openDeal(DESKS, { replies })
    // The id of the company is known only once the deal was read, so this reply is added to the
    // same object afterwards. It works because the info page asks for the company after the click
    // below.
    replies[`GET companies/${(deal.company as Entity).id}`] = () => refusal(status)
    await button(/^Deal Info/).click()
    await expect.element(pane.getByText('GBP 41,850')).toBeVisible()
    // Refused values keep their labels and show this text instead.
    const none = '_ _ _ _'
    expect(getSections()).toMatchObject({
      'Company Information': { Company: none, Industry: none, Website: none },
      'Product Information': { Product: none, Price: none, Description: none },
      'Other Details': expect.anything(),
    })
  },
)

test('an info page that could not be loaded can be asked for again', async () => {
  // The first request takes the refusal out of the array. Later ones get undefined from the empty
  // array, which leaves the reply to the service.
  const answers = [refusal(500)]
  await openDeal(DESKS, { replies: { 'GET products/': () => answers.pop() } })
  await button(/^Deal Info/).click()
  await button('Try again').click()
  await expect.element(pane.getByText('Copperfinch Freight')).toBeVisible()
})

test('the info page follows a deal that gets another company', async () => {
  await openDeal(DESKS)
  await button(/^Deal Info/).click()
  await expect.element(pane.getByText('Copperfinch Freight')).toBeVisible()
  // The edit is made while the info page is open, so the pane has to notice it without being
  // opened again.
  await button('Actions').click()
  await button('Edit').click()
  const company = page.getByRole('combobox', { name: 'Company' })
  await company.fill('Juniper')
  await page.getByRole('option', { name: 'Juniper Halt Hotels' }).click()
  await button('Save').click()
  await expect.element(pane.getByText('Juniper Halt Hotels')).toBeVisible()
  // The industry belongs to the company and not to the deal, so it shows that the new company's
  // details were loaded, and not just its name replaced.
  await expect.element(pane.getByText('Hospitality')).toBeVisible()
  await expect.element(pane.getByText('Copperfinch Freight')).not.toBeInTheDocument()
})
