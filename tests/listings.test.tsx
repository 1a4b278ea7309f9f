/*
 * Checks the listings of contacts, companies and deals in the running app: what a row says,
 * search, smart lists, opening a record and adding one. openListing starts the app at home and
 * goes through the drawer to a listing; choose does the second step alone, for tests that switch.
 * Where exact content matters, a test replaces the reply of one search request, and otherwise it
 * relies on the records that openApp provides. The time zone is put back after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'
import { travelTo } from './travel_to'

/**
 * These words are used both to find the button in the drawer and as the name of the feed, so they
 * must match the labels on screen.
 */
type Kinds = 'Contacts' | 'Companies' | 'Deals'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const title = page.getByRole('heading', { level: 1 })
const rows = page.getByRole('feed').getByRole('article')
const row = (name: string) => page.getByRole('article', { name, exact: true })

afterEach(() => travelTo())

/**
 * The options go on to openApp unchanged. The record of requests comes back for tests that check
 * what was asked for.
 */
async function openListing(kinds: Kinds, options?: Parameters<typeof openApp>[1]) {
  const sent = await openApp('home', options)
  await choose(kinds)
  return sent
}

async function choose(kinds: Kinds) {
  await button('open drawer').click()
  await page.getByRole('navigation').getByRole('button', { name: kinds }).click()
  // The drawer has to be gone before the test taps anything, and the feed must bear the new name,
  // or rows of the former listing could be read.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(page.getByRole('feed', { name: kinds })).toBeVisible()
}

// The text of a row comes without breaks between its lines, so one line runs into the next. Ids,
// dates and counts that may vary are left as patterns.
test.each<[Kinds, string, RegExp]>([
  [
    'Contacts',
    'Imogen Adeyemi',
    /^Imogen Adeyemi#\d+Company : Copperfinch FreightDesignation : Head of Facilities\w+\d+ deals$/,
  ],
  ['Companies', 'Copperfinch Freight', /^Copperfinch FreightIndustry : Logistics$/],
  [
    'Deals',
    '62 desks for the Tilbury depot',
    /^62 .* depot#\d+Company : Copperfinch FreightProduct : Rise deskEstimated Value : GBP 41,850Estimated Closure Date : \d\d \w{3} \d{4}\w+Quote sent$/,
  ],
])('%s are listed, each with what matters most of it', async (kinds, name, content) => {
  await openListing(kinds)
  await expect.element(row(name)).toHaveTextContent(content)
  await expectAccessible()
})

/**
 * Records refer to a company by id and its name is found here. Id 5 has a name and id 6 has none,
 * which leads to a row without a company line.
 */
const metaData = { idNameStore: { company: { 5: 'Copperfinch Freight' } } }

// Read '#71 deal' as '#7' followed by '1 deal'. A deal value without a currency is still shown, as
// '1,200.5'.
test.each<[Kinds, string, object, string]>([
  ['Contacts', 'contact', { id: 7 }, '#7No deals'],
  ['Contacts', 'contact', { id: 7, company: 6, associatedDeals: [1] }, '#71 deal'],
  ['Contacts', 'contact', { id: 7, company: 5 }, '#7Company : Copperfinch FreightNo deals'],
  ['Companies', 'company', { id: 7, name: 'Lumen' }, 'Lumen'],
  ['Deals', 'deal', { id: 7, name: 'Lamps' }, 'Lamps#7L'],
  ['Deals', 'deal', { id: 7, estimatedValue: { value: 1200.5 } }, '#7Estimated Value : 1,200.5'],
])('%s have no lines for what is not known: %s %o', async (kinds, kind, record, content) => {
  const reply = () => Response.json({ content: [record], metaData })
  await openListing(kinds, { replies: { [`POST search/${kind}`]: reply } })
  // Anchored at both ends, so any extra line makes it fail. The content goes into the pattern as
  // it is: a row with brackets or a plus sign would need them escaped.
  await expect.element(rows.first()).toHaveTextContent(new RegExp(`^${content}$`))
})

test('stakeholders are marked among the contacts', async () => {
  // The second contact lacks the property altogether, and that must count as not being a
  // stakeholder.
  const content = [
    { id: 1, lastName: 'Ek', stakeholder: true },
    { id: 2, lastName: 'Abebe' },
  ]
  await openListing('Contacts', { replies: { 'POST search/contact': () => Response.json({ content }) } })
  await expect.element(row('Ek').getByRole('img', { name: 'Stakeholder' })).toBeVisible()
  await expect.element(row('Abebe').getByRole('img')).not.toBeInTheDocument()
})

// 18:30 UTC is exactly midnight in Calcutta, five and a half hours ahead, so the 7th has begun
// there. In Los Angeles it is 11:30 on the 6th.
test.each([
  ['Asia/Calcutta', '07 Apr 2027'],
  ['America/Los_Angeles', '06 Apr 2027'],
])('in %s a deal closes on the day that it is there', async (zone, day) => {
  // The zone is set before the app starts, so that everything it formats uses it.
  await travelTo(zone)
  const content = [{ id: 1, estimatedClosureOn: '2027-04-06T18:30:00.000Z' }]
  await openListing('Deals', { replies: { 'POST search/deal': () => Response.json({ content }) } })
  await expect.element(rows.first()).toHaveTextContent(`Estimated Closure Date : ${day}`)
})

