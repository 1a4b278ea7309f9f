/*
 * Drives the filter sheet of the leads listing in a browser and checks the rules that the app
 * sends with its searches. openFilters starts the app, opens the sheet and returns functions that
 * read the recorded requests; the small helpers after it add a column and set its operator and
 * value by their accessible names. The tests edit filters and tap Apply or read the messages of
 * the inputs, and several open the sheet again to see that the state was kept. Language, viewport
 * and root font size belong to the page, so they are put back after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openApp } from './open_app'
import { setLanguage } from './travel_to'

const leads = page.getByRole('feed', { name: 'Leads' })
const sheet = page.getByRole('dialog')
const button = (name: string) => page.getByRole('button', { name, exact: true })

// A test that fails halfway can't restore these itself. Without this, German number input or
// doubled text would leak into the tests that follow.
afterEach(async () => {
  await setLanguage()
  await page.viewport(390, 844)
  document.documentElement.style.fontSize = ''
})

/** Opens the filters of a listing, which has none yet or those of a smart list. */
async function openFilters(...saved: object[]) {
  // Called without arguments, this gives a smart list with an empty array of rules, so the sheet
  // starts with no filters.
  const preferred = { name: 'Mine', searchRequest: { jsonRule: { condition: 'AND', rules: saved } } }
  const sent = await openApp('home', {
    replies: { 'GET search-lists/preferred': () => Response.json(preferred) },
  })
  // Once a lead is shown, the search made at the start is already on record, so a later one can be
  // told from it.
  await expect.element(leads.getByRole('article').first()).toBeVisible()
  await button('Filter').click()
  // More pages may be loaded ahead.
  const searches = () =>
    sent.filter(({ request, query }) => request === 'POST search/lead' && query.page === '0')
  // Reads the record anew at each call, which is what lets expect.poll wait for a search. It gives
  // undefined, and doesn't throw, while there is no search or its body has no rules.
  const rules = () => (searches().at(-1)?.body as Searched)?.jsonRule?.rules
  return { searches, rules }
}

/**
 * The part of a search body that the tests read. Bodies are cast to it without a check, so the
 * optional steps where it is used matter.
 */
type Searched = { jsonRule?: { rules: unknown[] } } | undefined

/**
 * The option is matched exactly because column names contain one another: 'Company' is also the
 * start of 'Company Website', and 'Pipeline' that of 'Pipeline Stage'.
 */
async function addFilter(column: string) {
  const search = page.getByRole('combobox', { name: 'Search filter' })
  await search.click()
  await search.fill(column)
  await page.getByRole('option', { name: column, exact: true }).click()
}

/**
 * The combobox is sought in the sheet but its option in the whole page, so it doesn't matter where
 * the list is rendered. The exact match keeps a short operator such as 'In' from also matching
 * 'Contains'.
 */
async function choose(label: string, option: string) {
  await sheet.getByRole('combobox', { name: label }).click()
  await page.getByRole('option', { name: option, exact: true }).click()
}

const operator = (name: string) => choose('Select Operator*', name)
const value = (name: string) => choose('Select Value*', name)
const type = (text: string, label = 'Enter value') => sheet.getByRole('textbox', { name: label }).fill(text)

/**
 * For values that are searched for by text. The option's name is matched in part, so 'Ravi' finds
 * a full name, but the text must fit a single option.
 */
async function lookUp(text: string) {
  await sheet.getByRole('combobox', { name: 'Select Value*' }).fill(text)
  await page.getByRole('option', { name: text }).click()
}

/**
 * The text must have the form that the input takes: '2026-01-01' for a day, '2026-02-03T04:05' for
 * a day with a time. The label is exact, since 'To' as a part would match other labels too.
 */
const pick = (moment: string, label = 'Select Value*') =>
  sheet.getByLabelText(label, { exact: true }).fill(moment)

/**
 * A date with a time but no zone is read as local time, so the time part must be given; a bare day
 * would be read as UTC. Two hours ahead of UTC, '2026-01-01T00:00' becomes
 * '2025-12-31T22:00:00.000Z'.
 */
