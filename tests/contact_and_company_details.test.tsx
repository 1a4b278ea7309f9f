/*
 * Opens the detail pages of contacts and companies and checks their key facts, the panes behind
 * their cards, what each user may do, and what happens when a request fails. `openRecord` prepares
 * the data through the repository before the page opens, then empties the log of requests and
 * waits for the Back button. Tests that look for something absent first wait for something that
 * must be there, since everything is absent before the page has loaded. The tests of double taps
 * share a clock that only moves forward.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { SALUTATIONS } from '../service/records/pick_lists'
import { navigator } from '../src/core/navigation/navigator'
import type { Entity } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

// One test sets a time zone. Doing this in a hook means it also runs when that test fails halfway.
afterEach(() => travelTo())

const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Matches only the start of the name, because a card's name goes on with its content, such as the
 * date of the last update. The text becomes a pattern unescaped, so it must hold no special
 * characters.
 */
const card = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })

/** The value below a label. */
const valueBelow = (label: string) =>
  page
    .getByRole('term')
    .filter({ hasText: new RegExp(`^${label}$`) })
    .element().nextElementSibling

/** Opens the page of the contact or company that was changed last, with these values. */
async function openRecord(
  kind: 'contact' | 'company',
  values: Entity = {},
  options: Parameters<typeof openApp>[1] = {},
) {
  const sent = await openApp('home', options)
  const records = repositoryOf(kind)
  const { id = 0 } = (await records.search()).content[0] ?? {}
  // The edit sends the complete details with `values` laid over them. A key set to `undefined`
  // still overwrites the stored value, which is how tests take a field away. Without any values
  // the record is left as it is.
  if (Object.keys(values).length) await records.edit(id, { ...(await records.getDetails(id)), ...values })
  // Empties the array in place: the app goes on writing to this very array, and the caller gets it
  // without the requests of the preparation.
  sent.length = 0
  navigator.open(`home/${kind}_details`, { id })
  await expect.element(button('Back')).toBeVisible()
  return { id, sent }
}

test('a contact shows who it is, and all values by the sections of the layout', async () => {
  // The contact stores the id of a salutation, so the id is looked up by the name that the heading
  // is to show.
  const salutation = SALUTATIONS.find(({ displayName }) => displayName === 'Dr')?.id
  await openRecord('contact', { salutation, stakeholder: true })
  await expect.element(heading('Dr. Imogen Adeyemi')).toBeVisible()
  await expect.element(page.getByText('Stakeholder', { exact: true })).toBeVisible()
  await expect.element(page.getByText('Company : Copperfinch Freight')).toBeVisible()
  await expect.element(page.getByText(/^Contact Owner : /)).toBeVisible()
  await expect.element(card('Contact Info')).toHaveTextContent(/Last updated on \d\d-\w{3}-\d{4}/)
  await expectAccessible()
  await card('Contact Info').click()
  await expect.element(heading('Other Details')).toBeVisible()
  // `valueBelow` reads the page once and fails if the label is not there yet, so the first use
  // after opening a pane is polled.
  await expect.poll(() => valueBelow('Company')).toHaveTextContent('Copperfinch Freight')
  await expectAccessible()
})

// `after` is in milliseconds and `away` in pixels from the first tap. Only a tap that is both soon
// and near is swallowed: 200 ms at 10 px is, but 400 ms at 10 px and 200 ms at 40 px are heard.
test.each([
  ['the second half of a double tap does nothing in it', { after: 200, away: 10 }, false],
  ['a later tap in the same place is heard', { after: 400, away: 10 }, true],
  ['a quick tap somewhere else is heard', { after: 200, away: 40 }, true],
])('a tap on a card opens its pane, and %s', async (_, second, isHeard) => {
  await openRecord('contact')
  await expect.element(card('Deals')).toBeVisible()
  // The first tap lands at 0 px, and a full second after the last tap of the test before, so it
  // cannot count as a second half itself.
  tap(card('Deals').element(), { after: 1000, away: 0 })
  const withPipeline = page.getByRole('switch', { name: 'Deals with pipeline' })
  await expect.element(withPipeline).toBeChecked()
  tap(withPipeline.element(), second)
  const isChecked = () => (withPipeline.element() as HTMLInputElement).checked
  // The switch starts out checked, so a tap that is heard turns it off and one that is swallowed
  // leaves it on.
  await expect.poll(isChecked).toBe(!isHeard)
})

