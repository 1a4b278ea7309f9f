/*
 * Runs the app in a real browser and checks the panes of deals and of contacts that open from the
 * page of a record. A test starts the app, optionally with replies of its own for some requests,
 * looks up a record's id by its name, navigates to its page and then taps and reads as a user
 * would. A reply function that gives undefined leaves the request to the service, which is how a
 * test refuses or delays one request and lets the next one through. The app must be open before
 * ids are looked up or pages are navigated to.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { DealsRepository } from '../src/data/records/deals_repository'
import type { RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

// The size of the window and the time zone outlive a test, and some tests change them, so both are
// put back here for whichever test runs next.
afterEach(async () => {
  await page.viewport(390, 844)
  await travelTo()
})

/**
 * Method and path without the query. The same strings serve as keys of the replies and, for the
 * totals, to find a request among those that were sent.
 */
const TOTALS = 'GET deals/estimated-value'
const DEALS = 'POST search/deal'
const tab = (title: string) => page.getByRole('tab', { name: title })
/**
 * A locator looks its elements up anew at each use. That is why these can be constants made before
 * a page is open, and still hold after navigation.
 */
const rows = page.getByRole('feed').last().getByRole('article')
const button = (name: string) => page.getByRole('button', { name, exact: true })
const retry = button('Try again')
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
/**
 * Reads the rows as they are at this moment, without waiting for them. Tests therefore poll it
 * instead of comparing its result once.
 */
const namesOfRows = () => rows.elements().map((row) => row.getAttribute('aria-label'))

async function findId(kind: RecordKind, name: string) {
  // The large size keeps the record from being missed behind a first page of results. Deals and
  // companies are compared by `name`, people by first and last name with a space between. The name
  // has to exist, as the cast hides an undefined id.
  const { content } = await repositoryOf(kind).search({ size: 1000 })
  const found = content.find((record) =>
    'name' in record ? record.name === name : `${record.firstName} ${record.lastName}` === name,
  )
  return found?.id as number
}

/** Opens the deals or the contacts of a record. */
async function openPane(
  card: 'Deals' | 'Associated Contacts',
  kind: Exclude<RecordKind, 'task'>,
  name: string,
  options: Parameters<typeof openApp>[1] = {},
) {
  const sent = await openApp('home', options)
  const id = await findId(kind, name)
  navigator.open(`home/${kind}_details`, { id })
  // Only the beginning of the button's name is matched, so whatever follows the title of the card
  // doesn't matter.
  await page.getByRole('button', { name: new RegExp(`^${card}`) }).click()
  return { sent, id }
}

/** Renames a deal on its page. */
async function rename(former: string, name: string) {
  // Waiting for the former name makes sure that the deal's own page is there before its actions
  // are opened. The wait for the new one at the end means that callers can leave the page at once
  // without losing the change.
  await expect.element(heading(former)).toBeVisible()
  await button('Actions').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Edit' }).click()
  await page.getByLabelText('Name*').fill(name)
  await button('Save').click()
  await expect.element(heading(name)).toBeVisible()
}

test('a company shows its deals by how they have ended, with their numbers and their worth in the user’s currency', async () => {
  await openPane('Deals', 'company', 'Wattlebird Health')
  // The row below keeps the deal's own currency while the card converts it: AUD 76,500 at 58
  // rupees each make INR 4,437,000. Numbers of deals are padded to two digits.
  await expect.element(tab('Open Deals 01 INR 4,437,000')).toHaveAttribute('aria-selected', 'true')
  await expect
    .element(rows)
    .toHaveTextContent(/Waiting rooms in nine practices.*Estimated Value : AUD 76,500/)
  await expectAccessible()
  await tab('Won Deals 01 INR 1,154,200').click()
  await expect.element(rows).toHaveTextContent('Therapy rooms')
  await expect.element(page.getByRole('switch')).not.toBeInTheDocument()
  await tab('Lost Deals 01 INR 730,800').click()
  await expect.element(rows).toHaveTextContent('Staff lockers')
})

