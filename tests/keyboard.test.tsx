/*
 * Checks that fields, lists, sheets and buttons stay visible and usable while an on-screen
 * keyboard takes part of the window. No real keyboard appears: openKeyboard replaces the getters
 * of the visual viewport and sends its resize event, and closeKeyboard restores them and sends it
 * again. The tests then compare the rectangles of elements, so they have to wait for the layout to
 * settle first. That shared viewport and the window size are reset after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { editSearch } from '../src/common/listing/searching_sheet'
import { navigator as routes } from '../src/core/navigation/navigator'
import { openApp } from './open_app'

const view = window.visualViewport as VisualViewport

/** As iPhones do it: the page keeps its height, and what is seen of it may be pushed down. */
async function openKeyboard(height: number, offsetTop = 0) {
  vi.spyOn(view, 'height', 'get').mockReturnValue(height)
  vi.spyOn(view, 'offsetTop', 'get').mockReturnValue(offsetTop)
  await tellOfChange()
}

async function closeKeyboard() {
  vi.restoreAllMocks()
  await tellOfChange()
}

/**
 * Changing the getters fires nothing by itself, so the event is sent by hand. The second frame
 * starts after the first has been laid out, so measurements that follow see the new positions.
 */
async function tellOfChange() {
  view.dispatchEvent(new Event('resize'))
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
}

afterEach(async () => {
  await closeKeyboard()
  await page.viewport(390, 844)
})

const place = (element: Element) => element.getBoundingClientRect()

test('the input in use and Save stay in reach above the keyboard', async () => {
  await openApp('home')
  routes.open('home/entity_form', { kind: 'lead' })
  await page.getByRole('button', { name: 'Showing important' }).click()
  const input = page.getByLabelText('Company City')
  const save = page.getByRole('button', { name: 'Save' })
  await expect.element(input).toBeVisible()
  input.element().scrollIntoView({ block: 'end' })
  await input.click()
  // Measured before the keyboard opens, so that the last line can demand exactly the same place
  // once it has closed.
  const full = place(save.element()).bottom
  await openKeyboard(380, 150)
  const header = place(page.getByRole('heading', { name: 'Add Lead' }).element())
  // What is seen reaches from 150 to 150 + 380 = 530. From top to bottom, the heading, the input
  // and Save have to fit between these without overlapping.
  expect(header.top).toBeGreaterThanOrEqual(150)
  expect(place(input.element()).top).toBeGreaterThanOrEqual(header.bottom)
  expect(place(input.element()).bottom).toBeLessThanOrEqual(place(save.element()).top)
  expect(place(save.element()).bottom).toBeLessThanOrEqual(150 + 380)
  await closeKeyboard()
  expect(place(save.element()).bottom).toBe(full)
})

test('a list that is open when the keyboard closes returns to its field', async () => {
  await openApp('home')
  routes.open('home/entity_form', { kind: 'lead' })
  await page.getByRole('button', { name: 'Showing important' }).click()
  const field = page.getByRole('combobox', { name: 'Industry' })
  await expect.element(field).toBeVisible()
  field.element().scrollIntoView({ block: 'end' })
  await field.click()
  const list = page.getByRole('dialog', { name: 'Industry' })
  await expect.element(list).toBeVisible()
  await openKeyboard(380)
  await expect.poll(() => place(list.element()).bottom).toBeLessThanOrEqual(380)
  await closeKeyboard()
  const gap = () => {
    // The line below the text belongs to the field.
    const line = place(field.element().parentElement?.parentElement as Element)
    const options = place(list.element())
    // One of the two differences is the distance, depending on whether the list is above or below.
    // With a field from 300 to 340 and a list from 345 to 500 they are -200 and 5, so 5. An
    // overlap gives a negative number.
    return Math.round(Math.max(line.top - options.bottom, options.top - line.bottom))
  }
  await expect.poll(gap).toBe(5)
})

const button = (name: string) => page.getByRole('button', { name, exact: true })

/**
 * Like openConversion, it returns the input that the test types in, so the same checks can run on
 * both.
 */
async function openFilter() {
  await button('Filter').click()
  const search = page.getByRole('combobox', { name: 'Search filter' })
  await search.fill('Budget')
  await page.getByRole('option', { name: 'Budget', exact: true }).click()
  await page.getByRole('combobox', { name: 'Select Operator*' }).click()
  await page.getByRole('option', { name: 'Between', exact: true }).click()
  // While "From" is typed in, "To" lies behind the buttons.
  await page.getByRole('textbox', { name: 'To' }).fill('9000')
  return page.getByRole('textbox', { name: 'From' })
}

async function openConversion() {
  routes.open('home/lead_details', { id: 10175 })
  await button('Actions').click()
  await button('Convert').click()
  await page.getByRole('checkbox', { name: 'Contact' }).click()
  await button('CONVERT').click()
  return page.getByLabelText('Last Name*')
}

// The sizes are width, height and the height that the keyboard leaves: 568 - 315 = 253 pixels are
// taken in the upright case, 360 - 155 = 205 in the sideways one.
test.each([
  ['a filter', openFilter, 'Apply', [320, 568, 315]],
  ['a filter', openFilter, 'Apply', [740, 360, 155]],
  ['a conversion', openConversion, 'NEXT', [320, 568, 315]],
] as const)(
  'what is typed in %s is seen above the buttons, which can be tapped',
  async (_, open, end, size) => {
    const [width, height, heightLeft] = size
    await page.viewport(width, height)
    await openApp('home')
    const input = await open()
    await input.fill('2000')
    await openKeyboard(heightLeft)
    const { x, y, width: w, height: h } = place(button(end).element())
    expect(place(input.element()).top).toBeGreaterThanOrEqual(0)
    expect(place(input.element()).bottom).toBeLessThanOrEqual(y)
    // A click of Playwright's would scroll until it gets through.
    const tapped = document.elementFromPoint(x + w / 2, y + h / 2)
    // The topmost element at the middle of the button may be something inside it, so contains() is
    // asked instead of comparing the two.
    expect(button(end).element().contains(tapped)).toBe(true)
  },
)

test('a sheet stands above the keyboard, and a page that the user zooms in to stays as it is', async () => {
  await openApp('home')
  editSearch({ title: 'Search', hint: '', searched: '' })
  const sheet = page.getByRole('dialog')
  await expect.element(sheet).toBeVisible()
  await openKeyboard(380)
  expect(place(sheet.element()).bottom).toBe(380)
  // Zooming in also makes the visual viewport lower, but its height times its scale still gives
  // the window's height: 380 * (innerHeight / 380). Nothing is covered then, so the sheet must go
  // back to the bottom of the window.
  vi.spyOn(view, 'scale', 'get').mockReturnValue(innerHeight / 380)
  await tellOfChange()
  expect(place(sheet.element()).bottom).toBe(innerHeight)
})
