import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { openLink } from '../src/deep_links'
import { Preferences } from '../src/platform/preferences'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal, Typing } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const toast = page.getByRole('status')
const LINK = `${location.origin}/users/setPassword/token`

async function setPassword(password: string, confirmation = password) {
  await page.getByLabelText('New Password*').fill(password)
  await page.getByLabelText('Confirm Password*').fill(confirmation)
}

test('a user asks for a link, sets a new password through it once, and signs in with it', async () => {
  const links: string[] = []
  await openApp('/', { service: createService({ sendMail: ({ link }) => links.push(link) }) })
  await button('Forgot Password').click()
  // The page before it asks for an address, too.
  await expect.element(button('Request reset link')).toBeVisible()
  await expectAccessible()
  await page.getByRole('textbox', { name: 'Email' }).fill(' asha@example.com ')
  await button('Request reset link').click()
  await expect.element(page.getByText('Link sent successfully')).toBeVisible()
  await expectAccessible()

  const [link = ''] = links
  await openLink(link)
  await setPassword('short')
  await expect.element(page.getByText(/special character/)).toBeVisible()
  await setPassword('Marigold#2', 'Marigold#')
  await expect.element(button('reset password')).toBeDisabled()
  await expectAccessible()
  await setPassword('Marigold#2')
  await button('reset password').click()
  await button('go back to sign in').click()

  await openLink(link)
  await setPassword('Marigold#3')
  await button('reset password').click()
  await expect.element(toast).toHaveTextContent('This link has expired. Please request a new one.')
  await button('Close').first().click()

  await page.getByRole('textbox', { name: 'Email' }).fill('asha@example.com')
  await page.getByLabelText('Password*').fill('Marigold#2')
  await button('Sign In').click()
  await expect.element(page.getByRole('feed', { name: 'Leads' })).toBeVisible()
})

test('Enter asks for one link at a time', async () => {
  const answer = Promise.withResolvers<undefined>()
  const sent = await openApp('forgot_password/request_reset_link', {
    replies: { 'PUT users/forgot-password.json': () => answer.promise },
  })
  await page.getByRole('textbox', { name: 'Email' }).fill('asha@example.com')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  await userEvent.keyboard('{Enter}')
  answer.resolve(undefined)
  await expect.element(page.getByText('Link sent successfully')).toBeVisible()
  expect(sent).toHaveLength(1)
})

test.each([404, 500])(
  'a link refused with %i is asked for again, with the address that was typed',
  async (status) => {
    const refusals = [refusal(status)]
    await openApp('forgot_password/request_reset_link', {
      replies: { 'PUT users/forgot-password.json': () => refusals.pop() },
    })
    await page.getByRole('textbox', { name: 'Email' }).fill('asha@example.com')
    await button('Request reset link').click()
    await expect.element(toast).toHaveTextContent('Something went wrong!')
    await button('Request reset link').click()
    await expect.element(page.getByText('to asha@example.com')).toBeVisible()
  },
)

test.each([
  ['001002', 'This link has expired. Please request a new one.'],
  ['001012', 'Password should be greater than 6 character'],
])('a new password refused with %s says why, and ends no session', async (code, message) => {
  await openApp('home', { replies: { 'PUT users/reset-password.json': () => refusal(400, code) } })
  await openLink(LINK)
  await setPassword('Marigold#2')
  await button('reset password').click()
  await expect.element(toast).toHaveTextContent(message)
  expect(await Preferences.get('ACCESS_TOKEN')).toBeDefined()
})

test.each([
  ['No', 'being typed'],
  ['Yes', 'Update your password'],
])('a link asks before it takes the place of what is being typed: %s', async (answer, shown) => {
  await openApp('home')
  navigator.push(<Typing />, 'form')
  await expect.element(page.getByText('being typed')).toBeVisible()
  openLink(LINK)
  await button(answer).click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await expect.element(page.getByText(shown)).toBeVisible()
})
