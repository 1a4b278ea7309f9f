/*
 * Fills in the form for a new or an existing meeting and compares what is sent with what was
 * typed, above all the moments in UTC against the day, time and zone on the screen. planMeeting
 * and editMeeting open the form and hand back closed, a promise that settles when the form is
 * done. Tests await it before they count or read the saved bodies. The repository asks the same
 * service directly, to find meetings and to see what a save has left there.
 */
import { afterEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { MeetingsRepository } from '../src/data/activities/meetings_repository'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { expectAccessible } from './expect_accessible'
import { type AppOptions, openApp, refusal } from './open_app'
import { travelTo } from './travel_to'

// A new form starts in the zone of the phone, so one left over from another test would change the
// moments that are sent.
afterEach(() => travelTo())

/**
 * Exact, since 'Meeting' would otherwise match 'Cancel meeting' as well.
 */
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

/**
 * The primary address is second on purpose, so taking the first one would show in the saved
 * participant.
 */
const EMAILS = [{ value: 'office@example.com' }, { value: 'home@example.com', primary: true }]

/** Opens the form of a new meeting with the first lead. */
async function planMeeting(options: AppOptions = {}) {
  const sent = await openApp('home', options)
  const [first] = (await new LeadsRepository().search()).content
  const { id, firstName, lastName } = first as NonNullable<typeof first>
  const lead = { kind: 'lead' as const, id, name: `${firstName} ${lastName}`, emails: EMAILS }
  // Not awaited here: it settles when the form closes, so waiting would hang. It is returned
  // within an object because an async function would wait for a promise returned by itself.
  const closed = navigator.open('home/meeting_form', { relatedTo: lead })
  await expect.element(title).toBeVisible()
  // Compares the whole request, so that searches, which go to 'POST meetings/search', aren't
  // counted as saves. It reads the list at each call.
  const getSaved = () =>
    sent
      .filter(({ request }) => request === 'POST meetings/')
      .map(({ body }) => body as Record<string, unknown>)
  return { lead, closed, sent, getSaved }
}

/** Opens the form of the newest meeting of this title. */
async function editMeeting(name: string) {
  const { content } = await repository.search({ size: 1000 })
  const id = content.find((meeting) => meeting.title === name)?.id as number
  const closed = navigator.open('home/meeting_form', { id })
  // The title arrives with the loaded meeting, so tests that go on from here don't type into a
  // form that is still to be filled.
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
  // Two characters are enough to enable the button but one short of the minimum, so it is the tap
  // on Save that brings the message.
  await title.fill('Ng')
  await button('Save').click()
  await expect.element(page.getByText('Enter the value having a length between 3 - 255')).toBeVisible()
  await title.fill('Show the samples')
  await button('Save').click()
  await closed
  // A save that was sent twice would leave something in others.
  const [first, ...others] = getSaved()
  expect(others).toEqual([])
  // The service takes the ids as text and the moments with a blank in place of the 'T'. The
  // pattern also holds the proposed start to a full or half hour. The address goes with the
  // participant and not with the related record.
  expect(first).toEqual({
    title: 'Show the samples',
    allDay: false,
    from: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:[03]0:00.000Z$/),
    to: expect.any(String),
    timezone: expect.any(Object),
    participants: [{ id: String(lead.id), entity: 'lead', name: lead.name, email: 'home@example.com' }],
    relatedTo: [{ id: String(lead.id), entity: 'lead', name: lead.name }],
  })
})

// The last column is in UTC: 18:00 in Los Angeles, eight hours behind, is 02:00 on the next day.
// In New York the clocks jump from 2:00 to 3:00 that night, so 02:30 becomes 03:30. In Berlin
// 02:30 comes in summer time first and then in winter time; the first is taken, two hours ahead,
// which gives 00:30.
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
  // The id of the zone comes from the account's list, so a number here shows that the phone's zone
  // was found in it.
  expect(getSaved()).toMatchObject([{ from: `${moment}:00.000Z`, timezone: { id: expect.any(Number) } }])
  // Opens the saved meeting again, so the way back from UTC to the day and time is checked as
  // well.
  await editMeeting('Show the samples')
  await expect.element(day).toHaveValue(date)
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
})

