import { afterEach, expect, test, vi } from 'vitest'
import {
  formatDate,
  formatToUtcString,
  getVerboseDateTimeRepresentation,
  toDateTime,
} from '../src/core/utils/dates'
import { Debouncer } from '../src/core/utils/debouncer'
import { getDuration, getDurationFromSeconds, toHMSFormat } from '../src/core/utils/durations'
import { getNextAbsolute30Minutes, getPreviousAbsolute30Minutes } from '../src/core/utils/half_hours'
import { getFileSizeFromBytes, getReadableString, readNumber, writeNumber } from '../src/core/utils/numbers'
import { capitalize, getInitials, isEmailValid } from '../src/core/utils/strings'
import { getTimezoneAwareDateTime, getTimezoneOffset } from '../src/core/utils/time_zones'
import { isStrongPassword } from '../src/features/login/blocs/password_reset_bloc'
import { setLanguage, travelTo } from './travel_to'

afterEach(() => Promise.all([travelTo(), setLanguage()]))

const at = (text: string, zone = 'UTC') => Temporal.ZonedDateTime.from(`${text}[${zone}]`)
const clock = (dateTime: Temporal.ZonedDateTime) => dateTime.toPlainTime().toString()

test.each([
  ['asha@example.com', true],
  [' asha.rao+crm@mail.example.com ', true],
  ['jörg.müller@büro.example', true],
  ['आशा@उदाहरण.भारत', true],
  ['asha@com', false],
  ['asha@example.c', false],
  ['asha@192.168.0.1', false],
  ['asha..rao@example.com', false],
  ['asha rao@example.com', false],
  ['asha@rao@example.com', false],
  ['<asha@example.com>', false],
  ['asha@-example.com', false],
  [`${'a'.repeat(65)}@example.com`, false],
  ['', false],
])('"%s" is an e-mail address: %s', (text, isValid) => {
  expect(isEmailValid(text)).toBe(isValid)
})

test.each([
  ['abcde1!', true],
  ['1234,5#', true],
  ['abc1!', false],
  ['abcdefg1', false],
  ['abcdefg!', false],
])('"%s" is a strong password: %s', (text, isStrong) => {
  expect(isStrongPassword(text)).toBe(isStrong)
})

test('names are shortened to the first letters of their ends', () => {
  expect(['  ', 'Asha', ' asha  devi rao '].map(getInitials)).toEqual(['', 'A', 'ar'])
  expect(capitalize(' north harbour LTD ')).toBe('North Harbour LTD')
})

test('amounts and sizes are told as people read them', () => {
  const amounts = [undefined, 0, 100, 1234.5, 1200, -7.25, -0.001]
  expect(amounts.map(getReadableString)).toEqual(['', '0', '100', '1,234.5', '1,200', '-7.25', '0'])
  const sizes = [-1, 512, 1000, 1_500_000, 1e9, 5e12].map(getFileSizeFromBytes)
  expect(sizes).toEqual(['0 Bytes', '512.00 Bytes', '1.00 KB', '1.50 MB', '1.00 GB', '5000.00 GB'])
})

test.each([
  // What is typed, and what it is on a phone that writes "1.5", and on one that writes "1,5".
  ['1.5', '1.5', '1.5'],
  ['1,5', '1.5', '1.5'],
  ['1,500', undefined, '1.500'],
  ['1.500', '1.500', undefined],
  ['0,500', '0.500', '0.500'],
  ['1234,567', '1234.567', '1234.567'],
  ['1,234,567', '1234567', '1234567'],
  ['12,34,567.5', '1234567.5', '1234567.5'],
  ['1.234,5', '1234.5', '1234.5'],
  ['1,234.5', '1234.5', '1234.5'],
  ['1 234 567,8', '1234567.8', '1234567.8'],
  [' -1,5 ', '-1.5', '-1.5'],
  ['−1,', '-1', '-1'],
  [',5', '0.5', '0.5'],
  ['12345678901234567890.12', '12345678901234567890.12', '12345678901234567890.12'],
])('"%s" is the number %s, or %s where decimals follow a comma', async (typed, number, numberWithComma) => {
  expect(readNumber(typed)).toBe(number)
  await setLanguage('de-DE')
  expect(readNumber(typed)).toBe(numberWithComma)
})

