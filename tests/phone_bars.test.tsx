import { flushSync } from 'react-dom'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { cdp, type Locator, page } from 'vitest/browser'
import { SearchableDropDown } from '../src/common/custom_widgets/fields/searchable_drop_down'
import { navigator } from '../src/core/navigation/navigator'
import { openApp } from './open_app'

const button = (name: string | RegExp) => page.getByRole('button', { name })
const bars = { top: 36, bottom: 48 }

// As small as phones are.
beforeEach(async () => {
  await page.viewport(320, 568)
  await cdp().send('Emulation.setSafeAreaInsetsOverride', { insets: bars })
})

afterEach(async () => {
  await cdp().send('Emulation.setSafeAreaInsetsOverride', { insets: {} })
  await page.viewport(390, 844)
})

async function expectClear(part: Locator) {
  await expect.element(part).toBeVisible()
  await expect.poll(() => part.element().getBoundingClientRect().top).toBeGreaterThanOrEqual(bars.top)
  await expect
    .poll(() => part.element().getBoundingClientRect().bottom)
    .toBeLessThanOrEqual(568 - bars.bottom)
}

test('a tall dialog scrolls between the bars of the phone', async () => {
  await openApp('home')
  navigator.open('home/lead_details', { id: 10175 })
  await button('New customers').click()
  await button('Close Lead').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByText('Lead Lost').click()
  await expectClear(dialog.getByRole('button', { name: 'Close', exact: true }))
  const last = dialog.getByRole('button', { name: 'Close Lead' })
  last.element().scrollIntoView()
  await expectClear(last)
})

test('a list opens between the bars of the phone', async () => {
  await openApp('home')
  navigator.open('home/entity_form', { kind: 'lead' })
  await button(/^Showing important/).click()
  await page.getByRole('combobox', { name: 'Industry' }).click()
  await expectClear(page.getByRole('dialog', { name: 'Industry' }))
})

test('a list that loses room below it, and then finds it behind the bar, is placed once', async () => {
  await page.viewport(390, 844)
  await openApp('/')
  const options = Array.from({ length: 20 }, (_, value) => ({ value, text: `Stage ${value}` }))
  navigator.push(
    <div style={{ paddingTop: 360 }}>
      <SearchableDropDown label="Stage" options={options} onChanged={() => {}} />
    </div>,
  )
  await page.getByRole('combobox', { name: 'Stage' }).click()
  const list = page.getByRole('dialog', { name: 'Stage' })
  await expect.element(list).toBeVisible()
  let moves = 0
  // A list that is placed without end would stop this page, and the test with it: this is heard all the same.
  new MutationObserver(() => {
    if (++moves === 100) flushSync(() => navigator.back())
  }).observe(list.element().parentElement as Element, { attributes: true })
  await cdp().send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 36 } })
  await page.viewport(390, 790)
  await new Promise((next) => setTimeout(next, 100))
  expect(moves).toBeLessThan(10)
  const { top, bottom } = list.element().getBoundingClientRect()
  expect(top).toBeGreaterThan(360)
  expect(bottom).toBeLessThanOrEqual(790)
})