// From midnight to the next midnight in the zone of the meeting. New York is five hours behind at
// the start of that day and four at its end, so it runs from 05:00 to 04:00.
test.each([
  ['Australia/Sydney', '2030-03-05', '2030-03-04 13:00', '2030-03-05 13:00'],
  ['America/Los_Angeles', '2030-03-05', '2030-03-05 08:00', '2030-03-06 08:00'],
  // This day has 23 hours.
  ['America/New_York', '2031-03-09', '2031-03-09 05:00', '2031-03-10 04:00'],
])('in %s, all of %s is from %s to %s', async (name, date, start, end) => {
  await travelTo(name)
  const { closed, getSaved } = await planMeeting()
  await title.fill('Trade fair')
  await allDay.click()
  await expect.element(from).toBeDisabled()
  await expect.element(to).toBeDisabled()
  await day.fill(date)
  await button('Save').click()
  await closed
  expect(getSaved()).toMatchObject([{ allDay: true, from: `${start}:00.000Z`, to: `${end}:00.000Z` }])
  // On a phone in India the start of the Sydney case, 13:00 UTC on 4 March, is still 4 March. The
  // form has to show 5 March, so it must read the day in the meeting's zone.
  await travelTo('Asia/Calcutta')
  await editMeeting('Trade fair')
  await expect.element(day).toHaveValue(date)
  await expect.element(allDay).toBeChecked()
})

test('another zone keeps the moments, and the note tells them by the phone', async () => {
  await travelTo('Asia/Calcutta')
  const { closed, getSaved } = await planMeeting()
  await title.fill('Show the samples')
  await day.fill('2030-06-03')
  // 04:00 in India is 22:30 UTC on the day before and 18:30 in New York, so the change of zone
  // moves the date back as well.
  await from.fill('04:00')
  await to.fill('04:30')
  await zone.click()
  await page.getByRole('combobox', { name: 'Search' }).fill('new_york')
  await page.getByRole('option', { name: 'America/New_York' }).click()
  await expect.element(day).toHaveValue('2030-06-02')
  await expect.element(from).toHaveValue('18:30')
  // The note keeps telling the times typed at first, since the phone is still in India.
  const note = /from '03 Jun 2030, 04:00 AM to 03 Jun 2030, 04:30 AM' in your calendar \[UTC\+05:30 \(IST\)\]/
  await expect.element(zone).toHaveAccessibleDescription(note)
  // Midnight is earlier on the clock than 18:30, so the end is taken to be on the next day: 00:00
  // on 3 June in New York is 04:00 UTC.
  await to.fill('00:00')
  await button('Save').click()
  await closed
  expect(getSaved()).toMatchObject([
    {
      from: '2030-06-02 22:30:00.000Z',
      to: '2030-06-03 04:00:00.000Z',
      timezone: { name: 'America/New_York' },
    },
  ])
})

/**
 * The request that brings the zones of the account; the tests below refuse it, delay it or replace
 * its list.
 */
const LISTS = 'GET picklists/standard'

test('a phone whose zone the account lacks plans in the one of the account', async () => {
  await travelTo('Pacific/Chatham')
  // A list without the zone of the phone. The form then has to fall back on Asia/Calcutta, where
  // 09:00 is 03:30 UTC.
  const lists = { TIMEZONE: [{ id: 372, name: 'Asia/Calcutta' }], CURRENCY: [] }
  const { closed, getSaved } = await planMeeting({ replies: { [LISTS]: () => Response.json(lists) } })
  await expect.element(zone).toHaveTextContent('Asia/Calcutta')
  await title.fill('Show the samples')
  await day.fill('2030-03-05')
  await from.fill('09:00')
  await button('Save').click()
  await closed
  expect(getSaved()).toMatchObject([{ from: '2030-03-05 03:30:00.000Z', timezone: lists.TIMEZONE[0] }])
})