const utc = (local: string) => `${new Date(local).toISOString().slice(0, 19)}.000Z`

/** What the inputs hold, without the search for columns above them. */
const held = () =>
  [...sheet.element().querySelectorAll<HTMLInputElement>('li, input, [role=combobox], [aria-describedby]')]
    .slice(1)
    .map(({ value, checked, textContent }) => ({ value, checked, textContent }))

/**
 * Options are chosen by name here, so the tests accept whatever number the app sends for them.
 */
const id = expect.any(Number)

test('on a small phone, every operator can be tapped, though its list reaches over the buttons', async () => {
  await page.viewport(360, 640)
  await openFilters()
  await addFilter('Company')
  await sheet.getByRole('combobox', { name: 'Select Operator*' }).click()
  // The click lands on whatever lies on top at that point. If the buttons covered the option, the
  // operator would not change to 'Begins With'.
  await page.getByRole('option', { name: 'Begins With' }).click()
  await expect.element(sheet.getByRole('combobox', { name: 'Select Operator*' })).toHaveTextContent('Begins')
})

// Each row holds the column's label, the steps that edit its filter and the rule expected in the
// search. Labels and ids differ: 'Budget' is sent as requirementBudget.
test.each([
  [
    'Company',
    () => operator('Contains').then(() => type('clinic')),
    { id: 'companyName', operator: 'contains', type: 'string', value: 'clinic' },
  ],
  [
    'Company Website',
    () => operator('Is Not Empty'),
    { id: 'companyWebsite', operator: 'is_not_empty', type: 'string' },
  ],
  [
    'Budget',
    () => operator('In').then(() => type('1.125,100')),
    { id: 'requirementBudget', operator: 'in', type: 'double', value: '1.125,100' },
  ],
  [
    'Yearly Furniture Budget',
    async () => {
      // A range has two inputs and is sent as an array, From before To. The numbers stay the texts
      // that were typed, so '1000.125' keeps its digits.
      await operator('Between')
      await type('1000.125', 'From')
      await type('90000', 'To')
    },
    { id: 'cfYearlyBudget', operator: 'between', type: 'double', value: ['1000.125', '90000'] },
  ],
  [
    'Do Not Disturb',
    async () => {
      // A yes-or-no column offers no operator; its rule goes out with 'equal' all the same.
      await sheet.getByRole('radio', { name: 'No' }).click()
      expect(sheet.getByRole('combobox', { name: 'Select Operator*' }).elements()).toEqual([])
    },
    { id: 'dnd', operator: 'equal', type: 'boolean', value: false },
  ],
  [
    'Move-in Date',
    async () => {
      // Both days count in full: the range runs from local midnight of the first day to 23:59:59
      // of the last, and is turned into UTC after that.
      await operator('Between')
      await pick('2026-01-01', 'From')
      await pick('2026-12-31', 'To')
    },
    {
      id: 'cfMoveInDate',
      operator: 'between',
      type: 'date',
      value: [utc('2026-01-01T00:00'), utc('2026-12-31T23:59:59')],
    },
  ],
  [
    'Created At',
    () => operator('Less Than').then(() => pick('2026-02-03T04:05')),
    { id: 'createdAt', operator: 'less', type: 'date', value: utc('2026-02-03T04:05') },
  ],
  ['Source', () => value('Showroom visit'), { id: 'source', operator: 'equal', type: 'long', value: id }],
  [
    'Currency',
    () => value('EUR'),
    { id: 'requirementCurrency', operator: 'equal', type: 'string', value: 'EUR' },
  ],
  [
    'Forecasting Type',
    () =>
      operator('In')
        .then(() => value('Won'))
        .then(() => value('Lost')),
    { id: 'forecastingType', operator: 'in', type: 'string', value: ['CLOSED_WON', 'CLOSED_LOST'] },
  ],
  [
    'Lead Owner',
    () => operator('Not Equals').then(() => lookUp('Ravi')),
    { id: 'ownerId', operator: 'not_equal', type: 'long', value: id },
  ],
])('leads are filtered by %s, and the filter is found as it was left', async (column, edit, rule) => {
  const { searches, rules } = await openFilters()
  await addFilter(column)
  await edit()
  // Must be read before Apply, which closes the sheet that held looks into.
  const left = held()
  await button('Apply').click()
  // Custom fields are addressed below customFieldValues, so cfMoveInDate goes out as
  // customFieldValues.cfMoveInDate. For other columns the field equals the id.
  const field = rule.id.startsWith('cf') ? `customFieldValues.${rule.id}` : rule.id
  // Further properties of a rule are ignored, but the array must have exactly this one rule.
  await expect.poll(rules).toMatchObject([{ ...rule, field }])
  await expect.element(sheet).not.toBeInTheDocument()

  await button('Filter').click()
  await expect.poll(held).toEqual(left)
  // Applying filters that haven't changed must not search again, so the count taken here has to
  // hold after the second Apply.
  const before = searches().length
  await button('Apply').click()
  await button('Filter').click()
  await expect.poll(held).toEqual(left)
  expect(searches()).toHaveLength(before)
})

