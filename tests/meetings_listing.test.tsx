/*
 * Drives the list of meetings in a browser through its own controls, and checks what is on screen
 * as well as the searches that the app sends. Each test begins with openMeetings, which goes
 * through the drawer and waits for a first row. The locators are looked up anew at each use, so
 * they can be shared here although sheets open and close in between.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'

const SEARCH = 'POST meetings/search'
const button = (name: string) => page.getByRole('button', { name, exact: true })
const rows = page.getByRole('feed', { name: 'Meetings' }).getByRole('article')
const sheet = page.getByRole('dialog')

async function openMeetings(options?: Parameters<typeof openApp>[1]) {
  const sent = await openApp('home', options)
  await button('open drawer').click()
  await page.getByRole('navigation').getByRole('button', { name: 'Meetings' }).click()
  await expect.element(rows.first()).toBeVisible()
  // A function rather than a list, so that each call also sees the searches sent since the last
  // one.
  return () => sent.filter(({ request }) => request === SEARCH)
}

test('the meetings come with the earliest first, and a tap opens the page of one', async () => {
  const searches = await openMeetings()
  expect(searches()[0]).toMatchObject({ query: { page: '1', sort: 'from,asc' }, body: { jsonRule: null } })
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent(/All meetings/)
  await expect.element(button('Search')).not.toBeInTheDocument()
  await expectAccessible()
  const first = rows.first()
  // The data decides which meeting comes first, so its title is read from the row and then
  // expected as the heading of its page.
  const title = first.element().getAttribute('aria-label') ?? ''
  await first.getByRole('button', { name: title }).click()
  await expect.element(page.getByRole('heading', { name: title })).toBeVisible()
})

test('meetings can be sorted by their start alone, and filtered by six columns', async () => {
  const searches = await openMeetings()
  await button('Sort').click()
  await sheet.getByRole('combobox').first().click()
  await expect.element(page.getByRole('option')).toHaveLength(1)
  await page.getByRole('option', { name: 'From' }).click()
  await sheet.getByRole('combobox').last().click()
  await page.getByRole('option', { name: 'Descending' }).click()
  await button('Apply').click()
  // Undefined until the new search has gone out, which is why it is polled. Sorting has to start
  // again from page 1.
  const found = () => searches().find(({ query }) => query.sort === 'from,desc')
  await expect.poll(found).toMatchObject({ query: { page: '1' } })
  await button('Filter').click()
  await page.getByRole('combobox', { name: 'Search filter' }).click()
  await expect.element(page.getByRole('option')).toHaveLength(6)
})

type Body = { jsonRule?: { rules: unknown[] } } | undefined

test('a lead and a user with the same name are told apart by the filter, also when it is opened again', async () => {
  // The two share id, name and e-mail, so nothing but the entity can tell them apart.
  const found = ['user', 'lead'].map((entity) => ({
    id: 2,
    entity,
    name: 'Ravi Menon',
    emails: [{ value: 'ravi@example.com', primary: true }],
  }))
  const searches = await openMeetings({
    replies: { 'GET search/meeting-invitee/lookup': () => Response.json(found) },
  })
  const invitees = sheet.getByRole('combobox', { name: 'Invitees' })
  const rules = () => (searches().at(-1)?.body as Body)?.jsonRule?.rules
  // Options are grouped by kind, and each group holds one match here, so the name of the group is
  // enough to choose.
  const pick = async (kind: string) => {
    await invitees.click()
    await page.getByRole('group', { name: kind }).getByRole('option').click()
  }
  await button('Filter').click()
  const search = page.getByRole('combobox', { name: 'Search filter' })
  await search.click()
  await page.getByRole('option', { name: 'Invitees' }).click()
  await pick('User')
  await button('Apply').click()
  await expect.poll(rules).toMatchObject([
    {
      id: 'participants',
      operator: 'equal',
      field: 'participants',
      type: 'participants_lookup',
      value: found[0],
    },
  ])
  await button('Filter').click()
  // The name alone would fit both, so the description has to say which of them was restored.
  await expect.element(invitees).toHaveValue('Ravi Menon')
  await expect.element(invitees).toHaveAccessibleDescription('User')
  await pick('Lead')
  await button('Apply').click()
  // Arrays must match in length, too, so this also proves that the lead has replaced the user
  // instead of adding a second rule.
  await expect.poll(rules).toMatchObject([{ value: found[1] }])
})