test('deals are listed before the names of their currencies are known', async () => {
  const currencies = Promise.withResolvers<undefined>()
  await openListing('Deals', { replies: { 'GET picklists/standard': () => currencies.promise } })
  // 'GBP' would stand between the colon and the number, so this text matches only while the
  // currency is unknown.
  await expect.element(rows.first()).toHaveTextContent('Estimated Value : 41,850')
  currencies.resolve(undefined)
  await expect.element(rows.first()).toHaveTextContent('Estimated Value : GBP 41,850')
})

// The keys are words from the hint of the search, the values a part of what the named record holds
// in that field.
test.each<[Kinds, string, Record<string, string>]>([
  [
    'Contacts',
    'Fiona Abernethy',
    {
      Name: 'Abernethy',
      Phone: '+44131',
      Email: 'fiona.abernethy@',
      Company: 'Quillwood',
      Department: 'Management',
      Designation: 'Dean',
    },
  ],
  [
    'Companies',
    'Tallow & Tin Lantern Works',
    { Name: 'Lantern', 'Business type': 'Customer', Phone: '+1312', Email: 'office@tallow' },
  ],
  [
    'Deals',
    'Map room',
    { Name: 'Room', Company: 'Cartographers', Contact: 'Wrenfield', Stage: 'First talk' },
  ],
])('%s are found by all that the search promises', async (kinds, name, texts) => {
  await openListing(kinds)
  for (const [promise, text] of Object.entries(texts)) {
    await button('Search').click()
    await expect.element(page.getByText(new RegExp(`Search by .*${promise}`))).toBeVisible()
    // Joins the first word of the name with the text, for example 'Fiona +44131'. Both must be
    // matched, and a single row may remain.
    await page.getByRole('searchbox').fill(`${name.split(' ')[0]} ${text}`)
    await userEvent.keyboard('{Enter}')
    await expect.element(row(name)).toBeVisible()
    await expect.element(rows).toHaveLength(1)
    await button('Clear search').click()
    // A second row shows that the whole list is back before the next search begins.
    await expect.element(rows.nth(1)).toBeVisible()
  }
})

test('who knows no deals reads nothing of them among the contacts, and adds what they may', async () => {
  await openListing('Contacts', { email: 'lena@example.com' })
  await expect.element(button('Add Contact')).toBeVisible()
  // elements() looks once and does not wait. The check therefore comes after the button is
  // visible, or it could pass on a page that is still empty.
  expect(page.getByText(/deals?$/).elements()).toEqual([])
  await choose('Companies')
  expect(button('Add Company').elements()).toEqual([])
})

test.each<[Kinds, string, string]>([
  ['Contacts', 'All contacts', 'Stakeholders'],
  ['Deals', 'Open Deals', 'All Deals'],
])('%s begin with %s, and offer other smart lists', async (kinds, first, other) => {
  await openListing(kinds)
  await expect.element(title).toHaveTextContent(first)
  // The total stands in the raised figure within the title. That it changes shows that the list
  // was replaced, not just its name.
  const total = () => title.element().querySelector('sup')?.textContent
  const before = total()
  await title.click()
  await button(other).click()
  await expect.element(title).toHaveTextContent(other)
  await expect.element(rows.first()).toBeVisible()
  expect(total()).not.toBe(before)
})

test('companies have no smart lists', async () => {
  const sent = await openListing('Companies')
  await expect.element(title).toHaveTextContent('All companies')
  expect(button(/All companies/).elements()).toEqual([])
  // The app starts on the leads, whose smart lists may be asked for. A request for those of
  // another kind must not appear.
  expect(
    sent.filter(({ request, query }) => /^GET search-lists/.test(request) && query.entityType !== 'LEAD'),
  ).toEqual([])
})

test.each<[Kinds, string]>([
  ['Contacts', 'Imogen Adeyemi'],
  ['Companies', 'Copperfinch Freight'],
  ['Deals', '62 desks for the Tilbury depot'],
])('%s open on a tap, and Back leads to the list', async (kinds, name) => {
  await openListing(kinds)
  await row(name).getByRole('button').click()
  await expect.element(page.getByRole('heading', { name })).toBeVisible()
  // Goes through the browser's history, as the Back button of a phone does.
  history.back()
  await expect.element(row(name)).toBeVisible()
})

test.each<[Kinds, string, string]>([
  ['Contacts', 'Add Contact', 'Last Name*'],
  ['Companies', 'Add Company', 'Company Name*'],
  ['Deals', 'Add Deal', 'Deal Name*'],
])('%s are added, and the new one comes first', async (kinds, add, label) => {
  await openListing(kinds)
  await button(add).click()
  // The one field filled in is the one marked with a star, so it has to be enough for saving.
  await page.getByLabelText(label).fill('Lantern')
  await button('Save').click()
  await expect.element(rows.first()).toHaveTextContent(/^Lantern/)
})
