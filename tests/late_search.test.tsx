/*
 * Checks that the app shows a change at once although the service's searches learn of it later.
 * openList starts the app with such a delay, and the tests then add, rename, delete or complete
 * records through the pages and watch the lists. The last test uses RecordChangesBloc alone, with
 * a fake clock, to pin down how long an announced event is remembered. In the page tests real time
 * passes, so their waits have to be longer than the delay.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { RecordChangesBloc } from '../src/common/blocs/record_changes_bloc'
import { navigator } from '../src/core/navigation/navigator'
import { repositoryOf } from '../src/data/records/repositories'
import { openApp } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const lastName = page.getByLabelText('Last Name*')
/**
 * The exact match matters: otherwise 'Okafor' would also find the row of 'Okafor-Lind', and the
 * old name would seem to be still there.
 */
const row = (name: string) => page.getByRole('article', { name, exact: true })

/** Searches find changes some milliseconds late. */
const openList = (searchDelay = 400) => openApp('home', { service: createService({ searchDelay }) })

test.each([400, 3000])(
  'a new lead and a new name are in the list, though the search finds them %s ms late',
  async (delay) => {
    await openList(delay)
    await expect.element(page.getByRole('article').first()).toBeVisible()
    // The promise settles when the form closes, so it is kept and awaited after Save. Awaiting it
    // here would block the test before anything is typed.
    const closed = navigator.open('home/entity_form', { kind: 'lead' })
    await lastName.fill('Okafor')
    await button('Save').click()
    await closed
    await expect.element(row('Okafor')).toBeInViewport()

    const [newest] = await repositoryOf('lead').getNewest()
    const edited = navigator.open('home/entity_form', { kind: 'lead', id: newest?.id as number })
    await expect.element(lastName).toHaveValue('Okafor')
    await lastName.fill('Okafor-Lind')
    await button('Save').click()
    await edited
    await expect.element(row('Okafor-Lind')).toBeInViewport()
    await expect.element(row('Okafor')).not.toBeInTheDocument()
  },
)

test('a new task is among those of its lead, and in the tab that it opens', async () => {
  await openList()
  const [lead] = (await repositoryOf('lead').search()).content
  navigator.open('home/lead_details', { id: lead?.id as number })
  const pending = page.getByRole('region', { name: 'Pending Activities' })
  await expect.element(pending).toBeVisible()
  // The first task is added on the lead's page and the second in the activity feed, as both lists
  // have to take up a new task while they are open.
  await addTask('Send the quote')
  await expect.element(pending.getByText('Send the quote')).toBeVisible()
  await button('Activity Feed').click()
  await expect.element(page.getByRole('tab', { name: 'Tasks' })).toBeVisible()
  await addTask('Send the samples')
  await expect
    .element(page.getByRole('tabpanel', { name: 'Tasks' }).getByText('Send the samples'))
    .toBeVisible()
})

async function addTask(name: string) {
  await button('Actions').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Task' }).click()
  await page.getByLabelText('Name*').fill(name)
  await button('Add Task').click()
  await expect.element(button('Add Task')).not.toBeInTheDocument()
}

test('a deleted task stays away, though searches still find it', async () => {
  await openList(2000)
  const [lead] = (await repositoryOf('lead').search()).content
  navigator.open('home/lead_details', { id: lead?.id as number })
  await button('Activity Feed').click()
  const tasks = page.getByRole('tabpanel', { name: 'Tasks' })
  await page.getByRole('tab', { name: 'Tasks' }).click()
  await expect.element(tasks.getByRole('article').first()).toBeVisible()
  // The name is read while the row is there. A locator for the first row would move on to the next
  // task after the deletion, whereas one by name stays with this task.
  const name = tasks.getByRole('article').first().element().getAttribute('aria-label') as string
  const deleted = tasks.getByRole('article', { name, exact: true })
  await deleted.getByRole('button', { name }).click()
  await expect.element(page.getByRole('heading', { name, level: 1 })).toBeVisible()
  await button('Task options').click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await button('Delete').click()
  await expect.element(deleted).not.toBeInTheDocument()
  // A row that came back for a moment would escape a single check at the end. The observer looks
  // after each batch of changes in the list, and ||= keeps a sighting even if the row is gone
  // again.
  let hasReturned = false
  const watch = new MutationObserver(() => {
    hasReturned ||= deleted.elements().length > 0
  })
  // Watching starts once the row has gone; before that, any change in the list would count it as
  // returned.
  watch.observe(tasks.element(), { childList: true, subtree: true })
  // Another change brings the list anew.
  await addTask('Send the quote')
  await expect.element(tasks.getByText('Send the quote')).toBeVisible()
  watch.disconnect()
  expect(hasReturned).toBe(false)
})

test('a completed task is not open again, though searches still say so', async () => {
  await openList(2000)
  const [lead] = (await repositoryOf('lead').search()).content
  navigator.open('home/lead_details', { id: lead?.id as number })
  const first = page.getByRole('region', { name: 'Pending Activities' }).getByRole('article').first()
  await expect.element(first).toBeVisible()
  // Taken before the task is completed, because it then leaves the pending ones and first() would
  // mean another task.
  const name = first.element().getAttribute('aria-label') as string
  await first.getByRole('button', { name: 'Task options' }).click()
  await page.getByRole('menuitem', { name: 'Mark as completed' }).click()
  await expect.element(page.getByRole('region', { name: 'Pending Activities' })).not.toHaveTextContent(name)
  await button('Activity Feed').click()
  await page.getByRole('tab', { name: 'Tasks' }).click()
  const completed = page.getByRole('tabpanel', { name: 'Tasks' }).getByRole('article', { name, exact: true })
  await expect.element(completed.getByRole('img', { name: 'Completed' })).toBeVisible()
  // The check before this one may have passed on what the app remembers. Five seconds outlast the
  // search delay of two, so the second check also covers what comes after it.
  await new Promise((resolve) => setTimeout(resolve, 5000))
  await expect.element(completed.getByRole('img', { name: 'Completed' })).toBeVisible()
})

test('what was done to a record is known until searches know it, and for good if it was deleted', () => {
  vi.useFakeTimers()
  // Registered right after the clock is replaced, so the real one returns even if an expectation
  // below fails.
  onTestFinished(() => void vi.useRealTimers())
  const changes = new RecordChangesBloc()
  const events = () => [1, 2].map((id) => changes.getEvent('task', id))
  for (const id of [1, 2]) changes.announce({ kind: 'task', id, event: 'completed' })
  // Task 2 is announced twice, and the later event has to replace the earlier one.
  changes.announce({ kind: 'task', id: 2, event: 'deleted' })
  expect(events()).toEqual(['completed', 'deleted'])
  vi.advanceTimersByTime(10_000)
  // After ten seconds the completion of task 1 is forgotten, while the deletion of task 2 stays.
  expect(events()).toEqual([undefined, 'deleted'])
  // An announcement without an event comes first, and 'completed' follows three seconds later. The
  // check is made 3 + 2 = 5 seconds after the first but just 2 after the second, so the end of the
  // older one must not take the newer event with it.
  changes.announce({ kind: 'task', id: 1 })
  vi.advanceTimersByTime(3000)
  changes.announce({ kind: 'task', id: 1, event: 'completed' })
  vi.advanceTimersByTime(2000)
  expect(events()).toEqual(['completed', 'deleted'])
})