test('on a small phone, a large total is in one piece', async () => {
  await page.viewport(320, 568)
  // Only the open group is in the reply, and its value names no currency, yet the card must still
  // show INR.
  const total = { groupId: 'OPEN', numberOfDeals: 9, totalEstimatedValue: { value: 12_345_678_901 } }
  await openPane('Deals', 'company', 'Wattlebird Health', {
    replies: { [TOTALS]: () => Response.json([total]) },
  })
  await expect.element(tab('Open Deals 09 INR 12,345,678,901')).toBeVisible()
  // A range over the digits alone, from offset 4 after "INR ", has one rectangle per line that it
  // touches. One rectangle thus means that the number isn't broken, while a break between currency
  // and number would be allowed.
  const amount = page.getByText('INR 12,345,678,901').element().firstChild as Text
  const digits = document.createRange()
  digits.setStart(amount, 'INR '.length)
  digits.setEnd(amount, amount.length)
  expect(digits.getClientRects()).toHaveLength(1)
  for (const title of ['Open Deals', 'Won Deals', 'Lost Deals'])
    await expect.element(tab(title)).toBeInViewport({ ratio: 0.9 })
})

test('of three cards tapped in a row, the last one keeps its deals, however late the others come', async () => {
  // Holds the functions that let the delayed searches go on. Slowness starts only after the first
  // rows are there, so that the list holds just the searches of the three taps.
  const waiting: (() => void)[] = []
  let isSlow = false
  const replies = {
    [DEALS]: () =>
      isSlow ? new Promise<undefined>((resolve) => waiting.push(() => resolve(undefined))) : undefined,
  }
  await openPane('Deals', 'company', 'Wattlebird Health', { replies })
  await expect.element(rows).toHaveTextContent('Waiting rooms in nine practices')
  isSlow = true
  for (const [index, title] of ['Won Deals', 'Lost Deals', 'Open Deals'].entries()) {
    await tab(title).click()
    // The next card is tapped only when the search of this one has been sent, so the order of the
    // list is the order of the taps.
    await expect.poll(() => waiting).toHaveLength(index + 1)
  }
  // Reversed, the answers come for the open deals first, then the lost, then the won ones. The
  // last two belong to cards that are no longer selected, and must not replace the rows.
  for (const answer of waiting.reverse()) {
    answer()
    await expect.element(rows).toHaveTextContent('Waiting rooms in nine practices')
  }
  await expect.element(tab('Open Deals')).toHaveAttribute('aria-selected', 'true')
})

test('the switch brings deals without a pipeline into rows and totals, and its last turn counts', async () => {
  const slow: (() => void)[] = []
  const replies = {
    // Holds back only the first request for totals with the switch turned. The promise stores its
    // function at once, so the length is 1 from then on and later requests go through.
    [TOTALS]: ({ url }: Request) =>
      url.includes('Pipeline=true') && slow.length === 0
        ? new Promise<undefined>((resolve) => slow.push(() => resolve(undefined)))
        : undefined,
  }
  await openPane('Deals', 'company', 'Saltmarsh & Daughters', { replies })
  const pipelines = page.getByRole('switch', { name: 'Deals with pipeline' })
  await expect.element(tab('Open Deals 01 INR 861,400')).toBeVisible()
  await expect.poll(namesOfRows).toEqual(['Model-making tables'])
  await pipelines.click()
  await expect.poll(namesOfRows).toEqual(['Office for the new tenants', 'Model-making tables'])
  // The rows have come but their totals are still held back. The anchored pattern proves that the
  // card shows no total at all rather than the one from before the turn.
  await expect.element(tab('Open Deals')).toHaveTextContent(/^Open Deals$/)
  await pipelines.click()
  await expect.element(tab('Open Deals 01 INR 861,400')).toBeVisible()
  // Lets the held totals arrive after the switch has been turned back. They answer a question that
  // no longer counts, so the card has to keep 01 and INR 861,400.
  slow[0]?.()
  await expect.poll(namesOfRows).toEqual(['Model-making tables'])
  await expect.element(tab('Open Deals 01 INR 861,400')).toBeVisible()
  await pipelines.click()
  // The second deal adds INR 6,136,000 to the 861,400 of the first.
  await expect.element(tab('Open Deals 02 INR 6,997,400')).toBeVisible()
})

