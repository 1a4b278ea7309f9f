import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { MeetingsRepository } from '../src/data/activities/meetings_repository'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

const button = (name: string) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const title = page.getByLabelText('Title*')
const day = page.getByLabelText('Date*')
const from = page.getByLabelText('Time (from)*')
const to = page.getByLabelText('Time (to)*')
const allDay = page.getByRole('switch', { name: 'All day event' })
const zone = page.getByRole('combobox', { name: 'Timezone' })
const invitees = page.getByRole('list', { name: 'Invitees' })
const related = page.getByRole('list', { name: 'Related to' })
const repository = new MeetingsRepository()

type Options = NonNullable<Parameters<typeof openApp>[1]>

/** Opens the form of a new meeting with the first lead. */
async function planMeeting(options: Options = {}) {
  const sent = await openApp('home', options)
  const [first] = (await new LeadsRepository().search()).content
  const { id, firstName, lastName, emails } = first as NonNullable<typeof first>
  const lead = { kind: 'lead' as const, id, name: `${firstName} ${lastName}`, emails: emails ?? [] }
  const closed = navigator.open('home/meeting_form', { relatedTo: lead })
  await expect.element(title).toBeVisible()
  const getSaved = () =>
    sent
      .filter(({ request }) => request === 'POST meetings/')
      .map(({ body }) => body as Record<string, unknown>)
  return { lead, closed, sent, getSaved }
}

/** Opens the form of the newest meeting of this title. */
async function editMeeting(name: string) {
  const { content } = await repository.search({ size: 100 })
  const id = content.find((meeting) => meeting.title === name)?.id as number
  const closed = navigator.open('home/meeting_form', { id })
  await expect.element(title).toHaveValue(name)
  return { id, closed }
}

test('a meeting with a lead needs a title and nothing else', async () => {
  const { lead, closed, getSaved } = await planMeeting()
  await expect.element(heading('Add Meeting')).toBeVisible()
  await expect.element(invitees).toHaveTextContent(lead.name)
  await expect.element(related).toHaveTextContent(`${lead.name}Lead`)
  await expect.element(button('Save')).toBeDisabled()
  await expectAccessible()
  await title.fill('Ng')
  await button('Save').click()
  await expect.element(page.getByText('Enter the value having a length between 3 - 255')).toBeVisible()
  await title.fill('Show the samples')
  await button('Save').click()
  await closed
  const [first, ...others] = getSaved()
  expect(others).toEqual([])
  expect(first).toEqual({
    title: 'Show the samples',
    allDay: false,
    from: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:[03]0:00.000Z$/),
    to: expect.any(String),
    timezone: expect.any(Object),
    participants: [expect.objectContaining({ id: String(lead.id), entity: 'lead' })],
    relatedTo: [{ id: String(lead.id), entity: 'lead', name: lead.name }],
  })
})

test.each([
  ['Asia/Calcutta', '2030-03-05', '09:00', '09:00 AM', '2030-03-05 03:30'],
  ['Australia/Sydney', '2030-03-05', '09:00', '09:00 AM', '2030-03-04 22:00'],
  ['America/Los_Angeles', '2030-03-05', '18:00', '06:00 PM', '2030-03-06 02:00'],
  // The clocks leave this time out.
  ['America/New_York', '2031-03-09', '02:30', '03:30 AM', '2031-03-09 07:30'],
  // And this one comes twice.
  ['Europe/Berlin', '2030-10-27', '02:30', '02:30 AM', '2030-10-27 00:30'],
])('in %s on %s, %s is shown as %s and sent as %s', async (name, date, time, shown, moment) => {
  await travelTo(name)
  const { closed, getSaved } = await planMeeting()
  await title.fill('Show the samples')
  await day.fill(date)
  await from.fill(time)
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
  await button('Save').click()
  await closed
  expect(getSaved()).toMatchObject([{ from: `${moment}:00.000Z`, timezone: { id: expect.any(Number) } }])
  await editMeeting('Show the samples')
  await expect.element(day).toHaveValue(date)
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
})