test('a text that is no number is not read as one', async () => {
  const texts = [
    '',
    ' ',
    ',',
    '-',
    '--1',
    '1 5',
    '1,2,3',
    '1,,5',
    '1.2.3',
    '1e5',
    '0x10',
    'Infinity',
    '9'.repeat(400),
  ]
  expect(texts.filter(readNumber)).toEqual([])
  await setLanguage('de-DE')
  expect(texts.filter(readNumber)).toEqual([])
})

test('a stored number is shown as it is typed, and can be read again', async () => {
  const numbers = [0, 1.5, -1234.567, 1e21, 1e-7, '12.50']
  const shown = ['0', '1.5', '-1234.567', '1000000000000000000000', '0.0000001', '12.50']
  expect(numbers.map(writeNumber)).toEqual(shown)
  await setLanguage('de-DE')
  expect(numbers.map(writeNumber)).toEqual(shown.map((text) => text.replace('.', ',')))
  expect(numbers.map(writeNumber).map(readNumber)).toEqual(shown)
  // These have digits of their own.
  await setLanguage('ar-EG')
  expect(numbers.map(writeNumber)).toEqual(shown)
})

test.each([
  ['America/New_York', '04/03/2026', '3:00 PM'],
  ['Asia/Calcutta', '05/03/2026', '1:30 AM'],
  ['Pacific/Auckland', '05/03/2026', '9:00 AM'],
])('in %s a moment is shown on its day there, and a day as itself', async (zone, day, time) => {
  await travelTo(zone)
  for (const moment of ['2026-03-04T20:00:00Z', '2026-03-04T20:00:00.000+0000', Date.UTC(2026, 2, 4, 20)]) {
    expect(formatDate(moment)).toBe(day)
    expect(formatDate(moment, 'h:mm a')).toBe(time)
  }
  expect(formatDate('2026-03-04')).toBe('04/03/2026')
})

test('dates are written in the usual letters', () => {
  const write = (pattern: string) => formatDate('2026-05-03T00:05:00Z', pattern)
  expect(write("EEEE, do MMMM yyyy 'at' h:mm a")).toBe('Sunday, 3rd May 2026 at 12:05 AM')
  expect(write('dd-MMM-yyy | hh:mm')).toBe('03-May-2026 | 12:05')
  const days = [1, 2, 4, 11, 12, 13, 21, 22, 23, 31].map((day) => formatDate(Date.UTC(2026, 0, day), 'do'))
  expect(days.join(' ')).toBe('1st 2nd 4th 11th 12th 13th 21st 22nd 23rd 31st')
  expect([undefined, '', 'soon'].map((text) => formatDate(text))).toEqual(['', '', ''])
})

test('a picked day comes back as the same day, also when the clocks change on it', async () => {
  for (const [zone, day, sent] of [
    ['Asia/Calcutta', '2026-06-02', '2026-06-01T18:30:00.000Z'],
    ['America/New_York', '2026-11-01', '2026-11-01T04:00:00.000Z'],
    // Here the day begins at one o'clock.
    ['Africa/Cairo', '2026-04-24', '2026-04-23T22:00:00.000Z'],
  ] as const) {
    await travelTo(zone)
    const midnight = at(day, Temporal.Now.timeZoneId())
    expect(formatToUtcString(midnight.add({ milliseconds: 70 }))).toBe(sent)
    expect(toDateTime(sent)?.toPlainDate().toString()).toBe(day)
  }
})