test('a stage belongs to the pipeline that is chosen, however that is compared', async () => {
  const { rules } = await openFilters()
  const select = (column: string) => sheet.getByRole('button', { name: column, exact: true }).click()
  await addFilter('Pipeline Stage')
  // Adding the stage first asks for a pipeline, since stages are offered per pipeline. That is why
  // one added column ends up as two rules.
  await lookUp('New customers')
  await select('Pipeline Stage')
  await value('Contacted')
  await select('Pipeline')
  await operator('Not Equals')
  await button('Apply').click()
  const pipeline = { id: 'pipeline', operator: 'not_equal', type: 'long', value: id }
  // Going from 'equal' to 'not_equal' still names one pipeline, so the chosen stage stays.
  await expect.poll(rules).toMatchObject([pipeline, { id: 'pipelineStage', operator: 'equal', value: id }])
  await expect.element(sheet).not.toBeInTheDocument()

  await button('Filter').click()
  // 'Is Set' names no particular pipeline. The stage would belong to none, so its rule disappears
  // and the pipeline's goes out with null.
  await operator('Is Set')
  await button('Apply').click()
  await expect.poll(rules).toMatchObject([{ id: 'pipeline', operator: 'is_not_null', value: null }])
})

test('a number is checked, each end of a range by itself', async () => {
  await openFilters()
  await addFilter('Budget')
  await operator('Between')
  await type('12a', 'From')
  await expect
    .element(sheet.getByRole('textbox', { name: 'From' }))
    .toHaveAccessibleDescription('Invalid number')
  await type('12', 'From')
  await expect.element(sheet.getByRole('textbox', { name: 'From' })).toHaveAccessibleDescription('')
  // To has not been touched, yet it has its own message while that of From is already gone.
  await expect
    .element(sheet.getByRole('textbox', { name: 'To' }))
    .toHaveAccessibleDescription('This field is mandatory')
})

test('Apply shows the filter that has no value yet, also on a small phone with large texts', async () => {
  await page.viewport(320, 568)
  document.documentElement.style.fontSize = '200%'
  await openFilters()
  await addFilter('Budget')
  await addFilter('Source')
  // Neither filter has a value and Source was added last. Apply has to bring back Budget, whose
  // text input is the one looked for below.
  await button('Apply').click()
  const value = sheet.getByRole('textbox', { name: 'Enter value' })
  await expect.element(value).toHaveAccessibleDescription('This field is mandatory')
  // At least nine tenths of the input must be in view, so it is not enough that it exists further
  // down the sheet.
  await expect.element(value).toBeInViewport({ ratio: 0.9 })
  await expect.element(sheet.getByRole('button', { name: 'field required Budget' })).toBeVisible()
})

