import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { EntityLabelsBloc } from '../src/common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../src/common/blocs/permissions_bloc'
import { EntitySelector } from '../src/common/custom_widgets/entity_lookup/entity_selector'
import { useBloc, useBlocState } from '../src/core/bloc/provide'
import { navigator } from '../src/core/navigation/navigator'
import { TasksRepository } from '../src/data/activities/tasks_repository'
import { CompaniesRepository } from '../src/data/records/companies_repository'
import { ContactsRepository } from '../src/data/records/contacts_repository'
import { LeadsRepository } from '../src/data/records/leads_repository'
import type { EntityLookupResponse } from '../src/data/records/record_values'
import { getEntityLookupPicklistValues } from '../src/features/meetings_form/ui/entity_lookup_picklist_values'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const button = (name: string) => page.getByRole('button', { name, exact: true })
const taskName = page.getByLabelText('Task Name*')
const dueDate = page.getByLabelText('Due Date')
const kind = page.getByRole('combobox', { name: 'Related To' })
const record = page.getByRole('combobox', { name: 'Select Entity' })
const option = (name: string) => page.getByRole('option', { name, exact: true })
const related = page.getByRole('list', { name: 'Related To' })

/** Opens the form of a new task for the first contact. */
async function addTask(replies: Replies = {}, service = createService()) {
  const sent = await openApp('home', { replies, service })
  const [contact] = (await new ContactsRepository().search()).content
  const { id, firstName, lastName } = contact as NonNullable<typeof contact>
  const name = `${firstName} ${lastName}`
  const closed = navigator.open('home/entity_form', {
    kind: 'task',
    relatedTo: { kind: 'contact', id, name },
  })
  await expect.element(taskName).toBeVisible()
  const getSaved = () => sent.filter(({ request }) => request === 'POST tasks/').map(({ body }) => body)
  return { id, name, closed, sent, getSaved }
}

test('a new task needs nothing but a name', async () => {
  const { id, name, closed, getSaved } = await addTask()
  await expect.element(heading('Add Task')).toBeVisible()
  await expect.element(button('Find a field')).not.toBeInTheDocument()
  await expect.element(button('Add Task')).toBeDisabled()
  await expect.element(page.getByRole('combobox', { name: 'Assigned To' })).toHaveValue('Asha Rao')
  await expect.element(related).toHaveTextContent(`${name}Contact`)
  await expectAccessible()
  const { value } = dueDate.element() as HTMLInputElement
  expect(value).toMatch(/:(00|30|59)$/)
  await taskName.fill('Send the quote')
  await button('Add Task').click()
  await expect(closed).resolves.toBeTruthy()
  await expect.element(page.getByText('Task created successfully')).toBeVisible()
  expect(getSaved()).toEqual([
    {
      name: 'Send the quote',
      status: expect.any(Number),
      assignedTo: 1,
      reminder: 'ONE_HOUR',
      dueDate: new Date(value).toISOString(),
      relation: [{ targetEntityId: id, targetEntityType: 'CONTACT', targetEntityName: name }],
    },
  ])
})

test.each([
  ['Asia/Calcutta', '2031-06-01T04:30:00.000Z'],
  ['America/New_York', '2031-06-01T14:00:00.000Z'],
  ['Pacific/Auckland', '2031-05-31T22:00:00.000Z'],
])('ten o’clock in %s is sent as %s, and is ten o’clock in the form again', async (zone, moment) => {
  await travelTo(zone)
  const { closed, getSaved } = await addTask()
  await taskName.fill('Send the quote')
  await dueDate.fill('2031-06-01T10:00')
  await button('Add Task').click()
  await closed
  expect(getSaved()).toMatchObject([{ dueDate: moment }])
  const [task] = await new TasksRepository().getNewest()
  navigator.open('home/entity_form', { kind: 'task', id: task?.id as number })
  await expect.element(page.getByText('Jun 01, 2031 | 10:00 AM')).toBeVisible()
})