test('a new meeting waits for the zones of the account, which can be asked for again', async () => {
  const failures = [refusal(503)]
  // The first request takes the refusal out of the list. Later ones get undefined, on which the
  // service gives its usual reply.
  const { closed, getSaved } = await planMeeting({ replies: { [LISTS]: () => failures.pop() } })
  await title.fill('Show the samples')
  await button('Save').click()
  // The zones were refused, so Save can't go on and marks the field instead of sending a meeting
  // without a zone.
  await expect.element(zone).toHaveAccessibleDescription('This is required field')
  expect(getSaved()).toEqual([])
  await button('Try again').click()
  await expect.element(zone).not.toHaveAccessibleDescription('This is required field')
  await button('Save').click()
  await closed
  expect(getSaved()).toHaveLength(1)
})

test('a meeting that is saved before the zones are there is sent with its zone', async () => {
  // Settles with undefined, so the service's usual list follows, but not before the test lets it.
  const zones = Promise.withResolvers<undefined>()
  const { closed, getSaved } = await planMeeting({ replies: { [LISTS]: () => zones.promise } })
  await title.fill('Show the samples')
  await button('Save').click()
  await expect.element(page.getByText('Saving')).toBeVisible()
  // Unlike after a refusal, the save waits here: the form says that it is saving, and the request
  // goes out once the zones have come.
  expect(getSaved()).toEqual([])
  zones.resolve(undefined)
  await closed
  expect(getSaved()).toMatchObject([{ timezone: { id: expect.any(Number) } }])
})

test('the zones of the account may come while a day is being picked', async () => {
  await travelTo('Pacific/Chatham')
  const zones = Promise.withResolvers<Response>()
  const { closed, getSaved } = await planMeeting({ replies: { [LISTS]: () => zones.promise } })
  await title.fill('Show the samples')
  // Puts the focus into the input before the zones come, so the form changes its zone while the
  // user is at work in it.
  await day.click()
  const timezone = { id: 372, name: 'Asia/Calcutta' }
  zones.resolve(Response.json({ TIMEZONE: [timezone], CURRENCY: [] }))
  await expect.element(zone).toHaveTextContent('Asia/Calcutta')
  // Typed after the change, so the day and the 09:00 below count in Asia/Calcutta and not in the
  // zone of the phone.
  await day.fill('2030-03-05')
  await from.fill('09:00')
  await button('Save').click()
  await closed
  expect(getSaved()).toMatchObject([{ from: '2030-03-05 03:30:00.000Z', timezone }])
})

test('the hours that a picker passes on its way leave the other end alone', async () => {
  await planMeeting()
  await day.fill('2030-03-05')
  await from.fill('10:00')
  // The first two lie before the start at 10:00. If each were taken as final, the start could be
  // moved to fit and would stay wrong once 14:00 is reached.
  for (const passed of ['02:30', '02:00', '14:00']) await to.fill(passed)
  await expect.element(from).toHaveValue('10:00')
  await expect.element(to).toHaveValue('14:00')
})

test('a skipped time is mended in the input at once, also when nothing else changes', async () => {
  await travelTo('America/New_York')
  await planMeeting()
  await day.fill('2031-03-09')
  await from.fill('03:30')
  // The time is mended to 03:30, which the form already holds from the line above. Its value
  // doesn't change, so the input has to be set right without relying on that.
  await from.fill('02:30')
  await expect.element(from).toHaveValue('03:30')
})

test('days and times that are over are refused', async () => {
  const { closed, getSaved } = await planMeeting()
  await title.fill('Show the samples')
  const today = Temporal.Now.plainDateISO()
  // In a template a plain date gives its ISO form, such as 2030-03-05, which is what a date input
  // takes.
  await day.fill(`${today.subtract({ days: 1 })}`)
  await expect.element(page.getByText('Meeting cannot be before today')).toBeVisible()
  await button('Save').click()
  await expect.element(page.getByText('1 error')).toBeVisible()
  // Tomorrow rather than today, so that the outcome doesn't depend on the hour at which the test
  // runs.
  await day.fill(`${today.add({ days: 1 })}`)
  await button('Save').click()
  await closed
  expect(getSaved()).toHaveLength(1)
})

