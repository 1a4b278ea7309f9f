/*
 * Starts the production entry of the app from a link for a new password and checks that the link
 * survives a failed load and an ended session. followLink sets the address and the page's first
 * markup, then imports the entry; start alone repeats the import, as a reload would. The address
 * is restored after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { ToastUtils } from '../src/core/utils/toasts'
import { Preferences } from '../src/platform/preferences'
import { screens } from '../src/routes'
import '../src/my_app'

/** Starts the app as each load of the page does. */
const start = () => import(/* @vite-ignore */ `../src/main_prod.tsx?start=${++starts}`)
/**
 * A module runs once per address, so the counter in the query makes the entry run again. Modules
 * that it imports are not renewed.
 */
let starts = 0

/** Starts the app from the link for a new password. */
function followLink() {
  history.replaceState(history.state, '', '/users/setPassword/token')
  // The link stands in the root until the app renders there, so it shows whether that has
  // happened.
  document.body.innerHTML = '<div id="root"><a href="">Try again</a></div>'
  return start()
}

const address = location.href
afterEach(() => history.replaceState(history.state, '', address))

test('a link whose page can not be loaded is kept for another try, and then leaves the address', async () => {
  const name = 'forgot_password/reset_password'
  // Fails the first time and then calls the real loader.
  const load = vi.fn(screens[name]).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  navigator.screens = { ...screens, [name]: load }
  await followLink()
  await expect.poll(() => ToastUtils.state?.message).toBe('Something went wrong!')
  await expect.element(page.getByRole('link', { name: 'Try again' })).toBeVisible()
  expect(location.pathname).toBe('/users/setPassword/token')

  await start()
  await expect.element(page.getByLabelText('New Password*')).toBeVisible()
  await expect.element(page.getByRole('link', { name: 'Try again' })).not.toBeInTheDocument()
  expect(location.pathname).toBe('/')
})

test('a stored session that the service has ended does not take the form for a new password away', async () => {
  // The expiry lies an hour ahead, so the app can't tell by the clock that the session is over.
  await Preferences.set({ ACCESS_TOKEN: 'ended', EXPIRY_TIME: String(Date.now() + 3_600_000) }, true)
  await followLink()
  await page.getByLabelText('New Password*').fill('Marigold#2')
  await page.getByLabelText('Confirm Password*').fill('Marigold#2')
  await page.getByRole('button', { name: 'reset password' }).click()
  await expect.element(page.getByRole('status')).toHaveTextContent('This link has expired.')
  await expect.element(page.getByLabelText('New Password*')).toHaveValue('Marigold#2')
})