test('a due time in the past is refused, also a day that the picker does not offer', async () => {
  const { closed, getSaved } = await addTask()
  const today = Temporal.Now.plainDateISO()
  await expect.element(dueDate).toHaveAttribute('min', `${today}T00:00`)
  await taskName.fill('Send the quote')
  await dueDate.fill(`${today.subtract({ days: 1 })}T10:00`)
  await button('Add Task').click()
  await expect.element(page.getByText('Please select a future date.')).toBeVisible()
  expect(getSaved()).toEqual([])
  await dueDate.fill(`${today.add({ days: 1 })}T10:00`)
  await button('Add Task').click()
  await expect(closed).resolves.toBeTruthy()
})

test('a failed save loses nothing, and a record that was removed stays removed', async () => {
  const answers = [refusal(400, undefined, 'Pick another name')]
  const { name, closed, getSaved } = await addTask({ 'POST tasks/': () => answers.pop() })
  await taskName.fill('Send the quote')
  await button(`Remove ${name}`).click()
  await button('Add Task').click()
  await expect.element(page.getByText('Pick another name')).toBeVisible()
  await expect.element(taskName).toHaveValue('Send the quote')
  await expect.element(related).not.toBeInTheDocument()
  await button('Add Task').click()
  await expect(closed).resolves.toBeTruthy()
  const [first, second] = getSaved()
  expect(first).toMatchObject({ name: 'Send the quote', relation: [] })
  expect(second).toEqual(first)
})

test('what was changed after a lost answer goes into the task that was saved', async () => {
  const service = createService()
  const { closed, sent } = await addTask(
    {
      async 'POST tasks/'(message) {
        await service.fetch(message.clone())
        throw new TypeError('Failed to fetch')
      },
    },
    service,
  )
  await taskName.fill('Send the quote')
  await button('Add Task').click()
  await expect.element(page.getByText('There was no answer')).toBeVisible()
  await taskName.fill('Send both quotes')
  await button('Add Task').click()
  await expect(closed).resolves.toBeTruthy()
  const tasks = new TasksRepository()
  const id = (await tasks.getNewest())[0]?.id as number
  expect(await tasks.getDetails(id)).toMatchObject({ name: 'Send both quotes' })
  const edit = sent.find(({ request }) => request === `PUT tasks/${id}`)
  expect(edit?.body).toMatchObject({ id: String(id), tenantId: 1 })
})

test('ten taps send one task', async () => {
  const { closed, getSaved } = await addTask()
  await taskName.fill('Send the quote')
  for (let i = 0; i < 10; i++) (button('Add Task').element() as HTMLElement).click()
  await closed
  expect(getSaved()).toHaveLength(1)
})

test('an overdue task with a new name is the same in all else', async () => {
  const sent = await openApp('home')
  const repository = new TasksRepository()
  const { content } = await repository.search({ size: 50 })
  const overdue = content.find(({ dueDate = Number.POSITIVE_INFINITY }) => dueDate < Date.now())
  const id = overdue?.id as number
  const before = await repository.getDetails(id)
  const closed = navigator.open('home/entity_form', { kind: 'task', id })
  await expect.element(heading('Edit Task')).toBeVisible()
  await taskName.fill('Send the quote')
  await button('Save').click()
  await expect(closed).resolves.toBeTruthy()
  await expect.element(page.getByText('Task updated successfully.')).toBeVisible()
  const edit = sent.find(({ request }) => request === `PUT tasks/${id}`)
  expect(edit?.body).toMatchObject({ id: String(id), tenantId: 1, dueDate: before.dueDate })
  const { updatedAt, updatedBy, metaData, ...rest } = before
  expect(await repository.getDetails(id)).toMatchObject({ ...rest, name: 'Send the quote' })
})