test('on a phone that writes a comma, numbers are typed and shown with one, and sent with a point', async () => {
  await setLanguage('de-DE')
  const { rules } = await openFilters()
  await addFilter('Budget')
  await operator('Between')
  // A point before three digits groups thousands in German, so '1.500' could be read as 1500 and
  // is refused. '2.5' below can only be a decimal and is accepted.
  await type('1.500', 'From')
  const from = sheet.getByRole('textbox', { name: 'From' })
  await expect.element(from).toHaveAccessibleDescription('Invalid number')
  await type('1,500', 'From')
  await type('2.5', 'To')
  await addFilter('Yearly Furniture Budget')
  await operator('In')
  await type('1.5, 100')
  await button('Apply').click()
  // '1,500' is sent as '1.500', with its zeros. In the list for 'In' the comma separates values,
  // so '1.5, 100' goes out as typed.
  await expect.poll(rules).toMatchObject([{ value: ['1.500', '2.5'] }, { value: '1.5, 100' }])
  await expect.element(sheet).not.toBeInTheDocument()

  await button('Filter').click()
  await expect.element(from).toHaveValue('1,500')
  await expect.element(sheet.getByRole('textbox', { name: 'To' })).toHaveValue('2,5')
})

test('saved filters go back as they were saved, however they were written', async () => {
  // The same kinds of value in other forms than the sheet writes: a list as one text, numbers in
  // place of texts, and a moment in milliseconds.
  const saved = [
    { id: 'forecastingType', operator: 'in', type: 'string', value: 'OPEN,CLOSED_WON' },
    { id: 'requirementBudget', operator: 'not_in', type: 'double', value: [1.5, 1e6] },
    { id: 'createdAt', operator: 'greater', type: 'date', value: 1_600_000_000_000 },
    { id: 'companyName', operator: 'contains', type: 'string', value: '' },
  ].map((rule) => ({ ...rule, field: rule.id }))
  const { rules, searches } = await openFilters(...saved)
  await expect.element(sheet.getByRole('combobox', { name: 'Select Value* Open Won' })).toBeVisible()
  await sheet.getByRole('button', { name: 'Budget', exact: true }).click()
  await expect.element(sheet.getByRole('textbox', { name: 'Enter value 1' })).toHaveValue('1.5,1000000')
  // Neither an Apply without changes nor the removal by itself may cause a search; the removal
  // takes effect with the next Apply.
  const before = searches().length
  await button('Apply').click()
  await button('Filter').click()
  await button('Remove Company').click()
  expect(searches()).toHaveLength(before)
  await button('Apply').click()
  // The first three rules must come back in their saved forms, so the list is still the text
  // 'OPEN,CLOSED_WON' and the numbers are still numbers.
  await expect.poll(rules).toMatchObject(saved.slice(0, 3))
})

test('filters that are opened before the list has come are those of its smart list', async () => {
  // Both replies are held back by the test, which keeps the sheet in its loading state until they
  // are resolved.
  const [preferred, labels] = [Promise.withResolvers<Response>(), Promise.withResolvers<undefined>()]
  const sent = await openApp('home', {
    replies: {
      'GET search-lists/preferred': () => preferred.promise,
      'GET entities/label': () => labels.promise,
    },
  })
  await button('Filter').click()
  await expect.element(sheet.getByRole('progressbar')).toBeVisible()
  const rule = { id: 'city', operator: 'equal', field: 'city', type: 'string', value: 'Pune' }
  preferred.resolve(Response.json({ name: 'Mine', searchRequest: { jsonRule: { rules: [rule] } } }))
  labels.resolve(undefined)
  await expect.element(sheet.getByRole('heading')).toHaveTextContent('Filter Leads by')
  await expect.element(sheet.getByRole('listitem')).toHaveTextContent('City')
  await button('Apply').click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Mine')
  // Pages are not told apart here, so this also proves that there was a single search: none before
  // the smart list came, and none from the unchanged Apply.
  const searches = sent.filter(({ request }) => request === 'POST search/lead')
  expect(searches.map(({ body }) => (body as Searched)?.jsonRule?.rules)).toEqual([
    [expect.objectContaining(rule)],
  ])
})