test('without totals the deals are there all the same, and the totals can be asked for again', async () => {
  // The first request takes the refusal out of the list. From the second on, `pop` gives undefined
  // and the service answers, so the retry succeeds.
  const answers = [refusal(500)]
  await openPane('Deals', 'company', 'Wattlebird Health', { replies: { [TOTALS]: () => answers.pop() } })
  await expect.element(rows).toHaveTextContent('Waiting rooms in nine practices')
  await expect.element(tab('Open Deals')).toHaveTextContent(/^Open Deals$/)
  await retry.click()
  await expect.element(tab('Open Deals 01 INR 4,437,000')).toBeVisible()
  await expect.element(retry).not.toBeInTheDocument()
})

test('deals that could not be loaded can be asked for again', async () => {
  const answers = [refusal(500)]
  await openApp('home', { replies: { [DEALS]: () => answers.pop() } })
  navigator.open('home/company_details', { id: await findId('company', 'Wattlebird Health') })
  await page.getByRole('button', { name: /^Deals/ }).click()
  await retry.click()
  await expect.element(rows).toHaveTextContent('Waiting rooms in nine practices')
})

test('the totals of a user whose currency the account doesn’t have are in the one that the service takes', async () => {
  // INR is missing from this list, so the app has no id to send as base currency. The reply names
  // currency 2, which the same list turns into USD.
  const currencies = { CURRENCY: [{ id: 2, name: 'USD' }], TIMEZONE: [] }
  const totals = [
    { groupId: 'OPEN', numberOfDeals: 12, totalEstimatedValue: { currencyId: 2, value: 1234.5 } },
  ]
  const { sent } = await openPane('Deals', 'company', 'Wattlebird Health', {
    replies: {
      'GET picklists/standard': () => Response.json(currencies),
      [TOTALS]: () => Response.json(totals),
    },
  })
  await expect.element(tab('Open Deals 12 USD 1,234.5')).toBeVisible()
  expect(sent.find(({ request }) => request === TOTALS)?.query).not.toHaveProperty('baseCurrencyId')
})