test('a task is for one record of each kind, and one without a name can be removed, too', async () => {
  const replies: Replies = {}
  const sent = await openApp('home', { replies })
  const repository = new TasksRepository()
  const [task] = await repository.getNewest()
  const id = task?.id as number
  const [lead] = (await new LeadsRepository().search()).content
  const unnamed = { targetEntityId: lead?.id, targetEntityType: 'lead' }
  const gone = { targetEntityId: 1, targetEntityType: 'DEAL' }
  const details = { ...(await repository.getDetails(id)), relation: [unnamed, gone] }
  replies[`GET tasks/${id}`] = () => Response.json(details)
  const closed = navigator.open('home/entity_form', { kind: 'task', id })
  await expect.element(related).toHaveTextContent(/Meera KrishnaswamyLead.*Deal #1Deal$/)
  await expect.element(kind).toHaveTextContent('Contact')

  await button('Remove Deal #1').click()
  await kind.click()
  await option('Deal').click()
  await record.fill('lobby')
  await option('Lobby seating, Boston').click()
  await expect.element(button('Remove Lobby seating, Boston')).toBeInViewport()
  await record.click()
  await page.getByRole('option').first().click()
  await expect.element(kind).toBeDisabled()
  await expect.element(record).toBeDisabled()
  await button('Save').click()
  await closed
  const edit = sent.find(({ request }) => request === `PUT tasks/${id}`)
  const added = { targetEntityType: 'DEAL', targetEntityName: 'Lobby seating, Boston' }
  expect(edit?.body).toMatchObject({ relation: [unnamed, added, { targetEntityType: 'CONTACT' }] })
})

test('a meeting is about any number of records, and keeps those that are invited', async () => {
  const sent = await openApp('home', { email: 'lena@example.com' })
  navigator.push(<MeetingRecords />, 'overlay')
  await expect.element(button('Remove Max Winter')).toBeVisible()
  await expect.element(button('Remove Ann Summer')).not.toBeInTheDocument()
  await expect.element(kind).toHaveTextContent('Entities')
  await expect.element(record).toBeDisabled()

  await kind.click()
  await expect.element(option('Contact')).toBeVisible()
  await expect.element(option('Deal')).not.toBeInTheDocument()
  await option('Lead').click()
  await record.fill('sve')
  await option('Sven Lagerklint').click()
  await expect.element(record).toBeDisabled()
  await kind.click()
  await option('Lead').click()
  await record.click()
  await option('Sven Lagerklint').click()
  await expect.element(option('Sven Lagerklint')).not.toBeInTheDocument()
  await expect.element(related.getByRole('listitem')).toHaveLength(3)
  const { query } = sent.find(({ query }) => query.q?.endsWith('sve')) ?? {}
  expect(query).toEqual({ view: 'meeting', converted: 'false', q: 'firstName:sve' })
})

function MeetingRecords() {
  const [entities, setEntities] = useState<EntityLookupResponse[]>([
    { targetEntityId: 7, targetEntityType: 'LEAD', targetEntityName: 'Ann Summer' },
    { targetEntityId: 7, targetEntityType: 'CONTACT', targetEntityName: 'Max Winter' },
  ])
  const [permissions, labels] = [useBloc(PermissionsBloc), useBloc(EntityLabelsBloc)]
  useBlocState(permissions)
  return (
    <div style={{ width: '100%', padding: 16, background: 'white' }}>
      <EntitySelector
        label="Related To"
        entityTypes={getEntityLookupPicklistValues(permissions, labels)}
        relatedEntities={entities}
        onChanged={setEntities}
        multiplePerType
        invitees={[{ id: '7', entity: 'lead' }]}
      />
    </div>
  )
}

test('a task is added from the page of a lead, until that is converted, and never from that of a company', async () => {
  const sent = await openApp('home')
  const leads = new LeadsRepository()
  const id = (await leads.search()).content[0]?.id as number
  const company = (await new CompaniesRepository().search()).content[0]?.id as number
  navigator.open('home/lead_details', { id })
  await button('Actions').click()
  await button('Tasks').click()
  await taskName.fill('Send the quote')
  await button('Add Task').click()
  await expect.element(page.getByText('Task created successfully')).toBeVisible()
  const relation = [{ targetEntityId: id, targetEntityType: 'LEAD', targetEntityName: 'Meera Krishnaswamy' }]
  expect(sent.find(({ request }) => request === 'POST tasks/')?.body).toMatchObject({ relation })

  await leads.convertLead(id, { contact: { mode: 'CREATE', details: { lastName: 'Krishnaswamy' } } })
  await navigator.openAlone('home')
  for (const open of [
    () => navigator.open('home/lead_details', { id }),
    () => navigator.open('home/company_details', { id: company }),
  ]) {
    open()
    await button('Actions').click()
    await expect.element(page.getByRole('heading', { name: 'Actions' })).toBeVisible()
    await expect.element(button('Tasks')).not.toBeInTheDocument()
    await navigator.openAlone('home')
  }
})