test('ten taps send one meeting', async () => {
  const { closed, getSaved } = await planMeeting()
  await title.fill('Show the samples')
  // Clicks the element directly, so that the taps follow one another without the waits of a
  // locator.
  for (let i = 0; i < 10; i++) (button('Save').element() as HTMLElement).click()
  await closed
  expect(getSaved()).toHaveLength(1)
})

test('a refused save says why and keeps everything typed', async () => {
  // Used up by the first save; the second finds the list empty and reaches the service.
  const answers = [refusal(400, undefined, 'Pick another title')]
  const { lead, closed, getSaved } = await planMeeting({ replies: { 'POST meetings/': () => answers.pop() } })
  await title.fill('Show the samples')
  await day.fill('2030-03-05')
  await page.getByLabelText('Location').fill('Showroom')
  await page.getByLabelText('Description').fill('Two chairs,\none desk')
  await button('Save').click()
  await expect.element(page.getByText('Pick another title')).toBeVisible()
  await expect.element(day).toHaveValue('2030-03-05')
  await expect.element(invitees).toHaveTextContent(lead.name)
  await button('Save').click()
  await closed
  const [first, second] = getSaved()
  expect(first).toMatchObject({ location: 'Showroom', description: 'Two chairs,\none desk' })
  // Equal in every field, so the refusal has cost nothing that was typed, the line break included.
  expect(second).toEqual(first)
})

test.each([
  ['as it is', 'Show the samples', 0],
  ['with another title', 'Show all samples', 1],
])('a meeting whose save got no reply is saved again %s, and is there once', async (_, name, edits) => {
  // Made here so that the stub below can pass the save on to the same service that the app and the
  // repository use.
  const service = createService()
  const { closed, sent, getSaved } = await planMeeting({
    service,
    replies: {
      async 'POST meetings/'(message) {
        // The meeting is really stored before the error is thrown. The clone leaves the body of
        // the original message unread.
        await service.fetch(message.clone())
        throw new TypeError('Failed to fetch')
      },
      // The owner needn't be among those who are invited.
      async 'POST meetings/search'(message) {
        // The search for meetings to which the user is invited finds nothing here, so the form has
        // to come upon the stored meeting in another way. Other searches get undefined and go to
        // the service.
        const isForInvited = (await message.clone().text()).includes('participants')
        return isForInvited ? Response.json({ content: [] }) : undefined
      },
    },
  })
  await title.fill('Show the samples')
  await button('Save').click()
  await expect.element(page.getByText('There was no answer')).toBeVisible()
  await title.fill(name)
  // The form must look for the meeting before it sends anything. With the same title there is
  // nothing left to do; with another one it changes the stored meeting by a PUT.
  await button('Save').click()
  await closed
  expect(getSaved()).toHaveLength(1)
  expect(sent.filter(({ request }) => request.startsWith('PUT'))).toHaveLength(edits)
  const { content } = await repository.search({ size: 1000 })
  // Both titles end in 'samples', so a second copy would show here under either name.
  expect(content.filter((meeting) => meeting.title.endsWith('samples'))).toMatchObject([{ title: name }])
})

