import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import type { Entity } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'

const phones = page.getByRole('group', { name: 'Phone Numbers' })
const phone = phones.getByLabelText(/^Phone/)
const code = phones.getByRole('button', { name: 'Code' })
const addPhone = phones.getByRole('button', { name: 'Add new phone number' })
const emails = page.getByRole('group', { name: 'Emails' })
const email = emails.getByLabelText(/^Email/)
const options = page.getByRole('button', { name: 'Options' })
const option = (name: string) => page.getByRole('option', { name })
const menuItem = (name: string) => page.getByRole('menuitem', { name })

const INDIA = { code: 'IN', dialCode: '+91' }
const BRITAIN = { code: 'GB', dialCode: '+44' }

/** Opens the form of a lead that holds such values. Saving the form gives the record. */
async function edit(values: Entity = {}) {
  await openApp('home')
  const leads = repositoryOf('lead')
  await leads.save({ lastName: 'Okafor', ...values })
  const id = (await leads.getNewest())[0]?.id as number
  navigator.open('home/entity_form', { kind: 'lead', id })
  await expect.element(phones).toBeVisible()
  return async () => {
    await page.getByRole('button', { name: 'Save' }).click()
    await expect.poll(() => navigator.state).toHaveLength(1)
    return leads.getDetails(id)
  }
}

test.each([
  ['98765 43210', '98765 43210', INDIA],
  ['+44 20 7946 0999', '20 7946 0999', BRITAIN],
  ['+44 (0)20 7946 0999', '20 7946 0999', BRITAIN],
  // Phones put such marks around a number that is copied from their contacts.
  ['\u202a+1 416-555-0123\u202c', '416 555 0123', { code: 'CA', dialCode: '+1' }],
])('a pasted "%s" is saved as %s with its country', async (pasted, value, country) => {
  const save = await edit()
  await addPhone.click()
  await phone.fill(pasted)
  await expect.element(code).toHaveTextContent(country.dialCode)
  const { phoneNumbers } = await save()
  expect(phoneNumbers).toEqual([{ type: 'MOBILE', primary: true, value, ...country }])
})

test.each([
  ['DE', '+49', '0170 1234567', '170 1234567'],
  ['DE', '+49', '170/1234567', '170/1234567'],
  ['GB', '+44', '020-7946-0999', '20 7946 0999'],
  ['IN', '+91', '098765 43210', '98765 43210'],
  ['IT', '+39', '06 6982 1234', '06 6982 1234'],
  ['CI', '+225', '01 01 23 45 67', '01 01 23 45 67'],
])(
  'in %s, after %s, "%s" is saved as %s, and an old number as it was',
  async (code, dialCode, typed, value) => {
    const old = { type: 'WORK', value: '0171 7654321', code: 'DE', dialCode: '+49' }
    const save = await edit({
      phoneNumbers: [{ type: 'WORK', value: '123', code, dialCode, primary: true }, old],
    })
    await phone.first().fill(typed)
    await phone.last().click()
    await expect.element(phone.first()).toHaveValue(typed)
    expect((await save()).phoneNumbers).toMatchObject([{ value, code, dialCode }, old])
  },
)

test('a dial code that is typed key by key is understood when the user leaves', async () => {
  const save = await edit()
  await addPhone.click()
  await userEvent.keyboard('+442079460999')
  await expect.element(phone).toHaveValue('+442079460999')
  expect((await save()).phoneNumbers).toMatchObject([{ value: '20 7946 0999', ...BRITAIN }])
})

test.each(['12345', '0044 20 7946 0999', '+44 20', '98765 43210 (Ann)', ''])(
  'the number "%s" is called invalid once it is left, and is not saved',
  async (text) => {
    await openApp('home')
    navigator.open('home/entity_form', { kind: 'lead' })
    await page.getByLabelText('Last Name').fill('Okafor')
    await addPhone.click()
    await phone.fill(text)
    await expect.element(phones).not.toHaveTextContent('Invalid number')
    await page.getByRole('button', { name: 'Save' }).click()
    await expect.element(phones).toHaveTextContent('Invalid number')
    expect(navigator.state).toHaveLength(2)
  },
)

const OLD = [
  { type: 'FAX', value: '496 0123', primary: true },
  { type: 'WORK', value: '2079460111', ...BRITAIN },
]

test('old numbers are shown and go back as they came while the user changes others', async () => {
  const save = await edit({ phoneNumbers: OLD })
  await expect.element(phones.getByRole('combobox').first()).toHaveTextContent('Fax')
  await expect.element(code.first()).toHaveTextContent('+91')
  await phone.last().fill('2079460222')
  await options.click()
  await menuItem('Mark as primary').click()
  expect((await save()).phoneNumbers).toEqual([
    { ...OLD[0], primary: false },
    { ...OLD[1], value: '2079460222', primary: true },
  ])
})

