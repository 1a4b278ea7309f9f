/*
 * Checks the functions that make and change the time of a meeting, on plain values and without a
 * page. A test builds a value from wall-clock texts with timeOf, passes it through a function and
 * often reads the result back as texts with tell. Where the present matters, itIs fixes the clock;
 * where the phone's zone matters, travelTo changes it. Both would outlast a test, so the hook
 * below undoes them.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  changeAllDay,
  changeDay,
  changeEnd,
  changeStart,
  changeTimezone,
  findPhoneTimezone,
  getKnownTimezones,
  isBeforeNow,
  isBeforeToday,
  isMultiDay,
  type MeetingTime,
  newMeetingTime,
  toShownTime,
} from '../src/data/activities/meeting_time'
import { travelTo } from './travel_to'

afterEach(() => {
  vi.restoreAllMocks()
  // Returned so that Vitest waits for it before the next test begins.
  return travelTo()
})

const INDIA = 'Asia/Calcutta'
/**
 * A time that a zone skips moves forward by the length of the gap: 00:00 on 2030-03-31 becomes
 * 01:00 in Beirut.
 */
const at = (text: string, zone = INDIA) => Temporal.PlainDateTime.from(text).toZonedDateTime(zone)

function timeOf([from, to]: readonly [string, string], { isAllDay = false, zone = INDIA } = {}): MeetingTime {
  return { start: at(from, zone), end: at(to, zone), isAllDay, timezone: { id: 1, name: zone } }
}

const tell = ({ start, end }: MeetingTime) =>
  [start, end].map((moment) =>
    moment.toPlainDateTime().toString({ smallestUnit: 'minute' }).replace('T', ' '),
  )

/** Sets the clock of the phone. */
function itIs(now: Temporal.ZonedDateTime) {
  // Without an argument the zone is that of the given moment, so the mock also decides in which
  // zone the phone seems to be.
  vi.spyOn(Temporal.Now, 'zonedDateTimeISO').mockImplementation((zone = now.timeZoneId) =>
    now.withTimeZone(zone),
  )
  // The date needs a mock of its own, since replacing one function of Temporal.Now leaves the
  // others on the real clock.
  vi.spyOn(Temporal.Now, 'plainDateISO').mockImplementation((zone = now.timeZoneId) =>
    now.withTimeZone(zone).toPlainDate(),
  )
}

// A start picked beyond the end does not keep the length: the end goes to the next half hour, so
// 10:15 gives 10:30. An end picked before the start takes the start to the half hour before it,
// 09:20 giving 09:00. If the order still holds, the other part stays. After 23:40 the next half
// hour would be midnight, so 23:59 keeps the meeting within its day.
test.each([
  ['09:00', '09:30', 'start', '10:00', '10:00', '10:30'],
  ['09:00', '10:00', 'start', '10:15', '10:15', '10:30'],
  ['09:00', '10:30', 'start', '10:45', '10:45', '11:00'],
  ['09:00', '10:30', 'start', '10:00', '10:00', '10:30'],
  ['09:00', '09:30', 'start', '23:40', '23:40', '23:59'],
  ['09:30', '10:00', 'end', '09:00', '08:30', '09:00'],
  ['09:30', '10:00', 'end', '09:20', '09:00', '09:20'],
  ['10:00', '11:00', 'end', '09:45', '09:30', '09:45'],
  ['10:00', '11:00', 'end', '12:00', '10:00', '12:00'],
  ['10:00', '11:00', 'end', '00:10', '00:00', '00:10'],
])('from %s to %s, with the %s at %s: from %s to %s', (from, to, part, picked, start, end) => {
  const change = part === 'start' ? changeStart : changeEnd
  const moved = change(timeOf([`2030-03-05T${from}`, `2030-03-05T${to}`]), at(`2030-03-05T${picked}`))
  expect(tell(moved)).toEqual([`2030-03-05 ${start}`, `2030-03-05 ${end}`])
})