test('yesterday is the day before, though it was 23 hours long', async () => {
  await travelTo('Europe/Berlin')
  vi.spyOn(Temporal.Now, 'plainDateISO').mockReturnValue(Temporal.PlainDate.from('2026-03-30'))
  const tell = getVerboseDateTimeRepresentation
  expect(tell('2026-03-30T00:05')).toBe('Today, 12:05 AM')
  expect(tell('2026-03-29T00:30')).toBe('Yesterday, 12:30 AM')
  expect(tell('2026-03-28T23:30')).toBe('28 Mar, 11:30 PM')
  expect(tell('2026-03-31T08:00')).toBe('31 Mar, 08:00 AM')
  vi.restoreAllMocks()
})

test('a moment is shown by the clocks of a zone, and an unknown zone changes nothing', () => {
  const start = at('2026-01-05T09:00', 'Asia/Calcutta')
  const inZone = (zone?: string) => {
    const moment = getTimezoneAwareDateTime(start, zone)
    return `${formatDate(moment, 'dd MMM, hh:mm a')} ${getTimezoneOffset(moment)}`
  }
  expect(inZone()).toBe('05 Jan, 09:00 AM UTC+05:30 (IST)')
  expect(inZone('America/New_York')).toBe('04 Jan, 10:30 PM UTC-05:00 (EST)')
  expect(inZone('America/St_Johns')).toBe('05 Jan, 12:00 AM UTC-03:30 (Newfoundland Standard Time)')
  expect(inZone('UTC')).toBe('05 Jan, 03:30 AM UTC-00:00 (UTC)')
  expect(inZone('Middle/Earth')).toBe(inZone())
})

test.each([
  ['10:00', '09:30:00', '10:30:00'],
  ['10:17:40', '10:00:00', '10:30:00'],
  ['10:29:59.5', '10:00:00', '10:30:00'],
  ['10:30', '10:00:00', '11:00:00'],
  ['10:31', '10:30:00', '11:00:00'],
  ['00:00:40', '00:00:00', '00:30:00'],
  ['23:45:10', '23:30:00', '23:59:00'],
])('the half hours around %s are %s and %s', (time, previous, next) => {
  const dateTime = at(`2026-03-05T${time}`)
  expect(clock(getPreviousAbsolute30Minutes(dateTime))).toBe(previous)
  expect(clock(getNextAbsolute30Minutes(dateTime))).toBe(next)
})

test.each([
  [{ seconds: -90 }, 'a few seconds'],
  [{ seconds: 59 }, 'a few seconds'],
  [{ minutes: 1 }, '1 minute'],
  [{ hours: 23, minutes: 59 }, '23 hours'],
  [{ days: 45 }, '1 month'],
  [{ days: 364 }, '12 months'],
  [{ days: 730 }, '2 years'],
])('the time of %o is told as "%s"', (duration, told) => {
  const start = at('2026-01-01T00:00')
  expect(getDuration(start, start.add(duration))).toBe(told)
})

test('call times are shown by the clock and typed in the largest unit that fits', () => {
  expect([-1, 65, 86_399, 86_400].map(toHMSFormat)).toEqual(['00:00:00', '00:01:05', '23:59:59', '00:00:00'])
  const typed = [0, 45, 90, 3660, 3960, 4500, 7200].map((seconds) => {
    const { value, durationType } = getDurationFromSeconds(seconds)
    return `${value} ${durationType}`
  })
  expect(typed).toEqual([
    '0 Seconds',
    '45 Seconds',
    '1.5 Minutes',
    '61 Minutes',
    '1.1 Hours',
    '75 Minutes',
    '2 Hours',
  ])
})

test('of several actions in quick succession only the last one runs, and none once it is closed', () => {
  vi.useFakeTimers()
  const ran: string[] = []
  const debouncer = new Debouncer(100)
  for (const action of ['first', 'second', 'third']) {
    debouncer.run(() => ran.push(action))
    vi.advanceTimersByTime(50)
  }
  expect(ran).toEqual([])
  vi.advanceTimersByTime(50)
  expect(ran).toEqual(['third'])
  debouncer.run(() => ran.push('fourth'))
  debouncer.close()
  vi.runAllTimers()
  expect(ran).toEqual(['third'])
  vi.useRealTimers()
})
