import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { repositoryOf } from '../src/data/records/repositories'
import { openApp } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const lastName = page.getByLabelText('Last Name*')
const row = (name: string) => page.getByRole('article', { name, exact: true })

/** Searches find changes 400 ms late. */
const openList = () => openApp('home', { service: createService({ searchDelay: 400 }) })

test('a new lead and a new name are in the list, though the search finds them late', async () => {
  await openList()
  await expect.element(page.getByRole('article').first()).toBeVisible()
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
})

test('a new task is among those of its lead, and in the tab that it opens', async () => {
  await openList()
  const [lead] = (await repositoryOf('lead').search()).content
  navigator.open('home/lead_details', { id: lead?.id as number })
  const pending = page.getByRole('region', { name: 'Pending Activities' })
  await expect.element(pending).toBeVisible()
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
