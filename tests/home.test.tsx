import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { dragDown } from './drag_down'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const title = page.getByRole('heading', { level: 1 })
const rows = page.getByRole('article')
const tryAgain = button('Try again')

const openDrawer = () => button('open drawer').click()
const openSmartLists = () => title.click()

async function openSearch() {
  await button('Search').click()
  await expect.element(page.getByRole('searchbox')).toHaveFocus()
}

test('each user finds the record kinds that they may read, and goes from one to another', async () => {
  await openApp('home', { email: 'lena@example.com' })
  await openDrawer()
  const kinds = page.getByRole('navigation').getByRole('button')
  await expect
    .poll(() => kinds.elements().map(({ textContent }) => textContent))
    .toEqual(['Leads', 'Contacts', 'Companies', 'Tasks', 'Meetings'])
  await button('Companies').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(page.getByText('All companies')).toBeVisible()
  await openDrawer()
  await button('Leads').click()
  await expect.element(page.getByRole('feed', { name: 'Leads' })).toBeVisible()
})

test('who may not read leads is shown deals, and no failure before them', async () => {
  const permissions = Promise.withResolvers<undefined>()
  const hasRefused = vi.fn()
  await openApp('home', {
    email: 'mina@example.com',
    replies: {
      'GET users/me/permissions': () => permissions.promise,
      'POST search/lead'() {
        setTimeout(hasRefused, 200)
        return undefined
      },
    },
  })
  await expect.poll(() => hasRefused).toHaveBeenCalled()
  expect(page.getByRole('alert').elements()).toEqual([])
  permissions.resolve(undefined)
  await expect.element(page.getByRole('feed', { name: 'Deals' })).toBeVisible()
})

test.each([
  ['the rights', 'GET users/me/permissions', () => rows.first()],
  ['the names of the record kinds', 'GET entities/label', () => rows.first()],
  ['the leads', 'POST search/lead', () => rows.first()],
  ['the smart lists', 'GET search-lists/lead', () => button('All Leads')],
  ['the columns', 'GET leads/layout/list', () => page.getByRole('combobox', { name: 'Search filter' })],
])('when %s can not be had, the user is told and tries again', async (what, request, found) => {
  let isDown = true
  await openApp('home', { replies: { [request]: () => (isDown ? refusal(503) : undefined) } })
  if (what === 'the smart lists') await openSmartLists()
  if (what === 'the columns') await button('Filter').click()
  await expect.element(page.getByText('Something went wrong!').first()).toBeVisible()
  isDown = false
  await tryAgain.click()
  await expect.element(found()).toBeVisible()
})

test.each([
  ['the drawer', openDrawer, () => page.getByRole('navigation')],
  ['the smart lists', openSmartLists, () => button('All Leads')],
  [
    'the filters',
    () => button('Filter').click(),
    () => page.getByRole('combobox', { name: 'Search filter' }),
  ],
  ['the sorting', () => button('Sort').click(), () => button('Clear Sort')],
  ['the search', openSearch, () => page.getByRole('searchbox')],
])('Back closes %s, and axe finds nothing but colours in it', async (_, open, content) => {
  await openApp('home')
  await expect.element(rows.first()).toBeVisible()
  await open()
  await expect.element(content()).toBeVisible()
  await expectAccessible()
  history.back()
  await expect.element(content()).not.toBeInTheDocument()
  await expect.element(rows.first()).toBeVisible()
})

test('a sheet is dragged away by its title, when it is dragged far enough', async () => {
  await openApp('home', { hasMovements: true })
  await button('Sort').click()
  await expect.element(button('Clear Sort')).toBeVisible()
  const sheet = page.getByRole('dialog')
  const heading = sheet.getByRole('heading').element()
  await dragDown(heading, 40)
  expect(sheet.element()).not.toHaveAttribute('data-leaving', 'true')
  await dragDown(heading, 200)
  await expect.element(sheet).not.toBeInTheDocument()
})

test('the smart lists make room for the drawer', async () => {
  await openApp('home')
  await openSmartLists()
  await expect.element(button('All Leads')).toBeVisible()
  await openDrawer()
  await button('close drawer').click()
  await expect.element(rows.first()).toBeVisible()
  await expect.element(button('All Leads')).not.toBeInTheDocument()
})

test('a tap beside the smart lists closes them, and opens nothing', async () => {
  await openApp('home')
  await openSmartLists()
  await expect.element(button('All Leads')).toBeVisible()
  const opened = vi.spyOn(navigator, 'open')
  await rows.nth(5).click({ force: true })
  await expect.element(button('All Leads')).not.toBeInTheDocument()
  expect(opened).not.toHaveBeenCalled()
})

test('the smart list in use is marked, also when another one has its name', async () => {
  const tests = [7, 30].map((days) => ({ ...NEW_LEADS, value: days }))
  const content = tests.map((rule) => ({
    name: 'New Leads',
    searchRequest: { jsonRule: { condition: 'AND', rules: [rule] } },
  }))
  await openApp('home', {
    replies: {
      'GET search-lists/preferred': () => Response.json(content[1]),
      'GET search-lists/lead': () => Response.json({ content }),
    },
  })
  const marks = () => smartLists.elements().map((list) => list.getAttribute('aria-current'))
  const smartLists = page.getByRole('listitem').getByRole('button', { name: 'New Leads' })
  await openSmartLists()
  await expect.poll(marks).toEqual(['false', 'true'])
  await smartLists.first().click()
  await openSmartLists()
  await expect.poll(marks).toEqual(['true', 'false'])
})

