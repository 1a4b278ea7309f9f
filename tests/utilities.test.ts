import { expect, test, vi } from 'vitest'
import {
  combineTimeOfDay,
  dateTimeFromString,
  formatToUtcString,
  getDuration,
  getNextAbsolute30Minutes,
  getPreviousAbsolute30Minutes,
  getTimezoneAwareDateTime,
  getTimezoneOffset,
  getVerboseDateTimeRepresentation,
  toHMSFormat,
} from '../src/core/utils/dates'
import { Debouncer } from '../src/core/utils/debouncer'
import {
  daySuffix,
  getDurationFromSeconds,
  getFileSizeFromBytes,
  getReadableString,
} from '../src/core/utils/numbers'
import { capitalize, getInitials, isEmailValid, isStrongPassword } from '../src/core/utils/strings'

const at = (text: string, zone = 'UTC') => Temporal.PlainDateTime.from(text).toZonedDateTime(zone)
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
  expect(['  ', 'Asha', 'asha  devi rao'].map(getInitials)).toEqual(['', 'A', 'ar'])
  expect(capitalize('north harbour LTD')).toBe('North Harbour LTD')
})

test('amounts, sizes, days and call times are told as people read them', () => {
  expect([undefined, 100, 1234.5, 1200, -7.25].map(getReadableString)).toEqual([
    '',
    '100',
    '1,234.5',
    '1,200',
    '-7.25',
  ])
  expect([-1, 0, 512, 1000, 1_500_000, 1e9, 5e12].map(getFileSizeFromBytes)).toEqual([
    '0 Bytes',
    '0 Bytes',
    '512.00 Bytes',
    '1.00 KB',
    '1.50 MB',
    '1.00 GB',
    '5000.00 GB',
  ])
  expect([1, 2, 3, 4, 11, 12, 13, 20, 21, 22, 23, 31].map(daySuffix).join()).toBe(
    '1st,2nd,3rd,4th,11th,12th,13th,20th,21st,22nd,23rd,31st',
  )
  expect([0, 45, 90, 3660, 4500, 5400].map(getDurationFromSeconds).map(({ value }) => value)).toEqual([
    0, 45, 1.5, 61, 75, 1.5,
  ])
})

test.each([
  ['10:00', '09:30:00', '10:30:00'],
  ['10:17:40', '10:00:00', '10:30:00'],
  ['10:30', '10:00:00', '11:00:00'],
  ['10:31', '10:30:00', '11:00:00'],
  ['00:00:40', '00:00:00', '00:30:00'],
  ['23:45:10', '23:30:00', '23:59:00'],
])('the half hours around %s are %s and %s', (time, previous, next) => {
  const dateTime = at(`2026-03-05T${time}`)
  expect(clock(getPreviousAbsolute30Minutes(dateTime))).toBe(previous)
  expect(clock(getNextAbsolute30Minutes(dateTime))).toBe(next)
})

test('the day before a change of the clocks is yesterday, though it was 23 hours long', () => {
  vi.spyOn(Temporal.Now, 'timeZoneId').mockReturnValue('Europe/Berlin')
  vi.spyOn(Temporal.Now, 'zonedDateTimeISO').mockReturnValue(at('2026-03-30T00:10', 'Europe/Berlin'))
  const tell = (text: string) => getVerboseDateTimeRepresentation(at(text, 'Europe/Berlin'))
  expect(tell('2026-03-30T00:05')).toBe('Today, 12:05 AM')
  expect(tell('2026-03-29T00:30')).toBe('Yesterday, 12:30 AM')
  expect(tell('2026-03-28T23:30')).toBe('28 Mar, 11:30 PM')
  vi.restoreAllMocks()
})

test('moments travel in UTC and are read back as the same moments', () => {
  const evening = combineTimeOfDay(
    Temporal.PlainDate.from('2026-06-02'),
    Temporal.PlainTime.from('00:00'),
    'Asia/Calcutta',
  )
  expect(formatToUtcString(evening)).toBe('2026-06-01T18:30:00.000Z')
  expect(dateTimeFromString('2026-06-01T18:30:00.000Z')?.epochMilliseconds).toBe(evening.epochMilliseconds)
  expect([undefined, '', 'soon'].map(dateTimeFromString)).toEqual([undefined, undefined, undefined])
})

test('zones tell how far they are, and unknown ones change nothing', () => {
  const noon = at('2026-01-05T12:00')
  const inZone = (zone: string) => getTimezoneOffset(getTimezoneAwareDateTime(noon, zone))
  expect(inZone('Asia/Calcutta')).toBe('UTC+05:30 (IST)')
  expect(inZone('America/New_York')).toBe('UTC-05:00 (EST)')
  expect(inZone('America/St_Johns')).toMatch(/^UTC-03:30/)
  expect(inZone('Middle/Earth')).toBe('UTC-00:00 (UTC)')
})

test('times between moments are told in their largest unit', () => {
  const start = at('2026-01-01T00:00')
  const after = (duration: Temporal.DurationLike) => getDuration(start, start.add(duration))
  expect(
    [
      { seconds: -90 },
      { seconds: 59 },
      { minutes: 1 },
      { hours: 2 },
      { days: 45 },
      { days: 364 },
      { days: 730 },
    ].map(after),
  ).toEqual(['a few seconds', 'a few seconds', '1 minute', '2 hours', '1 month', '12 months', '2 years'])
  expect([65, 86_399, 86_400].map(toHMSFormat)).toEqual(['00:01:05', '23:59:59', '00:00:00'])
})

test('of several actions in quick succession only the last one runs', async () => {
  const ran: number[] = []
  const debouncer = new Debouncer(20)
  for (const action of [1, 2, 3]) debouncer.run(() => ran.push(action))
  await vi.waitFor(() => expect(ran).toEqual([3]))
})
