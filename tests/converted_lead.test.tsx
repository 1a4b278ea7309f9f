/*
 * Converts a lead through the repository, opens its page and checks the card that tells what it
 * became. `openConverted` hands out the ids of the new records by type, and a function that reads
 * the log of requests made since the conversion. The details of each record are requested when the
 * card is unfolded, so tests change the service's replies after the conversion but before that
 * tap. The last tests push single previews or open a lead whose details are altered in the reply.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { EntityPreviewLayout } from '../src/common/entity_preview/entity_preview_layout'
import { NEW_CONTACT_COLUMNS } from '../src/common/entity_preview/preview_columns'
import { RecordPreview } from '../src/common/entity_preview/record_preview'
import { navigator } from '../src/core/navigation/navigator'
import { LeadsRepository } from '../src/data/records/leads_repository'
import type { Entity } from '../src/data/records/records_repository'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'

const LEAD = 10175
/**
 * Noon in UTC falls on the same day from 12 hours behind to 11 hours ahead, so the date below
 * rarely depends on where the test runs.
 */
const DEAL = {
  name: 'North wing',
  estimatedValue: { currencyId: 1, value: 1234567.5 },
  estimatedClosureOn: '2026-05-06T12:00:00.000Z',
}
const CONTACT = { firstName: 'Ana', lastName: 'Lopes', designation: 'Architect' }
const COMPANY = { name: 'Lopes Ltd', website: 'https://lopes.example' }
const ALL = { deal: DEAL, contact: CONTACT, company: COMPANY }

/**
 * Matches by the start of the name, since the name goes on with the kinds of records while the
 * card is folded and changes once it is open.
 */
const card = page.getByRole('button', { name: /^Lead Converted Successfully/ })
const preview = (kind: string) => page.getByRole('region', { name: kind, exact: true })
/**
 * Without `exact`, part of a name is enough, so a lookup has to be limited to a region or dialog
 * where several names could fit.
 */
const button = (name: string) => page.getByRole('button', { name })

/** Opens a lead that has become these records. */
async function openConverted(records: Partial<typeof ALL>, replies: Replies = {}) {
  const sent = await openApp('home', { replies })
  // Each record is created anew rather than linked to an existing one. An empty `records` gives no
  // choices, and so a lead converted into nothing.
  const choices = Object.entries(records).map(([kind, details]) => [kind, { mode: 'CREATE', details }])
  const { conversionDetails } = await new LeadsRepository().convertLead(LEAD, Object.fromEntries(choices))
  sent.length = 0
  navigator.open('home/lead_details', { id: LEAD })
  await expect.element(page.getByText('Lead Converted Successfully')).toBeVisible()
  // The keys are the service's upper-case types, so the id of `records.deal` is `ids.DEAL`.
  const ids = Object.fromEntries(conversionDetails.map(({ entityType, entityId }) => [entityType, entityId]))
  // A function rather than a list, so that every call sees the requests made up to then.
  return { ids, getAsked: () => sent.map(({ request }) => request) }
}

/** The rows of a card. */
const getRows = (kind: string) =>
  Object.fromEntries(
    [...preview(kind).element().querySelectorAll('dt')].map((header) => [
      header.textContent,
      header.nextElementSibling?.textContent,
    ]),
  )

test('a converted lead asks for what it became when its card is unfolded, and shows the values there are', async () => {
  const { ids, getAsked } = await openConverted(ALL)
  const records = [`GET deals/${ids.DEAL}`, `GET contacts/${ids.CONTACT}`, `GET companies/${ids.COMPANY}`]
  await expect.element(card).toHaveTextContent('Deal, Contact, Company')
  // While folded, the card names the kinds without having asked for the deal.
  expect(getAsked()).not.toContain(records[0])
  await card.click()
  await expect.element(preview('Deal').getByText('INR 1234567.5')).toBeVisible()
  await expect.element(preview('Contact').getByText('Architect')).toBeVisible()
  await expect.element(preview('Company').getByText('https://lopes.example')).toBeVisible()
  // The amount stands here as stored, without grouping, and the date has the day first: 2026-05-06
  // becomes 06/05/2026.
  expect(getRows('Deal')).toEqual({
    'Deal name': 'North wing',
    'Deal Owner': 'Asha Rao',
    'Estimated Value': 'INR 1234567.5',
    'Estimated Closure Date': '06/05/2026',
  })
  // CONTACT has no company of its own; the conversion links it to the company created along with
  // it.
  expect(getRows('Contact')).toEqual({
    'Contact name': 'Ana Lopes',
    Designation: 'Architect',
    Company: 'Lopes Ltd',
  })
  expect(getRows('Company')).toEqual({ 'Company name': 'Lopes Ltd', Website: 'https://lopes.example' })
  await expect.element(card).not.toHaveTextContent('Deal, Contact')
  await expectAccessible()

  // Folds the card and unfolds it again. The comparison below allows each record one request, in
  // the order deal, contact, company, so the second unfolding must ask for nothing.
  await card.click()
  await card.click()
  await expect.element(preview('Company')).toBeVisible()
  expect(getAsked().filter((request) => records.includes(request))).toEqual(records)
})