const NEW_LEADS = { id: 'createdAt', field: 'createdAt', operator: 'last_days', type: 'relative_date' }

test('a smart list is chosen by keyboard, and the focus returns to the title', async () => {
  await openApp('home')
  await openSmartLists()
  await expect.element(button('All Leads')).toBeVisible()
  await userEvent.keyboard('{Tab}{Tab}{Enter}')
  await expect.element(page.getByRole('button', { name: 'All Leads 63' })).toHaveFocus()
})

test('a double tap opens one sheet, and does nothing in it', async () => {
  await openApp('home')
  await expect.element(rows.first()).toBeVisible()
  await button('Search').dblClick()
  await expect.element(page.getByRole('searchbox')).toHaveFocus()
  history.back()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('quick taps close a sheet, and open nothing below it', async () => {
  await openApp('home')
  await expect.element(rows.first()).toBeVisible()
  await button('Filter').click()
  const opened = vi.spyOn(navigator, 'open')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).tripleClick()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(opened).not.toHaveBeenCalled()
})

test('an empty account says so, and so does a search without a result', async () => {
  await openApp('home', { service: createService({ leads: 0 }) })
  await openSmartLists()
  await button('All Leads').click()
  await expect.element(page.getByText("You don't have any Leads yet!")).toBeVisible()
  await openSearch()
  await userEvent.keyboard('nobody{Enter}')
  await expect.element(page.getByText('Nothing here')).toBeVisible()
  await expect.element(title).toHaveTextContent('nobody')
})

test('a search is cleared to type another one', async () => {
  await openApp('home')
  await openSearch()
  await userEvent.keyboard('asha')
  await page.getByRole('dialog').getByRole('button', { name: /clear/i }).click()
  await expect.element(page.getByRole('searchbox')).toHaveFocus()
  await expect.element(page.getByRole('searchbox')).toHaveValue('')
})

test('when a search is over, the focus goes to the title', async () => {
  await openApp('home')
  await openSearch()
  await userEvent.keyboard('asha{Enter}')
  await button('Clear search').click()
  await expect.element(page.getByRole('button', { name: 'Open Leads 51' })).toHaveFocus()
})

test.each([
  ['stays in view', 390, 844, '100%'],
  ['leaves room for the rest when the phone is turned sideways', 844, 390, '100%'],
  ['leaves room for the rest on a small phone with large texts', 320, 568, '200%'],
])('the title of a sheet, however long, %s', async (place, width, height, fontSize) => {
  onTestFinished(() => {
    document.documentElement.style.fontSize = ''
    return page.viewport(390, 844)
  })
  await page.viewport(width, height)
  document.documentElement.style.fontSize = fontSize
  const word = 'Interessentenverwaltung'.repeat(10)
  const labels = { LEAD: { displayName: word, displayNamePlural: word } }
  await openApp('home', { replies: { 'GET entities/label': () => Response.json(labels) } })
  await expect.element(title).toHaveTextContent(word)
  await button('Filter').click()
  const sheet = page.getByRole('dialog')
  for (const name of ['Close', 'Apply']) {
    const control = sheet.getByRole('button', { name })
    await expect.element(control).toBeVisible()
    control.element().scrollIntoView()
    await expect.element(control).toBeInViewport({ ratio: 0.9 })
  }
  const heading = expect.element(sheet.getByRole('heading'))
  await (place === 'stays in view' ? heading : heading.not).toBeInViewport()
})

test('who has tapped a button finds no frame around it after typing', async () => {
  await openApp('home')
  await openSearch()
  await userEvent.keyboard('asha{Enter}')
  await expect.element(button('Search')).toHaveFocus()
  expect(document.querySelector('button:focus-visible')).toBe(null)
})

test('a smart list of another making goes to the service as it was saved, and can be removed', async () => {
  const sent = await openApp('home')
  const rules = () => sent.findLast(({ request }) => request === 'POST search/lead')?.body
  await openSmartLists()
  await button('Big or Urgent').click()
  await expect.element(title).toHaveTextContent('Big or Urgent')
  await expect
    .poll(rules)
    .toMatchObject({ jsonRule: { condition: 'AND', rules: [{ condition: 'OR', rules: [{}, {}] }] } })
  const saved = rules()
  await button('Filter').click()
  await button('Apply').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await button('Filter').click()
  await button('Remove Saved conditions').click()
  expect(rules()).toEqual(saved)
  await button('Apply').click()
  await expect.poll(rules).toMatchObject({ jsonRule: null })
  await expect.element(title).toHaveTextContent('All leads')
})

test('the rows of the last question stay, however late others come', async () => {
  const late = Response.json({ content: [], totalElements: 99 })
  const read = vi.spyOn(late, 'text')
  const reply = Promise.withResolvers<Response>()
  await openApp('home', {
    replies: {
      async 'POST search/lead'(message) {
        const { jsonRule } = await message.clone().json()
        return jsonRule ? undefined : reply.promise
      },
    },
  })
  for (const list of ['All Leads', 'Budget of 100,000 and More']) {
    await openSmartLists()
    await button(list).click()
  }
  await expect.element(rows.first()).toBeVisible()
  reply.resolve(late)
  await expect.poll(() => read).toHaveResolved()
  expect(title.element()).not.toHaveTextContent('99')
})
