import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { ToastUtils } from '../src/core/utils/toasts'
import { screens } from '../src/routes'
import '../src/my_app'

/** Starts the app as each load of the page does. */
const start = () => import(/* @vite-ignore */ `../src/main_prod.tsx?start=${++starts}`)
let starts = 0

test('a link whose page can not be loaded is kept for another try, and then leaves the address', async () => {
  const former = location.href
  onTestFinished(() => history.replaceState(history.state, '', former))
  history.replaceState(history.state, '', '/users/setPassword/token')
  document.body.insertAdjacentHTML('beforeend', '<div id="root"><a href="">Try again</a></div>')

  const name = 'forgot_password/reset_password'
  const load = vi.fn(screens[name]).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  navigator.screens = { ...screens, [name]: load }
  await start()
  await vi.waitFor(() => expect(ToastUtils.state?.message).toBe('Something went wrong!'))
  await expect.element(page.getByRole('link', { name: 'Try again' })).toBeVisible()
  expect(location.pathname).toBe('/users/setPassword/token')

  await start()
  await expect.element(page.getByLabelText('New Password*')).toBeVisible()
  await expect.element(page.getByRole('link', { name: 'Try again' })).not.toBeInTheDocument()
  expect(location.pathname).toBe('/')
})
