/*
 * Drives the shared widgets through a real browser page: confirmation and progress dialogs,
 * toasts, company logos, and a narrow page full of small parts. Most tests open the app, then call
 * a widget's function or push an element through the navigator, and look at the result by role and
 * accessible name. Dialogs are judged by who holds the focus and by what stays open beneath or
 * above them. The toast timing test works on the state of ToastUtils alone, without a page.
 * Timers, text size and viewport are global, so the hook at the end puts them back after each
 * test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { AppDefaultShimmer } from '../src/common/custom_widgets/app_default_shimmer'
import { BlankSlate } from '../src/common/custom_widgets/blank_slate'
import { Button } from '../src/common/custom_widgets/button'
import { CircularBoxedText } from '../src/common/custom_widgets/circular_boxed_text'
import { CircularProgress } from '../src/common/custom_widgets/circular_progress'
import { CompanyImage } from '../src/common/custom_widgets/company_image'
import { confirm } from '../src/common/custom_widgets/confirmation_alert'
import { showProgressDialog } from '../src/common/custom_widgets/progress_dialog'
import { SectionHeader } from '../src/common/custom_widgets/section_header'
import { navigator } from '../src/core/navigation/navigator'
import { ToastUtils } from '../src/core/utils/toasts'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'
import { pressBack } from './press_back'

const button = (name: string) => page.getByRole('button', { name })
const dialog = (name: string) => page.getByRole('dialog', { name })

test.each([
  ['Yes', () => button('Yes').click(), true],
  ['No', () => button('No').click(), false],
  ['Escape', () => userEvent.keyboard('{Escape}'), false],
  ['Back', () => history.back(), false],
])('a confirmation that is answered with %s', async (_, answer, isConfirmed) => {
  await openApp('/')
  // Gives the focus a known place before the dialog takes it, so that the last line can check that
  // it returns there.
  await page.getByLabelText('Email').click()
  // The promise is kept and not awaited here: it settles after the answer, so waiting at this
  // point would block the test.
  const confirmed = confirm({ message: 'Delete the task?' })
  // Escape goes to whatever has the focus, so the dialog must have it before the answer is given.
  await expect.element(dialog('Confirmation')).toHaveFocus()
  await answer()
  expect(await confirmed).toBe(isConfirmed)
  await expect.element(page.getByLabelText('Email')).toHaveFocus()
})

test('only its own handle closes a progress dialog, and nothing but that dialog', async () => {
  await openApp('/')
  const close = showProgressDialog('Saving')
  await expect.element(dialog('Saving')).toBeVisible()
  // Three attempts to dismiss the dialog follow: Escape, a click 5 px from its top left corner,
  // and a step back. It must survive them all.
  await userEvent.keyboard('{Escape}')
  await dialog('Saving').click({ position: { x: 5, y: 5 } })
  await pressBack()
  await expect.element(dialog('Saving')).toBeVisible()

  confirm({ message: 'Open the link?' })
  await expect.element(dialog('Confirmation')).toBeVisible()
  // The progress dialog now lies beneath the confirmation, so closing whatever is on top would
  // remove the wrong one.
  close()
  await expect.element(dialog('Saving')).not.toBeInTheDocument()
  // A second call of the same handle must do nothing. The confirmation is the dialog it could
  // wrongly close.
  close()
  await expect.element(dialog('Confirmation')).toBeVisible()
})

test('a toast can be closed over a dialog, and gives the focus back', async () => {
  await openApp('/')
  confirm({ message: 'Delete the task?' })
  await expect.element(dialog('Confirmation')).toHaveFocus()
  ToastUtils.showCustomToast({ message: 'No internet!' })
  const toast = page.getByRole('status')
  await expect.element(toast).toHaveTextContent('No internet!')
  // Three steps lead from the dialog itself to the Close button of the toast, so the toast is
  // within reach of the keyboard although a dialog is open.
  await userEvent.keyboard('{Tab}{Tab}{Tab}')
  await expect.element(toast.getByRole('button', { name: 'Close' })).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(button('Yes')).toHaveFocus()
  // The status element stays in the page and merely loses its text.
  await expect.element(toast).toHaveTextContent('')
  await expect.element(dialog('Confirmation')).toBeVisible()
})

test.each([
  ['short', true, 2000],
  ['long', false, 5000],
])('a %s toast fades by itself, counted from the last one', async (_, isShort, time) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  ToastUtils.showCustomToast({ message: 'First' })
  // A timer of the first toast that was left running would end 100 ms after the second toast if it
  // took 2000 ms, or 3100 ms after it if it took 5000 ms. The long row would notice either.
  vi.advanceTimersByTime(1900)
  ToastUtils.showCustomToast({ message: 'Second', isShort })
  vi.advanceTimersByTime(time - 1)
  expect(ToastUtils.state).toMatchObject({ message: 'Second', isVisible: true })
  vi.advanceTimersByTime(1)
  expect(ToastUtils.state).toMatchObject({ isVisible: false })
  // Hiding and removing are two steps: the state stays for the fade with isVisible false, and is
  // gone 500 ms later at the latest.
  vi.advanceTimersByTime(500)
  expect(ToastUtils.state).toBeUndefined()
})

test('a logo is asked for once in a session', async () => {
  const logo = vi.fn(() => new Response(LOGO, { headers: { 'content-type': 'image/svg+xml' } }))
  // Both spies still call the real functions. They are there to compare how many object URLs were
  // made and released.
  const released = vi.spyOn(URL, 'revokeObjectURL')
  const made = vi.spyOn(URL, 'createObjectURL')
  const view = <CompanyImage companyId={7} radius={20} />

  await openApp('home', { replies: { 'GET companies/7/logo': logo } })
  for (const _ of [1, 2]) {
    const closed = navigator.push(view)
    // 40 is the width that the SVG declares, so the picture was really decoded and not just given
    // a source.
    await expect.poll(() => document.querySelector<HTMLImageElement>('img')?.naturalWidth).toBe(40)
    navigator.back()
    // Waits until the view has gone, so that the next round can't find the image of the former
    // one.
    await closed
  }
  expect(logo).toHaveBeenCalledOnce()
  await expect.poll(() => released.mock.calls.length).toBe(made.mock.calls.length)

  // Opening the app anew starts another session, which must not be served from what the first one
  // kept. The mock is shared, so its count goes from 1 to 2.
  await openApp('home', { replies: { 'GET companies/7/logo': logo } })
  navigator.push(view)
  await expect.poll(() => logo).toHaveBeenCalledTimes(2)
})

const LOGO = '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"><circle r="20"/></svg>'

// The last column is the number of requests for two showings. A 404 and a reply that is no picture
// are remembered, while a failed connection is tried again.
test.each([
  ['there is none', () => new Response('', { status: 404 }), 1],
  ['it is no picture', () => new Response('<html>'), 1],
  ['the service could not be reached', () => Promise.reject(new TypeError('Failed to fetch')), 2],
])('a building stands for a logo when %s', async (_, reply, requests) => {
  const sent = await openApp('home', { replies: { 'GET companies/8/logo': reply } })
  for (const _ of [1, 2]) {
    const closed = navigator.push(<CompanyImage companyId={8} radius={20} />)
    await expect.poll(() => document.querySelector('[aria-hidden] > svg')).not.toBeNull()
    navigator.back()
    await closed
  }
  expect(sent.filter(({ request }) => request === 'GET companies/8/logo')).toHaveLength(requests)
})

test('nothing is cut off at 320 px with texts twice as large, and axe finds nothing but colours', async () => {
  await page.viewport(320, 844)
  // Doubles the root text size, on which sizes given in rem depend.
  document.documentElement.style.fontSize = '200%'
  await openApp('/')
  navigator.push(
    <main>
      <h1>Parts</h1>
      <Button label="Request reset link" onPressed={() => {}} />
      <Button look="stroked" label="Go back to sign in" onPressed={() => {}} />
      <Button look="tertiary" isSmall label="Clear" isEnabled={false} />
      <CircularBoxedText text="ml" />
      <CircularProgress />
      <SectionHeader heading="Product Information" />
      <AppDefaultShimmer>
        <div style={{ width: 180, height: 14 }} />
      </AppDefaultShimmer>
      <BlankSlate title="No email account connected" message="Please connect your email account" />
    </main>,
  )
  // Closes the first entry of the navigator's state. The page pushed after it must remain.
  navigator.state[0]?.close()
  await expect.element(page.getByRole('heading', { name: 'Parts' })).toBeVisible()
  await expectSound()
  confirm({ title: 'Delete Call Log', message: 'Are you sure?', positiveButtonLabel: 'Delete' })
  ToastUtils.showCustomToast({ message: 'Email id or password is incorrect', toastStatus: 'INVALID' })
  await expect.element(dialog('Delete Call Log')).toBeVisible()
  await expectSound()
  showProgressDialog('Signing out')
  await expect.element(dialog('Signing out')).toBeVisible()
  await expectSound()
})

/**
 * Checks the page as it stands, so it is called again after each layer is added. Comparing a list
 * with an empty one makes a failure show the elements that reach beyond 320 px.
 */
async function expectSound() {
  const app = document.body.lastElementChild as HTMLElement
  await expectAccessible(app)
  const isCutOff = (element: Element) => element.getBoundingClientRect().right > 320
  expect([...app.querySelectorAll('*')].filter(isCutOff)).toEqual([])
}

afterEach(async () => {
  // Polling in later tests needs real timers.
  vi.useRealTimers()
  document.documentElement.style.fontSize = ''
  await page.viewport(390, 844)
})