test('an old number gets the country that it is shown with as soon as it is changed', async () => {
  const save = await edit({ phoneNumbers: OLD })
  await phone.first().fill('496 012')
  await expect.element(phones).toHaveTextContent('Invalid number')
  await phone.first().fill('22 2496 0123')
  await expect.element(phones).not.toHaveTextContent('Invalid number')
  await phones.getByRole('combobox').first().click()
  await option('Home').click()
  expect((await save()).phoneNumbers).toEqual([
    { type: 'HOME', value: '22 2496 0123', primary: true, ...INDIA },
    OLD[1],
  ])
})

test.each([
  ['united k', '🇬🇧United Kingdom (+44)', '+44'],
  ['+49', 'Germany (+49)', '+49'],
  ['cote d', 'Côte d’Ivoire (+225)', '+225'],
])('a country is found by "%s"', async (text, name, dialCode) => {
  await edit()
  await addPhone.click()
  await code.click()
  const countries = page
    .getByRole('dialog', { name: 'Select phone code' })
    .getByRole('button', { name: /\+/ })
  await expect.element(countries.nth(1)).toHaveTextContent('United States (+1)')
  await userEvent.keyboard(text)
  await expect.element(countries).toHaveLength(1)
  await expect.element(countries).toHaveTextContent(name)
  await userEvent.keyboard('{Enter}{Enter}')
  await expect.element(code).toHaveTextContent(dialCode)
  await expect.element(phones).not.toHaveTextContent('Invalid number')
})

test('the primary number can not be deleted before another one is', async () => {
  const save = await edit()
  for (const number of ['98765 00001', '98765 00002', '98765 00003']) {
    await addPhone.click()
    await userEvent.keyboard(number)
  }
  await expect.element(options).toHaveLength(2)
  await options.first().click()
  await menuItem('Mark as primary').click()
  await options.first().click()
  await menuItem('Delete').click()
  await expect.element(phones.getByLabelText('Phone*')).toHaveValue('98765 00002')
  expect((await save()).phoneNumbers).toMatchObject([
    { value: '98765 00002', primary: true },
    { value: '98765 00003', primary: false },
  ])
})

test('an address is saved without the blank that phones add', async () => {
  const save = await edit({ emails: [{ type: 'OFFICE', value: 'ann@blue.example', primary: true }] })
  await emails.getByRole('button', { name: 'Add new email' }).click()
  await userEvent.keyboard('ann')
  await expect.element(emails).not.toHaveTextContent('Invalid email ID')
  await userEvent.tab()
  await userEvent.tab()
  await expect.element(emails).toHaveTextContent('Invalid email ID')
  await email.last().fill('ann@home.example ')
  expect((await save()).emails).toEqual([
    { type: 'OFFICE', value: 'ann@blue.example', primary: true },
    { type: 'OFFICE', value: 'ann@home.example', primary: false },
  ])
})

/** Opens the form of a new lead whose layout has nothing but phone numbers. */
async function openPhones(item: Entity) {
  const phoneNumbers = { type: 'PHONE', internalName: 'phoneNumbers', displayName: 'Office', standard: true }
  const layoutItems = [{ layoutItems: [{ item: { ...phoneNumbers, important: true, ...item } }] }]
  const sent = await openApp('home', {
    replies: { 'GET ui/layouts/CREATE/LEAD': () => Response.json({ layoutItems }) },
  })
  navigator.open('home/entity_form', { kind: 'lead' })
  await expect.element(page.getByRole('group', { name: 'Office' })).toBeVisible()
  return sent
}

test('a required list starts with a row that is no number yet', async () => {
  await openPhones({ required: true })
  const number = page.getByLabelText('Phone*')
  await expect.element(options).not.toBeInTheDocument()
  await number.click()
  await userEvent.keyboard('{Tab}{Tab}')
  await expect.element(page.getByText('This is required field')).toBeVisible()
  await expect.element(page.getByRole('button', { name: 'Save' })).toBeDisabled()
  await number.fill('98765 43210')
  await expect.element(page.getByText('This is required field')).not.toBeInTheDocument()
})

test('nothing in a list that is no longer active can be changed', async () => {
  await openPhones({ active: false, required: true })
  await expect.element(page.getByText('This field is no longer active')).toBeVisible()
  for (const role of ['combobox', 'textbox', 'button'] as const)
    for (const input of page.getByRole('group').getByRole(role).elements()) expect(input).toBeDisabled()
})

test('everything is named for a screen reader, the open menu and the countries, too', async () => {
  await edit({ phoneNumbers: OLD, emails: [{ value: 'ann@blue.example' }] })
  await expectAccessible()
  await options.first().click()
  await expect.element(menuItem('Delete')).toBeVisible()
  await expectAccessible()
  await userEvent.keyboard('{Escape}')
  await code.first().click()
  await expect.element(page.getByRole('dialog')).toBeVisible()
  await expectAccessible()
})
