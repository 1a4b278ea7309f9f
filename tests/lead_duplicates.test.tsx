/*
 * Covers the badge that counts the leads with the same e-mail address, and the dialog behind it.
 * The duplicates are real records: openLead saves them with the addresses of the main lead before
 * it opens that lead, so the service finds them by itself. Two tests replace the reply for the
 * duplicates instead, to get a record without an owner's name and a failure that passes.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const LEAD = 10175
const leads = new LeadsRepository()
/**
 * Fits both "1 Duplicate Found" and "2 Duplicates Found". The tests then check the exact text
 * where the number matters.
 */
const badge = page.getByRole('button', { name: /Duplicates? Found$/ })
const dialog = page.getByRole('dialog', { name: 'Duplicate Leads' })
const button = (name: string) => page.getByRole('button', { name, exact: true })

const emailsOf = (value: string) => ({ emails: [{ type: 'OFFICE', value, primary: true }] })

/** Opens a lead beside others that have the same e-mail address. */
async function openLead(others: readonly string[], { replies }: Parameters<typeof openApp>[1] = {}) {
  const sent = await openApp('home', { replies })
  const { emails } = await leads.getDetails(LEAD)
  // Saved one after another and before the page opens, so the first request for duplicates can
  // already find them. They differ in surname alone, which is what the rows are told apart by.
  for (const lastName of others) await leads.save({ firstName: 'Mira', lastName, emails })
  sent.length = 0
  navigator.open('home/lead_details', { id: LEAD })
  await expect.element(page.getByRole('heading', { name: 'Meera Krishnaswamy' })).toBeVisible()
  return sent
}

test('a tap on a duplicate opens it in place of the lead', async () => {
  await openLead(['Krishna', 'Swamy'])
  await expect.element(badge).toHaveTextContent('2 Duplicates Found')
  await badge.click()
  await expect.element(dialog.getByText('"2 Leads found"')).toBeVisible()
  const row = dialog.getByRole('article', { name: 'Mira Swamy' })
  await expect.element(row.getByText('Lead Owner : Asha Rao')).toBeVisible()
  await expectAccessible()
  await row.getByRole('button').click()
  await expect.element(page.getByRole('heading', { name: 'Mira Swamy' })).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()
  // One Back leads to the list, with a single entry left. Had the duplicate been opened on top of
  // the lead, the lead would show up here.
  history.back()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  expect(navigator.state).toHaveLength(1)
})

test('after an edit, the duplicates are those of the new address', async () => {
  await openLead(['Krishna', 'Swamy'])
  await expect.element(badge).toHaveTextContent('2 Duplicates Found')
  // Shares an address that the lead doesn't have yet, so it isn't among the first two. After the
  // edit it is the one match, as Krishna and Swamy keep the old address: the count goes from 2 to
  // 1.
  await leads.save({ lastName: 'Nair', ...emailsOf('nair@example.com') })
  await button('Actions').click()
  await button('Edit').click()
  await page.getByRole('textbox', { name: /mail/ }).first().fill('nair@example.com')
  await button('Save').click()
  await expect.element(page.getByRole('heading', { name: 'Edit Lead' })).not.toBeInTheDocument()
  await expect.element(badge).toHaveTextContent('1 Duplicate Found')
  await badge.click()
  await expect.element(dialog.getByRole('article', { name: 'Nair' })).toBeVisible()
  await expect.element(dialog.getByText('"1 Lead found"')).toBeVisible()
})

test('a duplicate without the name of its owner has no owner line', async () => {
  // There is an ownerId but no name for it. The line must be left out, not filled with the number
  // 3.
  const reply = { records: [{ id: 7, lastName: 'Nair', ownerId: 3, companyName: 'Nair & Sons' }] }
  const replies = { [`GET leads/${LEAD}/duplicates`]: () => Response.json(reply) }
  await openLead([], { replies })
  await badge.click()
  await expect.element(dialog.getByText('Company : Nair & Sons')).toBeVisible()
  await expect.element(dialog.getByText(/Owner/)).not.toBeInTheDocument()
})

test('a service that fails once only delays the badge', async () => {
  const answers = [refusal(503)]
  const replies = { [`GET leads/${LEAD}/duplicates`]: () => answers.pop() }
  await openLead(['Krishna'], { replies })
  // Waits until the refusal has been handed out. A badge that appears after this shows that the
  // app asked again without the user.
  await expect.poll(() => answers.length).toBe(0)
  await expect.element(badge).toBeVisible()
  // The region for messages is empty, so the user wasn't bothered with a failure that mended
  // itself.
  expect(page.getByRole('status').element()).toBeEmptyDOMElement()
})