test('a deal that is renamed and lost moves to the other card, with its new name and its worth', async () => {
  await openPane('Deals', 'contact', 'Priscilla Nguyen-Hartley')
  await expect.element(tab('Lost Deals 01 INR 730,800')).toBeVisible()
  await rows.getByRole('button').click()
  await rename('Waiting rooms in nine practices', 'Nine waiting rooms')
  await page.getByRole('button', { name: /Quote sent/ }).click()
  await button('Close Deal').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByText('Deal Lost').click()
  await dialog.getByRole('button', { name: 'Close Deal' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
  history.back()
  await expect.element(page.getByText('No deals yet!')).toBeVisible()
  await expect.element(tab('Open Deals 00 INR 0')).toBeVisible()
  // The lost deals were worth INR 730,800, and the moved one brings its 4,437,000, which makes
  // 5,167,800. The open card is down to zero at the same time.
  await tab('Lost Deals 02 INR 5,167,800').click()
  await expect.poll(namesOfRows).toEqual(['Nine waiting rooms', 'Staff lockers'])
})

test('who comes back from one of many deals finds it changed, at the same place', async () => {
  await openApp('home')
  const id = await findId('company', 'Wattlebird Health')
  const deals = new DealsRepository()
  // Forty deals, enough to need scrolling, and without a pipeline. The switch has to be turned
  // below before they are listed.
  for (let number = 10; number < 50; number++)
    await deals.save({
      name: `Chair ${number}`,
      company: { id },
      estimatedValue: { currencyId: 1, value: 1000 - number },
    })
  navigator.open('home/company_details', { id })
  await page.getByRole('button', { name: /^Deals/ }).click()
  await page.getByRole('switch').click()
  const row = (name: string) => page.getByRole('article', { name, exact: true })
  // Each round scrolls to the last row so that more are loaded, until Chair 42 exists. `query`
  // gives null instead of throwing while it doesn't. Centring it brings its neighbour into view
  // too.
  await expect
    .poll(() => {
      rows.elements().at(-1)?.scrollIntoView()
      const found = row('Chair 42').query()
      found?.scrollIntoView({ block: 'center' })
      return found
    })
    .not.toBeNull()
  // The neighbour is measured because it keeps its name while Chair 42 loses its own. With zero
  // digits, `toBeCloseTo` allows less than half a pixel of difference.
  const place = () => row('Chair 43').element().getBoundingClientRect().top
  await expect.element(row('Chair 43')).toBeInViewport()
  const before = place()
  await row('Chair 42').getByRole('button').click()
  await rename('Chair 42', 'Stool')
  history.back()
  await expect.element(row('Stool')).toBeInViewport()
  await expect.poll(place).toBeCloseTo(before, 0)
})

test.each(['Asia/Kolkata', 'America/New_York'])(
  'a deal closes on the day that was chosen, in %s',
  async (zone) => {
    await travelTo(zone)
    await openApp('home')
    // Midnight in Kolkata is 18:30 UTC on 6 March, and in New York 05:00 UTC on 7 March. A date
    // read in UTC would be a day early in the first zone, so the two together show that the user's
    // zone is used.
    const midnight = Temporal.PlainDate.from('2027-03-07').toZonedDateTime(zone).toInstant().toString()
    const deals = new DealsRepository()
    const id = await findId('deal', 'Waiting rooms in nine practices')
    // The details are spread first so that the edit carries the whole deal and differs only in its
    // closing day.
    await deals.edit(id, { ...(await deals.getDetails(id)), estimatedClosureOn: midnight })
    navigator.open('home/company_details', { id: await findId('company', 'Wattlebird Health') })
    await page.getByRole('button', { name: /^Deals/ }).click()
    await expect.element(rows).toHaveTextContent('Estimated Closure Date : 07 Mar 2027')
  },
)

test.each([
  ['company', 'Wattlebird Health'],
  ['deal', 'Waiting rooms in nine practices'],
] as const)('a %s shows its contacts, and on demand only the stakeholders', async (kind, name) => {
  await openPane('Associated Contacts', kind, name)
  await expect.element(heading('Contacts (3)')).toBeVisible()
  await expect
    .element(rows.first())
    .toHaveTextContent(/Nguyen-Hartley.*Designation : Practice Director.*Department : Management/)
  await expectAccessible()
  await page.getByRole('switch', { name: 'Show only stakeholders' }).click()
  await expect.element(heading('Contacts (1)')).toBeVisible()
  await expect.poll(namesOfRows).toEqual(['Priscilla Nguyen-Hartley'])
  await page.getByRole('switch').click()
  await expect.element(heading('Contacts (3)')).toBeVisible()
})

test('a deal without contacts says so', async () => {
  await openPane('Associated Contacts', 'deal', 'Furniture for a pop-up gallery')
  await expect.element(heading('Contacts (0)')).toBeVisible()
  await expect.element(page.getByText("You've got no associated Contact with this Deal")).toBeVisible()
})

test('the keys lead from card to card, and through the rows', async () => {
  await openPane('Deals', 'company', 'Copperfinch Freight')
  // Both rows have to be there before any key is pressed, since the last one is to be the second.
  await expect.poll(() => rows.elements().length).toBe(2)
  await userEvent.keyboard('{Tab}{Tab}')
  await expect.element(tab('Open Deals')).toHaveFocus()
  // The arrow only moves the focus, and Enter selects the card. From the card, two tabs then lead
  // to the first row, and the arrow down to the next.
  await userEvent.keyboard('{ArrowRight}{Enter}')
  await expect.element(tab('Won Deals')).toHaveAttribute('aria-selected', 'true')
  await userEvent.keyboard('{ArrowLeft}{Enter}')
  await expect.poll(() => rows.elements().length).toBe(2)
  await userEvent.keyboard('{Tab}{Tab}{ArrowDown}')
  await expect.element(rows.last().getByRole('button')).toHaveFocus()
})
