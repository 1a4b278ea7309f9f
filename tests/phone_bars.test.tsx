import { afterEach, beforeEach, expect, test } from 'vitest'
import { cdp, type Locator, page } from 'vitest/browser'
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
