import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const rows = page.getByRole('feed', { name: 'Tasks' }).getByRole('article')
const row = (name: string) => page.getByRole('article', { name, exact: true })
const markOf = (name: string) => row(name).getByRole('button', { name: 'Mark as completed' })

async function openTasks(options?: Parameters<typeof openApp>[1]) {
  const sent = await openApp('home', options)
  await button('open drawer').click()
  await page.getByRole('navigation').getByRole('button', { name: 'Tasks' }).click()
  await expect.element(rows.first()).toBeVisible()
  return sent
}

/** A page with tasks of these values. */
function tasks(...rows: object[]) {
  const content = rows.map((values, index) => ({
    id: index + 1,
    status: 1,
    recordActions: { update: true },
    ...values,
  }))
  const names = {
    status: { 1: 'Open', 2: 'Completed' },
    priority: { 1: 'High', 2: 'Low' },
    assignedTo: { 1: 'Asha Rao' },
  }
  return () => Response.json({ content, last: true, metaData: { idNameStore: names } })
}

test('the tasks come with the soonest due first, each with what matters of it', async () => {
  const sent = await openTasks()
  const first = sent.find(({ request }) => request === 'POST tasks/search')
  expect(first).toMatchObject({ query: { page: '0', sort: 'dueDate,asc' }, body: { jsonRule: null } })
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent(/All tasks/)
  await expectAccessible()
})

test.each([
  ['in a moment', 115_000, 'Due in 1 minute'],
  ['at a time that is past', -3_600_000, String.raw`\d\d \w{3} \d{4}, \d\d:\d\d [AP]M`],
  ['never', undefined, ''],
])('a task that is due %s says so', async (_, ahead, text) => {
  const dueDate = ahead && Date.now() + ahead
  const reply = tasks({ name: 'Call', assignedTo: 1, priority: 1, dueDate })
  await openTasks({ replies: { 'POST tasks/search': reply } })
  await expect.element(row('Call')).toHaveTextContent(new RegExp(`^CallHIGHAsha Rao${text}$`))
})

test('a task is completed once, however often its mark is tapped, and stays in its place', async () => {
  const reply = tasks({ name: 'Call' }, { name: 'Write' })
  const answer = Promise.withResolvers<Response>()
  const replies = { 'POST tasks/search': reply, 'PUT tasks/1/complete': () => answer.promise }
  const sent = await openTasks({ replies })
  await expect.element(markOf('Call')).toBeVisible()
  const mark = markOf('Call').element() as HTMLElement
  for (let i = 0; i < 10; i++) mark.click()
  await expect.element(row('Call').getByRole('progressbar')).toBeVisible()
  answer.resolve(new Response(null, { status: 204 }))
  await expect.element(row('Call').getByRole('img', { name: 'Completed' })).toBeVisible()
  await expect.element(page.getByText('Task marked as completed successfully.')).toBeVisible()
  await expect.element(markOf('Call')).not.toBeInTheDocument()
  expect(sent.filter(({ request }) => request.endsWith('/complete'))).toHaveLength(1)
  expect(sent.filter(({ request }) => request === 'POST tasks/search')).toHaveLength(1)
  await expect.element(rows).toHaveLength(2)
})

test('a task that could not be completed can be tapped again', async () => {
  const reply = tasks({ name: 'Call' })
  const replies = { 'POST tasks/search': reply, 'PUT tasks/1/complete': () => refusal(503) }
  await openTasks({ replies })
  await markOf('Call').click()
  await expect.element(page.getByText('Something went wrong!')).toBeVisible()
  await expect.element(markOf('Call')).toBeVisible()
})

test('who may not change a task has no mark to tap', async () => {
  const reply = tasks({ name: 'Call', recordActions: { update: false } }, { name: 'Write' })
  await openTasks({ replies: { 'POST tasks/search': reply } })
  await expect.element(markOf('Write')).toBeVisible()
  await expect.element(markOf('Call')).not.toBeInTheDocument()
})

test('by keyboard the list is one stop, from where Tab leads to the mark of the row', async () => {
  await openTasks({ replies: { 'POST tasks/search': tasks({ name: 'Call' }, { name: 'Write' }) } })
  await expect.element(markOf('Write')).toBeVisible()
  ;(row('Call').getByRole('button').first().element() as HTMLElement).focus()
  await userEvent.keyboard('{ArrowDown}{Tab}')
  await expect.element(markOf('Write')).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  await expect.element(button('Filter')).toHaveFocus()
})

test('a list that could not follow a new task does so a little later, and the task counts as saved', async () => {
  const failures: Response[] = []
  const replies = {
    // The first search after the new task fails.
    'POST tasks/': () => void failures.push(refusal(503)),
    'POST tasks/search': () => failures.pop(),
  }
  await openTasks({ replies })
  await button('Add Task').click()
  await page.getByLabelText('Task Name*').fill('Ask for the keys')
  await page.getByRole('button', { name: 'Add Task' }).last().click()
  await expect.element(page.getByText('Task created successfully')).toBeVisible()
  const title = page.getByRole('heading', { level: 1 })
  await expect.element(title).toHaveTextContent('347')
  await expect.element(page.getByText('Something went wrong!')).not.toBeInTheDocument()
})