test('an end at 00:00 is the midnight after the start, and from there goes back to the same day', () => {
  const evening = timeOf(['2030-03-05T23:00', '2030-03-05T23:30'])
  // Taken literally, this moment lies 23 hours before the start; as an end it counts as the close
  // of that day.
  const tillMidnight = changeEnd(evening, at('2030-03-05T00:00'))
  expect(tell(tillMidnight)).toEqual(['2030-03-05 23:00', '2030-03-06 00:00'])
  // The end is exclusive: a meeting that stops at 00:00 on the 6th does not touch the 6th.
  expect(isMultiDay(tillMidnight)).toBe(false)
  // An input for a time keeps the day of the moment that it shows.
  expect(tell(changeEnd(tillMidnight, at('2030-03-06T23:45')))).toEqual([
    '2030-03-05 23:00',
    '2030-03-05 23:45',
  ])
  // 23:59 cannot also be the end of a meeting that starts then, so here the end does cross to
  // midnight.
  expect(tell(changeStart(evening, at('2030-03-05T23:59')))).toEqual(['2030-03-05 23:59', '2030-03-06 00:00'])
})

test('a meeting over several days keeps its length on another day, and its end takes a day, too', () => {
  const fair = timeOf(['2030-03-05T10:00', '2030-03-07T18:00'])
  expect(tell(changeDay(fair, at('2030-03-30T00:00')))).toEqual(['2030-03-30 10:00', '2030-04-01 18:00'])
  expect(tell(changeEnd(fair, at('2030-03-06T09:00')))).toEqual(['2030-03-05 10:00', '2030-03-06 09:00'])
  // This end has a day of its own, so 00:00 stays on the 4th and the start goes before it.
  expect(tell(changeEnd(fair, at('2030-03-04T00:00')))).toEqual(['2030-03-03 23:30', '2030-03-04 00:00'])
  expect(tell(changeStart(fair, at('2030-03-05T20:00')))).toEqual(['2030-03-05 20:00', '2030-03-07 18:00'])
})

test('all-day meetings last from day to day, and those of today begin tomorrow', () => {
  itIs(at('2030-03-05T10:10'))
  const morning = timeOf(['2030-03-05T10:30', '2030-03-05T11:00'])
  const tomorrow = changeAllDay(morning, true)
  expect([tomorrow.isAllDay, isMultiDay(tomorrow)]).toEqual([true, false])
  expect(tell(tomorrow)).toEqual(['2030-03-06 00:00', '2030-03-07 00:00'])
  expect(tell(changeAllDay(tomorrow, false))).toEqual(['2030-03-06 00:00', '2030-03-06 00:30'])
  const nights = timeOf(['2030-03-08T22:00', '2030-03-10T06:00'])
  expect(tell(changeAllDay(nights, true))).toEqual(['2030-03-08 00:00', '2030-03-11 00:00'])
})

test('another zone keeps the moments of a meeting, but the days of an all-day one', () => {
  const sydney = { id: 9, name: 'Australia/Sydney' }
  const evening = timeOf(['2030-03-05T17:30', '2030-03-05T20:00'])
  // 17:30 in India is 12:00 UTC and 23:00 in Sydney; the end lands after midnight there, which
  // makes two days of it.
  const inSydney = changeTimezone(evening, sydney)
  expect(tell(inSydney)).toEqual(['2030-03-05 23:00', '2030-03-06 01:30'])
  expect(inSydney.timezone).toBe(sydney)
  expect(isMultiDay(inSydney)).toBe(true)
  const day = timeOf(['2030-03-05T00:00', '2030-03-06T00:00'], { isAllDay: true })
  const dayInSydney = changeTimezone(day, sydney)
  expect(tell(dayInSydney)).toEqual(tell(day))
  // Midnight in Sydney is 13:00 UTC of the day before, in India it is 18:30: the moment has to
  // change for the date to stay.
  expect(dayInSydney.start.toInstant().toString()).toBe('2030-03-04T13:00:00Z')
})

