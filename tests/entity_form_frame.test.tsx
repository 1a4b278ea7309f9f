/*
 * Works the form in a browser as a user would, by roles, labels and keys, and checks what is
 * shown, what has the focus and how many errors are counted. addLead opens the form of a new lead
 * over the home page and returns the list of sent requests. The shared locators are looked up
 * afresh at each use, so they follow the form as its fields come and go. Replies given to openApp
 * answer a request in place of the service.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator as routes } from '../src/core/navigation/navigator'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

/**
 * Exact, so that 'City' or 'Save' does not also match a button with a longer name.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name })
const lastName = page.getByLabelText('Last Name*')
const revenue = page.getByLabelText('Annual Revenue')
const website = page.getByLabelText('Company Website')
const important = button('Showing important and mandatory fields only')

async function addLead() {
  const sent = await openApp('home')
  routes.open('home/entity_form', { kind: 'lead' })
  // The fields are there only once the layout has come; after this wait the tests may act at once.
  await expect.element(lastName).toBeVisible()
  return sent
}

test('a new lead begins with few fields; the others come and go with all that was typed', async () => {
  await addLead()
  await expect.element(revenue).not.toBeInTheDocument()
  await lastName.fill('Okafor')
  await important.click()
  // Not a number on purpose: even a value that is an error has to outlast the hiding of its field.
  await revenue.fill('much')
  await important.click()
  await expect.element(revenue).not.toBeInTheDocument()
  await important.click()
  await expect.element(revenue).toHaveValue('much')
  await expect.element(lastName).toHaveValue('Okafor')
})

test('the arrows lead to each error, hidden ones included, and the count follows as they are mended', async () => {
  await addLead()
  await important.click()
  await revenue.fill('much')
  await website.fill('somewhere')
  // Hides revenue and website while both are wrong. Save must count them all the same: the empty
  // last name, 'much' and 'somewhere' make three.
  await important.click()
  await button('Save').click()
  const count = page.getByRole('alert')
  await expect.element(count).toHaveTextContent('3 errors found')
  await expectAccessible()
  // Save has shown the hidden ones.
  await important.click()

  await button('Next error').click()
  await expect.element(lastName).toHaveFocus()
  await expect.element(lastName).toHaveAccessibleDescription('This is required field')
  // Revenue has been hidden again, so the arrow has to bring it back before it can take the focus.
  await button('Next error').click()
  await expect.element(revenue).toHaveFocus()
  await expect.element(page.getByText('Showing 2/3')).toBeVisible()

  await revenue.fill('1200')
  await expect.element(count).toHaveTextContent('2 errors found')
  await button('Next error').click()
  await expect.element(website).toHaveFocus()
  await website.fill('https://okafor.example')
  // Only the last name is wrong by now, and it lies before the website, so the arrow goes round to
  // the start.
  await button('Next error').click()
  await expect.element(lastName).toHaveFocus()
  await lastName.fill('Okafor')
  await expect.element(count).not.toBeInTheDocument()
})

test('of several numbers, the arrows lead to the wrong one', async () => {
  await addLead()
  const phones = page.getByRole('group', { name: 'Phone Numbers' })
  const add = phones.getByRole('button', { name: 'Add new phone number' })
  await add.click()
  await phones.getByLabelText('Phone*').fill('98765 43210')
  await add.click()
  const second = phones.getByLabelText('Phone', { exact: true })
  await second.fill('1')
  await button('Save').click()
  // The first press stops at the empty last name; the second passes over the good number and lands
  // on '1'.
  await button('Next error').click()
  await button('Next error').click()
  await expect.element(second).toHaveFocus()
})

test('the quick jump and the field search lead to sections and fields that are shown', async () => {
  await addLead()
  await button('Find a field').click()
  const search = page.getByRole('textbox', { name: 'Find a field' })
  await expect.element(search).toHaveFocus()
  await search.fill('CITY')
  // City is not among the important fields, so the search has nothing to offer until all are
  // shown.
  await expect.element(page.getByText('No Options')).toBeVisible()
  history.back()
  await expect.element(search).not.toBeInTheDocument()
  await expect.element(button('Find a field')).toHaveFocus()

  await important.click()
  await button('Find a field').click()
  await search.fill('CITY')
  await expectAccessible()
  await button('City').click()
  await expect.element(page.getByLabelText('City', { exact: true })).toHaveFocus()

  await button('Quick jump to').click()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await button('Quick jump to').click()
  await button('Requirement').click()
  await expect.element(heading('Requirement')).toBeInViewport()
  // The jump has to move the focus as well as the page: one Tab from there reaches the input of
  // the section.
  await userEvent.keyboard('{Tab}')
  await expect.element(page.getByLabelText('Requirement')).toHaveFocus()
})

test('Enter leads to the next input, and never saves', async () => {
  const sent = await addLead()
  await page.getByLabelText('First Name').click()
  // The first Enter must move the focus, or 'Okafor' would end up in the first name.
  await userEvent.keyboard('Ngozi{Enter}Okafor{Enter}')
  await expect.element(lastName).toHaveValue('Okafor')
  await expect.element(lastName).not.toHaveFocus()
  expect(sent.filter(({ request }) => request === 'POST leads/')).toEqual([])
})

test.each([
  ['that fails', () => refusal(500)],
  ['without fields', () => Response.json([])],
])('after a layout %s the form keeps its header and offers to try again', async (_, reply) => {
  // There is one reply only: pop gives undefined the second time, which leaves the request to the
  // service, so trying again succeeds.
  const answers = [reply()]
  await openApp('home', { replies: { 'GET ui/layouts/CREATE/LEAD': () => answers.pop() } })
  routes.open('home/entity_form', { kind: 'lead' })
  await expect.element(heading('Add Lead')).toBeVisible()
  await button('Try again').click()
  await expect.element(lastName).toBeVisible()
})

test('a reply that holds no record is no blank form', async () => {
  // Its status is 200, so only the content tells that there is no record.
  const answers = [Response.json({})]
  await openApp('home', { replies: { 'GET leads/10175': () => answers.pop() } })
  routes.open('home/entity_form', { kind: 'lead', id: 10175 })
  await button('Try again').click()
  await expect.element(lastName).not.toHaveValue('')
})

test('the form of a record that is gone gives way to the error screen', async () => {
  await openApp('home')
  routes.open('home/entity_form', { kind: 'lead', id: 1 })
  await expect.element(heading('been lost')).toBeVisible()
})

test('records are added from their pages, and leads edited from theirs, by who may do so', async () => {
  await openApp('home', { email: 'lena@example.com' })
  for (const [kinds, kind, isThere] of [
    ['Contacts', 'Contact', true],
    ['Companies', 'Company', false],
  ] as const) {
    await button('open drawer').click()
    await button(kinds).click()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    // The absence of a button proves something only once the new page is there.
    await expect.element(page.getByRole('feed', { name: kinds })).toBeVisible()
    await expect.element(button(`Add ${kind}`)).toHaveLength(isThere ? 1 : 0)
  }
  await button('open drawer').click()
  await button('Leads').click()
  await page.getByRole('feed', { name: 'Leads' }).getByRole('article').first().click()
  await button('Actions').click()
  await button('Edit').click()
  await lastName.fill('Okafor')
  await button('Save').click()
  await expect.element(heading('Edit Lead')).not.toBeInTheDocument()
  // Goes from the lead back to the list, which has to show the new name without being loaded by
  // hand.
  history.back()
  await expect.element(page.getByRole('article', { name: /Okafor$/ })).toBeVisible()
})
