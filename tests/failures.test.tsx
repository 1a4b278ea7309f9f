import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { CommonErrorHandler } from '../src/common/common_error_handler'
import { navigator } from '../src/core/navigation/navigator'
import { PipelinesRepository } from '../src/data/records/pipelines_repository'
import { SessionManager } from '../src/data/session/session_manager'
import { CrashReports } from '../src/platform/crash_reports'
import { openApp, refusal, Typing } from './open_app'

const toast = page.getByRole('status')
const leads = page.getByRole('article')

/** Fails a request of the home screen, and leaves the failure to the common handler. */
async function fail(reply: () => Response) {
  await openApp('home', { replies: { 'GET pipelines/1/stages': reply } })
  await expect.element(leads.first()).toBeVisible()
  const error = await new PipelinesRepository().getPipelineStages(1).catch((failure) => failure)
  return () => {
    const route = navigator.state.at(-1)
    if (route) CommonErrorHandler.showToast(error, route)
  }
}

function lostConnection(): never {
  throw new TypeError('Failed to fetch')
}

test.each([
  ['no connection', lostConnection, 'No internet!'],
  ['a refusal with a reason', () => refusal(400, undefined, 'Name the pipeline'), 'Name the pipeline'],
  ['a refusal without one', () => refusal(400), 'Something went wrong!'],
  ['a busy service', () => refusal(429), 'Something went wrong!'],
])('%s: the user is told and stays', async (_, reply, message) => {
  const show = await fail(reply)
  show()
  await expect.element(toast).toHaveTextContent(message)
  await expect.element(leads.first()).toBeVisible()
})

test.each([
  ['', true],
  [', also from where nothing is below', false],
])('a record that is gone is replaced by a page that says so, with a way back%s', async (_, isOpened) => {
  const show = await fail(() => refusal(404))
  if (isOpened) {
    navigator.open('home/lead_details', { id: 10175 })
    await expect.element(page.getByRole('heading', { name: 'Meera Krishnaswamy' })).toBeVisible()
  }
  show()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('been lost')
  history.back()
  await expect.element(leads.first()).toBeVisible()
})

test.each([
  ['ends the session', false],
  ['waits for what is being typed', true],
])('a fault of the service %s', async (_, isTyping) => {
  const show = await fail(() => refusal(500))
  if (isTyping) {
    navigator.push(<Typing />, 'page')
    await expect.element(page.getByText('being typed')).toBeVisible()
  }
  const end = vi.spyOn(SessionManager, 'end')
  show()
  expect(end).toHaveBeenCalledTimes(isTyping ? 0 : 1)
  await expect.element(toast).toHaveTextContent('Something went wrong!')
  await expect.element(isTyping ? page.getByText('being typed') : page.getByLabelText('Email')).toBeVisible()
})

test('a lead that can not be read is left out and reported', async () => {
  const report = vi.spyOn(CrashReports, 'record')
  const content = [{ id: 1.5 }, { id: 2 }]
  await openApp('home', { replies: { 'POST search/lead': () => Response.json({ content }) } })
  await expect.element(leads).toHaveTextContent('#2')
  expect(report).toHaveBeenCalledWith(expect.objectContaining({ name: 'ValiError' }))
})

test('when no lead can be read, the list says that it failed, not that there are none', async () => {
  const content = [{ id: 1.5 }, { id: 'two' }]
  await openApp('home', { replies: { 'POST search/lead': () => Response.json({ content }) } })
  await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect.element(page.getByText("You don't have any Leads yet!")).not.toBeInTheDocument()
})