test('the card leads to a record, and shows what was changed there', async () => {
  await openConverted({ deal: DEAL })
  await card.click()
  await button('Go to Deal').click()
  await expect.element(page.getByRole('heading', { name: 'North wing' })).toBeVisible()
  await button('Actions').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Edit' }).click()
  await page.getByLabelText('Deal Name*').fill('South wing')
  await button('Save').click()
  await expect.element(page.getByRole('heading', { name: 'South wing' })).toBeVisible()
  // The lead's card has to be still unfolded on return and show the new name without another tap.
  history.back()
  await expect.element(preview('Deal').getByText('South wing')).toBeVisible()
})

test('a lead that became nothing only says that it was converted', async () => {
  // `openConverted` has already waited for the words of success, so they are there as plain text
  // while the button is not.
  await openConverted({})
  await expect.element(card).not.toBeInTheDocument()
})

test('only records of kinds that the user may read are shown and asked for', async () => {
  const may = { read: true, readAll: true }
  // Deal and contact are left out of the list of rights, although the conversion creates both.
  const permissions = ['lead', 'company'].map((name) => ({ name, action: may }))
  const replies = { 'GET users/me/permissions': () => Response.json(permissions) }
  const { ids, getAsked } = await openConverted(ALL, replies)
  // The pattern ends right after "Company", so the folded card must not mention the other kinds
  // either.
  await expect.element(card).toHaveTextContent(/SuccessfullyCompany$/)
  await card.click()
  await expect.element(preview('Company').getByText('Lopes Ltd')).toBeVisible()
  await expect.element(preview('Deal')).not.toBeInTheDocument()
  expect(getAsked()).not.toContain(`GET deals/${ids.DEAL}`)
  expect(getAsked()).not.toContain(`GET contacts/${ids.CONTACT}`)
})

test('a record that the user may not see is explained, one that fails can be asked for again, and the others are there', async () => {
  // Filled after the conversion, as the handlers need the new ids. The app holds this same object,
  // so later entries still take effect.
  const replies: Replies = {}
  const { ids } = await openConverted(ALL, replies)
  // One refusal only: the first request for the deal takes it, and for the second `pop` gives
  // undefined, so the deal itself arrives after "Try again".
  const answers = [refusal(500)]
  replies[`GET contacts/${ids.CONTACT}`] = () => refusal(404)
  replies[`GET deals/${ids.DEAL}`] = () => answers.pop()
  await card.click()
  await expect.element(preview('Company').getByText('Lopes Ltd')).toBeVisible()
  await expect.element(preview('Contact')).toHaveTextContent('1 Contact inside')
  // The explanation must not appear by itself. The preview first says just that there is a
  // contact, and tapping it fills the status.
  expect(page.getByRole('status').element()).toBeEmptyDOMElement()
  await preview('Contact').getByRole('button').click()
  await expect.element(page.getByRole('status')).toHaveTextContent('you don’t have sufficient permissions')
  await preview('Deal').getByRole('button', { name: 'Try again' }).click()
  await expect.element(preview('Deal').getByText('North wing')).toBeVisible()
})

test('the card of a new contact tells how to reach the person', async () => {
  const ways: Entity = {
    phoneNumbers: [
      { type: 'WORK', dialCode: '+351', code: 'PT', value: '21 000 0001', primary: true },
      { type: 'MOBILE', dialCode: '+351', code: 'PT', value: '91 000 0002', primary: false },
    ],
  }
  const { ids } = await openConverted({ contact: { ...CONTACT, ...ways } })
  navigator.push(<RecordPreview kind="contact" id={ids.CONTACT ?? 0} columns={NEW_CONTACT_COLUMNS} />)
  // Dial code, number and type are joined as "+351-21 000 0001(WORK)". Both numbers are listed,
  // not just the primary one.
  await expect.element(preview('Contact').getByText('+351-21 000 0001(WORK)')).toBeVisible()
  await expect.element(preview('Contact').getByText('+351-91 000 0002(MOBILE)')).toBeVisible()
  // The contact does have this designation; it is the choice of columns that keeps it out.
  await expect.element(preview('Contact').getByText('Architect')).not.toBeInTheDocument()
})

test('the card of a record that does not exist yet has a row for each value there is', async () => {
  await openApp('home')
  // A blank text, `undefined` and an empty list all count as no value, so of the four items only
  // the company's name gets a row.
  const items = [
    { header: 'Company Name', value: 'Lopes Ltd' },
    { header: 'City', value: ' ' },
    { header: 'Website', value: undefined },
    { header: 'Emails', value: [] },
  ]
  navigator.push(<EntityPreviewLayout kind="company" items={items} />)
  await expect.element(preview('Company')).toBeVisible()
  expect(getRows('Company')).toEqual({ 'Company Name': 'Lopes Ltd' })
})

test('a lead is converted, in whatever way the service names who did it', async () => {
  const replies: Replies = {}
  await openApp('home', { replies })
  // The details are fetched before the handler below is set, so the reply is the real lead plus
  // `convertedBy`.
  const lead = await new LeadsRepository().getDetails(LEAD)
  // No conversion takes place in this test. An object with id and name has to be enough for the
  // page to call the lead converted.
  const convertedBy = { id: 1, name: 'Asha Rao' }
  replies[`GET leads/${LEAD}`] = () => Response.json({ ...lead, convertedBy })
  navigator.open('home/lead_details', { id: LEAD })
  await expect.element(page.getByText('Lead Converted Successfully')).toBeVisible()
})