/**
 * Shared by all tests here and never reset, so that every simulated tap is later than the one
 * before.
 */
let clock = 0

/** A finger's tap, as phones tell of it: `detail` is 1 however fast it follows another. */
function tap(target: Element, { after, away }: { after: number; away: number }): void {
  clock += after
  const options = { bubbles: true, cancelable: true, clientX: away }
  // `timeStamp` is a read-only getter of the event's prototype. Defining it on the event itself
  // hides that getter, so the code under test sees the simulated clock and no test has to wait.
  for (const event of [
    new PointerEvent('pointerdown', { ...options, pointerType: 'touch' }),
    new MouseEvent('click', { ...options, detail: 1 }),
  ])
    target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: clock }))
}

test('a contact with hardly a value has no empty lines', async () => {
  // With first name and salutation gone, the heading has to be exactly "Ek", without a leftover
  // dot.
  const nobody = { firstName: undefined, lastName: 'Ek', salutation: undefined, company: undefined }
  await openRecord('contact', { ...nobody, stakeholder: false })
  await expect.element(heading('Ek')).toBeVisible()
  await expect.element(page.getByText(/^Contact Owner : /)).toBeVisible()
  // The owner line above shows that the values have arrived; only then does it mean something that
  // these words are missing.
  await expect.element(page.getByRole('main')).not.toHaveTextContent(/Company|Stakeholder/)
})

test('a company shows its key facts, and all values in five sections', async () => {
  await travelTo('Asia/Calcutta')
  const links: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    links.push(this.href)
  })
  await openRecord('company', {
    name: 'Copperfinch Freight',
    annualRevenue: { currencyId: 1, value: 25000 },
    website: 'https://copperfinch.example',
    facebook: undefined,
  })
  await expect.element(heading('Copperfinch Freight')).toBeVisible()
  await expect.element(page.getByText('Annual Revenue : INR 25,000')).toBeVisible()
  await expect.element(page.getByRole('listitem').nth(1)).toHaveTextContent('Annual Revenue INR 25,000')
  await card('Website').click()
  // `href` gives the address as the browser resolves it, hence the slash at the end that the
  // stored website lacks.
  await expect.poll(() => links).toEqual(['https://copperfinch.example/'])
  await expectAccessible()

  await button('View more details').click()
  const pane = page.getByRole('region', { name: 'Company Info' })
  await expect.element(pane.getByRole('heading', { name: 'Internals' })).toBeVisible()
  // The title of the pane is a heading too, so five sections make six entries.
  expect(
    pane
      .getByRole('heading')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(['Company Info', 'General Information', 'Communication', 'Location', 'Social', 'Internals'])
  await expect.element(pane.getByRole('term')).toHaveLength(22)
  // Polled because the currency's name has a source of its own: when the standard pick lists are
  // refused, as in a test below, the amount stands without "INR".
  await expect.poll(() => valueBelow('Annual Revenue')).toHaveTextContent('INR 25,000')
  expect(valueBelow('Country')).toHaveTextContent('United Kingdom')
  // The field was cleared above. The pane keeps the label and shows this placeholder, where the
  // page itself drops the line.
  expect(valueBelow('Facebook')).toHaveTextContent('_ _ _ _')
  expect(valueBelow('Updated By')).toHaveTextContent('Asha Rao')
  // Fits a text such as "6th May 2026 at 4:05 PM".
  expect(valueBelow('Updated At')).toHaveTextContent(/^\d+\w\w \w{3} \d{4} at \d+:\d\d [AP]M$/)
  await expectAccessible()
})

test('a company without values says so, and its website is no button', async () => {
  const nothing = { industry: undefined, annualRevenue: undefined, website: undefined }
  await openRecord('company', { ...nothing, numberOfEmployees: undefined, businessType: undefined })
  const facts = page.getByRole('listitem')
  await expect.element(facts.first()).toHaveTextContent('Company Size _ _ _ _')
  // Five values are cleared, and four list items show the placeholder. The lines written with a
  // colon disappear altogether.
  await expect.element(facts.filter({ hasText: '_ _ _ _' })).toHaveLength(4)
  await expect.element(card('Website')).not.toBeInTheDocument()
  await expect.element(page.getByText(/^(Industry|Annual Revenue) :/)).not.toBeInTheDocument()
})

