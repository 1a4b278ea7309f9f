/*
 * Drives the fields of real entity forms in a browser: lists of options, references to other
 * records, and amounts with a currency. Most tests go through open(), which prepares the layout,
 * may store a record first, opens the form, and returns a function that saves and reads the value
 * back from the repository. Comparing that result checks the whole way from a tap to the stored
 * record. The tests of a lead's conversion use convert() instead, which shows a single field and
 * reads the changes from its form. The locators below are shared, and look at the page anew at
 * each use.
 */
import { afterEach, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { EntityFormBloc } from '../src/common/form/entity_form_bloc'
import type { Field } from '../src/common/form/field'
import { FormField } from '../src/common/form/form_field'
import { navigator } from '../src/core/navigation/navigator'
import type { InfoItemResponse } from '../src/data/records/layout'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { type LookupContent, LookupRepository } from '../src/data/records/lookup_repository'
import type { Entity, RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const save = page.getByRole('button', { name: 'Save' })
const clear = page.getByRole('button', { name: 'Clear' })
/**
 * Counts the options of the whole page, so the lengths expected below hold while a single list is
 * open, and 0 means that it is closed.
 */
const options = page.getByRole('option')
const option = (name: string) => page.getByRole('option', { name, exact: true })
const missing = page.getByText('This is required field')
/** Of the form; an open list may have a search box besides. */
const field = page.getByRole('combobox').first()
const amount = page.getByRole('textbox', { name: 'Estimated Value' })
const retry = page.getByRole('button', { name: 'Try again' })

// One test shrinks the screen to 400 pixels, which would otherwise stay so for the tests after it.
afterEach(() => page.viewport(390, 844))

interface Opened {
  /** The value before. Without it, the form adds a new record. */
  stored?: (item: InfoItemResponse) => unknown
  /** How the layout describes the field, where that is not as usual. */
  item?: (item: InfoItemResponse) => Partial<InfoItemResponse>
  /**
   * The keys are a method and a path, such as "GET picklists/standard". A function is asked at
   * each request, so its reply may change during a test, and undefined leaves the request to the
   * usual answer.
   */
  replies?: Record<string, () => Response | undefined | Promise<Response | undefined>>
}

/** Opens a form that has a name and one more field. Saving it gives the value of that field in the record. */
async function open(kind: RecordKind, name: string, { stored, item, replies = {} }: Opened = {}) {
  // The object is handed over before the layouts are added to it below, so it has to stay the same
  // object. A copy made here would miss them.
  await openApp('home', { replies })
  const repository = repositoryOf(kind)
  // This has to come before the replies for the layouts are set, as it needs the usual layout to
  // take the two fields from.
  const layout = await repository.getEditLayout()
  const items = layout.flatMap(({ layoutItems }) => layoutItems.flatMap((one) => one.item ?? []))
  // The first required field of the layout serves as the name. Without it a record could not be
  // saved, whatever the test is about.
  const nameItem = items.find(({ required }) => required) as InfoItemResponse
  const published = items.find(({ internalName }) => internalName === name) as InfoItemResponse
  // What the test says of the field comes last, so it wins over the published description and over
  // "important".
  const shown = [nameItem, { ...published, important: true, ...item?.(published) }]
  const layoutItems = [{ item: { heading: 'Details' }, layoutItems: shown.map((item) => ({ item })) }]
  // A lead has one layout for adding and one for editing, a deal has one for both. All three get
  // the same two fields, whichever form opens.
  for (const path of ['ui/layouts/CREATE/LEAD', 'ui/layouts/EDIT/LEAD', 'deals/layout'])
    replies[`GET ${path}`] = () => Response.json({ layoutItems })

  // Asked again at each call: first it finds the record that was stored for the test, and after
  // saving a new one, it finds that.
  const getNewest = async () => (await repository.getNewest())[0]?.id as number
  // What counts is that the function is given, not what it returns: with one that gives undefined,
  // a record is still stored and edited, just without a value in the field.
  if (stored) {
    // Gets the field as published, without the changes of the test. So a record can hold an option
    // that the form no longer offers.
    const value = { [name]: await stored(published) }
    const values = published.standard ? value : { customFieldValues: value }
    await repository.save({ [nameItem.internalName]: 'Okafor', ...values })
  }
  // Without a stored record the id is undefined, and the form adds one.
  navigator.open('home/entity_form', { kind, id: stored && (await getNewest()) })
  const nameInput = page.getByRole('textbox', { name: nameItem.displayName })
  await expect.element(nameInput).toBeVisible()
  // A stored record has its name already. Filling it in there would count as a change and enable
  // Save, which some tests expect to be disabled.
  if (!stored) await nameInput.fill('Okafor')
  return async () => {
    await save.click()
    // The form is the second entry of the navigator. Back at one entry, it has closed after
    // saving, and the record can be read without getting ahead of the request.
    await expect.poll(() => navigator.state).toHaveLength(1)
    const record = await repository.getDetails(await getNewest())
    // Custom fields lie one level deeper in a record than standard ones, and that object may be
    // missing altogether.
    return (published.standard ? record : (record.customFieldValues as Entity | undefined))?.[name]
  }
}

/**
 * Takes the name first and the field later, which fits "stored": the id is looked up when the
 * layout is known. An unknown name gives undefined.
 */
const idOf = (name: string) => (item: InfoItemResponse) =>
  item.pickLists.find(({ displayName }) => displayName === name)?.id

test('an option is found by typing, and the field has the focus again', async () => {
  const saved = await open('deal', 'source')
  await expect.element(field).toHaveTextContent('Choose')
  await userEvent.keyboard('{Tab}{ArrowDown}')
  // Waits for the open list, so that the letters typed next go to its search and not to the closed
  // field.
  await expect.element(options).toHaveLength(6)
  // The letters are from the middle of "Trade fair", so the search has to look beyond the
  // beginning of a name.
  await userEvent.keyboard('fair{Enter}')
  await expect.element(field).toHaveTextContent('Trade fair')
  await expect.element(field).toHaveFocus()
  // A deal holds the option as an object with its name, whereas a lead holds the bare id.
  expect(await saved()).toMatchObject({ name: 'Trade fair' })
})

// Each way has to end just the list. The form below it stays open, with the old value and the
// focus on the field.
test.each([
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['Back', () => history.back()],
  ['another tap on the field', () => field.click()],
  ['Enter when nothing is found', () => userEvent.keyboard('xyz{Enter}')],
])('%s closes the list and picks nothing', async (_, close) => {
  await open('lead', 'source', { stored: idOf('Partner') })
  await field.click()
  await expect.element(option('Partner')).toBeVisible()
  await close()
  await expect.element(options).toHaveLength(0)
  await expect.element(field).toHaveTextContent('Partner')
  await expect.element(field).toHaveFocus()
  // Save is enabled by a change, so a disabled button shows that the form has not taken any new
  // value.
  await expect.element(save).toBeDisabled()
  expect(navigator.state).toHaveLength(2)
})

test('of hundreds of options, only those in view are drawn, the chosen one first of all', async () => {
  await open('lead', 'timezone', { stored: idOf('Europe/Zurich') })
  await userEvent.click(field)
  await expect.element(option('Europe/Zurich')).toBeInViewport()
  // Polled, as the number of drawn options may settle after the list has opened and scrolled to
  // the chosen one.
  await expect.poll(() => options.elements().length).toBeLessThan(30)
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await expect.element(field).not.toHaveTextContent('Europe/Zurich')
})

test('the list stays in view when the keyboard of the phone comes', async () => {
  // A label of 1400 characters takes up much of the screen and leaves little room for the list.
  await open('lead', 'source', { item: () => ({ displayName: 'Source '.repeat(200) }) })
  await field.click()
  await expect.element(option('Website')).toBeInViewport()
  // The height drops from 844 to 400 while the list is open, as if a keyboard had covered the
  // lower half. Both the search box and the first options must then be visible in full.
  await page.viewport(390, 400)
  await expect.element(page.getByRole('combobox', { name: 'Search' })).toBeInViewport({ ratio: 1 })
  await expect.element(option('Website')).toBeInViewport({ ratio: 1 })
})

test('a retired option stays until the user picks another one', async () => {
  const saved = await open('lead', 'source', {
    stored: idOf('Partner'),
    // Takes the option out of the form's layout alone. The record was stored with its id, so the
    // field holds a value that its list does not have.
    item: ({ pickLists }) => ({ pickLists: pickLists.filter((one) => one.displayName !== 'Partner') }),
  })
  await expect.element(field).toHaveTextContent('Partner')
  await field.click()
  // The retired option is still shown in the field, but is not offered in the list.
  await expect.element(options).toHaveLength(5)
  await option('Website').click()
  await expect.element(field).toHaveTextContent('Website')
  expect(await saved()).toBeTypeOf('number')
})

test('a wrong pick is taken back', async () => {
  const saved = await open('lead', 'source', { stored: idOf('Partner') })
  await clear.click()
  await expect.element(field).toHaveTextContent('Choose')
  // With nothing left to clear, the button goes away.
  await expect.element(clear).not.toBeInTheDocument()
  expect(await saved()).toBeUndefined()
})

test.each([
  ['a required option', 'lead', 'source', 'Partner', true],
  ['the own option of a deal, which would keep it', 'deal', 'cfDelivery', 'Kerbside', false],
] as const)('%s can only be exchanged for another one', async (_, kind, name, text, required) => {
  // The first case is required. The second is not, and still has no Clear button, because the deal
  // is already stored with its option.
  await open(kind, name, { stored: idOf(text), item: () => ({ required }) })
  await expect.element(field).toHaveTextContent(text)
  await expect.element(clear).not.toBeInTheDocument()
})

// The same field as in the case above, but nothing is stored yet, so the pick can be cleared
// without the server having to forget a value.
test('what was picked for a new deal is taken back, too', async () => {
  const saved = await open('deal', 'cfDelivery')
  await field.click()
  await option('Kerbside').click()
  await clear.click()
  expect(await saved()).toBeUndefined()
})

/** The first records that the field could refer to. */
async function firstOf({ lookupUrl, multiValue }: InfoItemResponse) {
  // An empty search text finds records without narrowing them down.
  const found = await new LookupRepository().getLookupContent(lookupUrl, '')
  // A field for several records gets two, so that one can be removed while another stays. A field
  // for one gets a single record, not a list.
  return multiValue ? found.slice(0, 2) : found[0]
}

test.each(['lead', 'deal'] as const)(
  'a record that a %s refers to is found, exchanged and cleared',
  async (kind) => {
    // The same reference has another name and shape in each kind: a lead keeps the id 2, a deal an
    // object with id and name.
    const name = kind === 'lead' ? 'ownerId' : 'ownedBy'
    const saved = await open(kind, name, { stored: firstOf })
    // This combobox is a text input, so its content is a value, whereas the fields with options
    // show theirs as text.
    await expect.element(field).toHaveValue('Asha Rao')
    await field.click()
    await userEvent.keyboard('Ravi')
    await option('Ravi Menon').click()
    await expect.element(field).toHaveValue('Ravi Menon')
    expect(await saved()).toEqual(kind === 'lead' ? 2 : { id: 2, name: 'Ravi Menon' })
  },
)

const chips = page.getByRole('listitem')

test('several records are picked one after another, each of them once', async () => {
  const saved = await open('deal', 'associatedContacts', { stored: firstOf })
  await expect.element(page.getByText('2 selected')).toBeVisible()
  await field.click()
  await expect.element(options.nth(3)).toBeVisible()
  // Read at once as plain texts, since the options are gone when the list has closed, and the
  // names are needed after that.
  const names = options.elements().map(({ textContent }) => textContent)
  // Options 0 and 1 are chosen from the start. Tapping 0 again must neither add it twice nor
  // remove it, so with 2 and 3 the count is 4.
  for (const index of [0, 2, 3]) await options.nth(index).click()
  await expect.element(page.getByText('4 selected')).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await page.getByRole('button', { name: `Remove ${names[1]}` }).click()
  await expect.element(chips).toHaveLength(3)
  // Of 0, 1, 2 and 3, the second was removed. The others keep their order.
  expect(await saved()).toMatchObject([names[0], names[2], names[3]].map((name) => ({ name })))
})

test('all records are cleared at once', async () => {
  const saved = await open('lead', 'products', { stored: firstOf })
  await clear.click()
  await expect.element(chips).toHaveLength(0)
  expect(await saved()).toBeUndefined()
})

test('an amount is shown as it is stored, and saved as it is typed', async () => {
  const saved = await open('deal', 'estimatedValue', { stored: () => ({ currencyId: 2, value: 41850.5 }) })
  await expect.element(field).toHaveTextContent('USD')
  await expect.element(amount).toHaveValue('41850.5')
  await expect.element(save).toBeDisabled()
  // The comma makes it no number for the form, which stays open with a message. Hence Save is
  // clicked directly here, as saved() would wait for the form to close.
  await amount.fill('1,500')
  await save.click()
  await expect.element(page.getByText('Value must be numeric.')).toBeVisible()
  await amount.fill('1500.75')
  await field.click()
  await userEvent.keyboard('eur{Enter}')
  // Changing the currency must leave the typed amount alone.
  await expect.element(amount).toHaveValue('1500.75')
  expect(await saved()).toEqual({ currencyId: 3, value: 1500.75 })
})

test('without an amount, there is no money', async () => {
  const saved = await open('deal', 'estimatedValue', { stored: () => ({ currencyId: 2, value: 5 }) })
  await amount.fill('')
  // The currency is still chosen, but alone it is no value: the whole field is saved as empty, not
  // as a currency without an amount.
  expect(await saved()).toBeUndefined()
})

const PICKLISTS = 'GET picklists/standard'
/**
 * The ids follow the order of the names, from 1. With "USD" and "INR", the rupee has the id 2.
 */
const currencies = (...names: string[]) =>
  Response.json({ CURRENCY: names.map((name, index) => ({ id: index + 1, name })), TIMEZONE: [] })

// The rupee is preferred even where it is second, hence the id 2. Where it is not offered, the
// first currency is taken, here the dollar with the id 1.
test.each([
  ['INR', ['USD', 'INR'], { currencyId: 2, value: 5 }],
  ['USD', ['USD', 'EUR'], { currencyId: 1, value: 5 }],
])('new amounts are in %s where there are %s', async (first, names, money) => {
  const saved = await open('deal', 'estimatedValue', { replies: { [PICKLISTS]: () => currencies(...names) } })
  await expect.element(field).toHaveTextContent(first)
  await amount.fill('5')
  expect(await saved()).toEqual(money)
})

test('an old currency stays until the user picks another one', async () => {
  const saved = await open('deal', 'estimatedValue', {
    // No currency with the id 9 is offered, as the single one has the id 1. The field shows the id
    // in place of a name, and saving a new amount must not replace it with the rupee.
    stored: () => ({ currencyId: 9, value: 5 }),
    replies: { [PICKLISTS]: () => currencies('INR') },
  })
  await expect.element(field).toHaveTextContent('#9')
  await amount.fill('6')
  expect(await saved()).toEqual({ currencyId: 9, value: 6 })
})

test('without currencies, the amount can be typed, but not saved before they are there', async () => {
  let isDown = true
  // Reads the variable at each request, so setting it to false is enough for the next try to get
  // the usual currencies.
  const replies = { [PICKLISTS]: () => (isDown ? refusal(503) : undefined) }
  const saved = await open('deal', 'estimatedValue', { replies })
  await expect.element(retry).toBeVisible()
  await amount.fill('5')
  await save.click()
  await expect.element(page.getByRole('status').getByText('Something went wrong!')).toBeVisible()
  // The refused save keeps the form and what was typed in it, so the user can go on after trying
  // again.
  await expect.element(amount).toHaveValue('5')
  isDown = false
  await retry.click()
  await expect.element(field).toHaveTextContent('INR')
  expect(await saved()).toEqual({ currencyId: 1, value: 5 })
})

test('an amount that is saved before the currencies are there waits for them', async () => {
  // Holds back the answer for the currencies until the test resolves it. Resolving with undefined
  // then lets the usual answer through.
  const late = Promise.withResolvers<undefined>()
  const saved = await open('deal', 'estimatedValue', { replies: { [PICKLISTS]: () => late.promise } })
  await amount.fill('5')
  // Not awaited yet: saving can't end before the currencies come, and they are released two lines
  // further down. Waiting here would block the test for good.
  const value = saved()
  await expect.element(page.getByText('Saving')).toBeVisible()
  late.resolve(undefined)
  expect(await value).toEqual({ currencyId: 1, value: 5 })
})

/**
 * One field for each way of picking: an option, one record, several records, and an amount with
 * its currency. The last entry gives a value to store, which the test of required fields leaves
 * aside.
 */
const FIELDS = [
  ['lead', 'source', idOf('Partner')],
  ['lead', 'cfRecommendedBy', firstOf],
  ['lead', 'products', firstOf],
  ['deal', 'estimatedValue', () => ({ currencyId: 1, value: 5 })],
] as const

test.each(FIELDS)('a %s without its required %s is not saved', async (kind, name) => {
  await open(kind, name, { item: () => ({ required: true }) })
  // On a new record, the message waits for the first attempt to save, so that an untouched form
  // does not start with complaints.
  await expect.element(missing).not.toBeInTheDocument()
  await save.click()
  await expect.element(missing).toBeVisible()
  expect(navigator.state).toHaveLength(2)
})

test('an important record that is missing is told of, but the form is saved', async () => {
  // Stores a record without the field. When such a record is edited, the message is there at once,
  // without an attempt to save.
  const saved = await open('lead', 'cfRecommendedBy', { stored: () => undefined })
  await expect.element(missing).toBeVisible()
  // Some change is needed to enable Save, and it must not be in the field that is missing.
  await page.getByRole('textbox', { name: 'Last Name' }).fill('Rossi')
  expect(await saved()).toBeUndefined()
})

test.each(FIELDS)('of a %s, %s can not be changed when it is inactive', async (kind, name, stored) => {
  await open(kind, name, { stored, item: () => ({ active: false }) })
  await expect.element(page.getByText('This field is no longer active')).toBeVisible()
  await expect.element(field).toBeDisabled()
  // Matches the button that clears a field as well as those that remove single records, each of
  // which would change the value.
  await expect.element(page.getByRole('button', { name: /^(Clear|Remove)/ })).not.toBeInTheDocument()
  // Here the combobox is just the currency, so the text input beside it has to be checked as well.
  if (name === 'estimatedValue') await expect.element(amount).toBeDisabled()
})

test.each(FIELDS)('a screen reader is told all about a %s and its %s', async (kind, name, stored) => {
  await open(kind, name, { stored })
  await expectAccessible()
  // The list brings its own roles and names, so the page is checked once with the list closed and
  // once with it open.
  await field.click()
  await expect.element(options.first()).toBeVisible()
  await expectAccessible()
})

// The owner can be changed if both hold: the user may update leads, and the field is not internal.
// The last two cases each break one of them.
test.each([
  ['enabled', 'the user may update leads', true, {}],
  ['disabled', 'the user may not', false, {}],
  ['disabled', 'the field is read-only', true, { internal: true }],
])('the owner of a new lead is %s if %s', async (state, _, update, item) => {
  const saved = await open('lead', 'ownerId', {
    item: () => item,
    replies: {
      'GET users/me/permissions': () =>
        Response.json([{ name: 'lead', action: { read: true, write: true, update } }]),
    },
  })
  await expect.element(field).toHaveValue('Asha Rao')
  // Turns the state into the CSS pseudo-class ":enabled" or ":disabled".
  expect(field.element().matches(`:${state}`)).toBe(true)
  // The owner is filled in from the start and is saved even where the field is disabled.
  expect(await saved()).toBe(1)
})

/** Opens one field of the deal that a lead becomes. Gives the form, and shows the field anew. */
async function convert(name: string, getProducts = async (): Promise<LookupContent[]> => []) {
  await openApp('home')
  const products = await getProducts()
  const getLayout = () => new LeadsRepository().getConversionLayout('deal', 'new')
  const form = new EntityFormBloc('deal', { conversion: { getLayout, products } })
  // Awaited before the field is shown, as show() asks the form for a field that must exist by
  // then.
  await form.getForm()
  function show() {
    // Each call draws a new field on the same form. Whatever is still there the second time was
    // kept by the form, not by the component.
    navigator.push(
      <main>
        <FormField field={form.getField(name) as Field} isChecked={false} />
      </main>,
    )
    return expect.element(field).toBeVisible()
  }
  await show()
  return { form, show }
}

const dialog = page.getByRole('dialog', { name: 'Source' })

test.each([
  ['a tap', () => field.click(), () => option('Trade fair').click()],
  ['the keyboard', () => userEvent.keyboard('{Tab}{ArrowDown}'), () => userEvent.keyboard('fair{Enter}')],
])('the options of a conversion open in a dialog, where one is picked by %s', async (_, openList, pick) => {
  const { form } = await convert('source')
  await openList()
  await expect.element(dialog).toBeVisible()
  await expect.element(options).toHaveLength(6)
  await expectAccessible()
  await pick()
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(field).toHaveTextContent('Trade fair')
  await expect.element(field).toHaveFocus()
  // Holds just what was changed in the form, so the equality also shows that no other field was
  // touched.
  expect(form.entityDelta).toEqual({ source: { id: expect.any(Number), name: 'Trade fair' } })
})

test.each([
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['Back', () => history.back()],
  ['its button', () => page.getByRole('button', { name: 'Close' }).click()],
  ['a tap beside it', () => dialog.click({ position: { x: 5, y: 5 } })],
  ['a tap on the chosen option', () => option('Partner').click()],
])('the dialog is closed by %s, and the choice stays', async (_, close) => {
  const { form } = await convert('source')
  const source = form.getField('source') as Field
  // Sets the choice directly on the form's field, before the list is opened, so the closing that
  // follows is the sole thing tried out.
  source.value = source.item.pickLists.find(({ displayName }) => displayName === 'Partner')
  await field.click()
  await expect.element(option('Partner')).toHaveAttribute('aria-selected', 'true')
  await close()
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(field).toHaveTextContent('Partner')
  // One entry for the app and one for the field: closing the dialog has not also left the page
  // below it.
  expect(navigator.state).toHaveLength(2)
})

test('the products of the lead come first, under a heading that is no option', async () => {
  const { form, show } = await convert('product', async () => {
    const found = await new LookupRepository().getLookupContent('search/product/lookup?q=name:', '')
    // The third and fourth product, which the plain search would not put first. Their place at the
    // top must then come from being the lead's products.
    return found.slice(2, 4)
  })
  await field.click()
  const group = (name: string) => page.getByRole('group', { name }).getByRole('option')
  await expect.element(group('PRODUCTS FROM LEAD')).toHaveLength(2)
  const [first, second] = group('PRODUCTS FROM LEAD').elements()
  const others = group('OTHER PRODUCTS').elements()
  // Compares the order on the page: the two of the lead, then the others, and no option outside of
  // these groups.
  expect(options.elements()).toEqual([first, second, ...others])
  await expectAccessible()
  // A tap on a heading must pick nothing, so the changes stay empty.
  await page.getByText('OTHER PRODUCTS').click()
  expect(form.entityDelta).toEqual({})

  const name = others[0]?.textContent
  // Two steps pass the lead's products and the third reaches the first of the others, so the keys
  // skip the heading in between.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowDown}{Enter}')
  await expect.element(field).toHaveValue(name)
  expect(form.entityDelta).toEqual({ product: { id: expect.any(Number), name } })
  // Leaves the page and shows the field again, to see that the picked product is still in the
  // form.
  navigator.back()
  await show()
  await expect.element(field).toHaveValue(name)
})