test('on the days when clocks change, meetings take the times that there are', () => {
  const zone = 'Europe/Berlin'
  const night = timeOf(['2030-03-30T02:30', '2030-03-30T03:00'], { zone })
  // Clocks jump from 02:00 to 03:00 that night, so 02:30 becomes 03:30, and the end moves to 04:00
  // to keep the half hour.
  expect(tell(changeDay(night, at('2030-03-31T00:00', zone)))).toEqual([
    '2030-03-31 03:30',
    '2030-03-31 04:00',
  ])
  const day = timeOf(['2030-03-30T00:00', '2030-03-31T00:00'], { zone, isAllDay: true })
  const short = changeDay(day, at('2030-03-31T00:00', zone))
  // An all-day end is the next midnight, not a fixed 24 hours on.
  expect(short.start.until(short.end).hours).toBe(23)
  const long = changeDay(day, at('2030-10-27T00:00', zone))
  expect(long.start.until(long.end).hours).toBe(25)
  expect(changeEnd(night, at('2030-03-30T04:00', zone)).end.hour).toBe(4)

  // In Beirut, this day begins at 01:00.
  const beirut = { zone: 'Asia/Beirut', isAllDay: true }
  const before = timeOf(['2030-03-30T00:00', '2030-03-31T00:00'], beirut)
  expect([tell(before)[1], isMultiDay(before)]).toEqual(['2030-03-31 01:00', false])
  const after = changeDay(before, at('2030-03-31T12:00', beirut.zone))
  expect(tell(after)).toEqual(['2030-03-31 01:00', '2030-04-01 00:00'])
  expect(tell(changeDay(after, at('2030-03-29T12:00', beirut.zone)))).toEqual([
    '2030-03-29 00:00',
    '2030-03-30 00:00',
  ])
})

// The start is the next half hour, 10:10 giving 10:30. The end comes 30 minutes later, but stops
// at 23:59 for a start at 23:30; from 23:40 the whole meeting falls on the next day.
test.each([
  ['10:10', ['2030-03-05 10:30', '2030-03-05 11:00']],
  ['10:45', ['2030-03-05 11:00', '2030-03-05 11:30']],
  ['23:10', ['2030-03-05 23:30', '2030-03-05 23:59']],
  ['23:40', ['2030-03-06 00:00', '2030-03-06 00:30']],
])('a new meeting at %s is planned for %s', (now, planned) => {
  itIs(at(`2030-03-05T${now}:20`, 'Australia/Sydney'))
  const time = newMeetingTime()
  expect(tell(time)).toEqual(planned)
  expect(time.start.timeZoneId).toBe('Australia/Sydney')
})

test("the phone's zone is found under any of its names, and one that the phone doesn't know is not on offer", async () => {
  const timezones = [
    { id: 1, name: 'Middle/Earth' },
    { id: 2, name: 'Europe/Berlin' },
    { id: 3, name: 'Asia/Kolkata' },
  ]
  await travelTo('Asia/Calcutta')
  // Both names mean one zone, so comparing the texts alone would miss entry 3.
  expect(findPhoneTimezone(timezones).id).toBe(3)
  await travelTo('Europe/Berlin')
  expect(findPhoneTimezone(timezones).id).toBe(2)
  await travelTo('America/New_York')
  expect(findPhoneTimezone(timezones)).toEqual({ id: 372, name: 'Asia/Calcutta' })
  expect(getKnownTimezones(timezones).map(({ id }) => id)).toEqual([2, 3])
})

test('today and now are those of the zone of the meeting', () => {
  // In New York this is 15:30:40 on the 4th, so today is still the 4th there.
  itIs(at('2030-03-05T02:00:40', 'Asia/Calcutta'))
  const zone = 'America/New_York'
  const isPast = (from: string) => {
    const time = timeOf([from, '2030-03-09T00:00'], { zone })
    return [isBeforeToday(time), isBeforeNow(time)]
  }
  // This start is 40 seconds past, yet not before now: whole minutes are compared.
  expect(isPast('2030-03-04T15:30')).toEqual([false, false])
  expect(isPast('2030-03-04T15:29')).toEqual([false, true])
  expect(isPast('2030-03-03T23:00')).toEqual([true, true])
})

test("a meeting is read by the phone's clocks, an all-day one by its own", async () => {
  await travelTo('America/New_York')
  const late = timeOf(['2030-03-05T09:00', '2030-03-05T10:00'])
  expect(tell(toShownTime(late))).toEqual(['2030-03-04 22:30', '2030-03-04 23:30'])
  const day = timeOf(['2030-03-05T00:00', '2030-03-06T00:00'], { isAllDay: true })
  expect(tell(toShownTime(day))).toEqual(tell(day))
})