test('a company opens without the names of currencies', async () => {
  // Only the name of the currency is lost by this refusal: the page still opens and shows the
  // plain amount.
  const replies = { 'GET picklists/standard': () => refusal(500) }
  await openRecord('company', { annualRevenue: { currencyId: 1, value: 25000 } }, { replies })
  await expect.element(page.getByText('Annual Revenue : 25,000')).toBeVisible()
})

test('the labels of a company can be asked for again', async () => {
  // The handler may use `refusals` before its declaration, because it runs only when a request
  // comes in. The first request takes the 500; after that `pop` gives undefined and the labels
  // arrive as usual.
  const replies = { 'GET companies/layout/list': () => refusals.pop() }
  const refusals = [refusal(500)]
  await openRecord('company', {}, { replies })
  await button('View more details').click()
  await button('Try again').click()
  await expect.element(page.getByRole('term').first()).toHaveTextContent('Company Name')
})

const CONTACT_CARDS = ['Deals', 'Contact Info']
const COMPANY_CARDS = ['Associated Contacts', 'Deals']

test.each<[string, 'contact' | 'company', cards: string[], mayAct: boolean]>([
  ['asha', 'contact', CONTACT_CARDS, true],
  ['lena', 'contact', ['Contact Info'], true],
  ['asha', 'company', COMPANY_CARDS, true],
  ['lena', 'company', ['Associated Contacts'], false],
  // He may change his own companies, but this is not one of them.
  ['ravi', 'company', COMPANY_CARDS, false],
])('%s finds on a %s what the user may do', async (user, kind, cards, mayAct) => {
  await openRecord(kind, {}, { email: `${user}@example.com` })
  for (const name of cards) await expect.element(card(name)).toBeVisible()
  // All the cards not listed for this user must be missing. This comes after the loop that waits
  // for the listed ones, as no card exists before the page has loaded.
  for (const name of [...CONTACT_CARDS, ...COMPANY_CARDS].filter((name) => !cards.includes(name)))
    await expect.element(card(name)).not.toBeInTheDocument()
  await expect.element(button('Actions')).toHaveLength(mayAct ? 1 : 0)
})

test.each([
  ['contact', 'Deals'],
  ['company', 'Deals'],
  ['company', 'Associated Contacts'],
] as const)('on a %s, Back leads from %s to the cards', async (kind, name) => {
  await openRecord(kind)
  await card(name).click()
  // The pane takes the place of the cards, so their return after `history.back()` shows that Back
  // closed the pane and did not leave the record.
  await expect.element(card(name)).not.toBeInTheDocument()
  history.back()
  await expect.element(card(name)).toBeVisible()
})

test('a renamed company stands on its own page and on those of its contacts', async () => {
  await openRecord('contact')
  await expect.element(page.getByText('Company : Copperfinch Freight')).toBeVisible()
  // Asks for up to 100 companies, as the one to be renamed need not be on a first page of the
  // usual size.
  const companies = (await repositoryOf('company').search({ size: 100 })).content as {
    id: number
    name: string
  }[]
  const id = companies.find(({ name }) => name === 'Copperfinch Freight')?.id ?? 0
  navigator.open('home/company_details', { id })
  await expect.element(heading('Copperfinch Freight')).toBeVisible()
  // The company was opened on top of the contact, whose page may have buttons of the same name.
  // `last()` picks those of the upper page.
  await button('Actions').last().click()
  await button('Edit').click()
  await page.getByLabelText('Company Name*').fill('Copperfinch Rail')
  await button('Save').click()
  await expect.element(heading('Copperfinch Rail')).toBeVisible()
  await button('Back').last().click()
  // Back on the contact, which was opened before the renaming, the new name must show without
  // opening the page again.
  await expect.element(page.getByText('Company : Copperfinch Rail')).toBeVisible()
})