test('a past meeting with a new title is the same in all else, though look-ups and zones fail', async () => {
  // Both requests fail for the whole test, so the form has to get the zone and the invitees from
  // the meeting itself.
  const sent = await openApp('home', {
    replies: { [LISTS]: () => refusal(503), 'GET search/meeting-invitee/lookup': () => refusal(503) },
  })
  const { content } = await repository.search({ size: 1000, sortParam: { by: 'from', order: 'asc' } })
  // The search is sorted by start, so this is the earliest meeting of the user with the id 1 that
  // is still scheduled.
  const past = content.find(({ owner, status }) => owner?.id === 1 && status === 'scheduled')
  const id = past?.id as number
  // The save changes these two, so they are left out of the comparison at the end.
  const { updatedAt, updatedBy, ...before } = await repository.getDetails(id)
  // Makes sure that the meeting found is really over; otherwise the test would pass without
  // checking its case.
  expect(before.time.end.epochMilliseconds).toBeLessThan(Date.now())
  const closed = navigator.open('home/meeting_form', { id })
  await expect.element(heading('Edit Meeting')).toBeVisible()
  // Nothing has been changed yet, so there is nothing to save.
  await expect.element(button('Save')).toBeDisabled()
  await expectAccessible()
  await title.fill('Another title')
  await button('Save').click()
  await closed
  expect(sent.filter(({ request }) => request === `PUT meetings/${id}`)).toHaveLength(1)
  expect(await repository.getDetails(id)).toMatchObject({ ...before, title: 'Another title' })
})

test('a meeting is cancelled from its form, once the user has said so', async () => {
  const sent = await openApp('home')
  const { content } = await repository.search({ size: 1000 })
  const { id, title: name } =
    content.find(({ owner, status }) => owner?.id === 1 && status === 'scheduled') ?? {}
  const closed = navigator.open('home/meeting_form', { id })
  await button('Cancel meeting').click()
  await expect.element(page.getByText(`cancel the meeting "${name}"?`)).toBeVisible()
  await button('No').click()
  // The question has to be gone before the form's own button is used again.
  await expect.element(button('No')).not.toBeInTheDocument()
  await button('Cancel meeting').click()
  await button('Yes').click()
  // The form closes by itself once the meeting is cancelled, without a save.
  await closed
  expect(sent.filter(({ request }) => request.endsWith('/cancel'))).toHaveLength(1)
  expect(await repository.getDetails(id as number)).toMatchObject({ status: 'cancelled' })
})

test('a meeting that is planned from a lead is shown on its page', async () => {
  await openApp('home')
  await page.getByRole('article').first().click()
  await button('Actions').click()
  await button('Meeting').click()
  await title.fill('Show the samples')
  await button('Save').click()
  await expect.element(page.getByRole('tab', { name: 'Meetings' })).toHaveAttribute('aria-selected', 'true')
  await expect.element(page.getByText('Show the samples')).toBeVisible()
  await expect.element(title).not.toBeInTheDocument()

  // Leaves the Meetings tab, so the second meeting can be seen only if saving it brings that tab
  // back.
  await page.getByRole('tab', { name: 'Notes' }).click()
  await button('Actions').click()
  await button('Meeting').click()
  await title.fill('Sign the order')
  await button('Save').click()
  await expect.element(page.getByText('Sign the order')).toBeVisible()
})

test('without the right to it, no meeting is planned from a lead', async () => {
  const action = { read: true, update: true, updateAll: true, note: true }
  // Lists rights on leads alone; the one for meetings is missing altogether.
  const permissions = [{ name: 'lead', action }]
  await openApp('home', { replies: { 'GET users/me/permissions': () => Response.json(permissions) } })
  await page.getByRole('article').first().click()
  await button('Actions').click()
  // Shows that the sheet is open and the rights are known, so the missing button below isn't just
  // late.
  await expect.element(button('Reassign')).toBeVisible()
  await expect.element(button('Meeting')).not.toBeInTheDocument()
})

test('whoever removes the last invitee hears at once that somebody has to come', async () => {
  const { lead } = await planMeeting()
  await invitees.getByRole('button', { name: `Remove ${lead.name}` }).click()
  await button('Yes').click()
  // Appears without a tap on Save.
  await expect.element(page.getByText('This is required field')).toBeVisible()
  // The lead was both the invitee and the related record, and removing it empties the second list
  // as well, which then disappears.
  await expect.element(related).not.toBeInTheDocument()
})
