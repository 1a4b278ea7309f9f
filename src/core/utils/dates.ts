import { counted } from './numbers'

// A date-time is a moment in a zone: the phone's own, unless a meeting says otherwise.
export type DateTime = Temporal.ZonedDateTime

export const now = (): DateTime => Temporal.Now.zonedDateTimeISO()

/** Reads what the service writes. A text that is no date reads as none. */
export function dateTimeFromString(text = ''): DateTime | undefined {
  try {
    return Temporal.Instant.from(text).toZonedDateTimeISO(Temporal.Now.timeZoneId())
  } catch {
    return undefined
  }
}

/** How the service wants a moment: in UTC, to the second. */
export function formatToUtcString(dateTime: DateTime): string {
  const second = dateTime.toInstant().round({ smallestUnit: 'second', roundingMode: 'trunc' })
  return second.toString({ fractionalSecondDigits: 3 })
}

/** The day and the time of day in a zone; in the phone's own when there is none of that name. */
export function combineTimeOfDay(
  day: Temporal.PlainDate,
  time: Temporal.PlainTime,
  timeZone = Temporal.Now.timeZoneId(),
): DateTime {
  const plain = day.toPlainDateTime(time)
  try {
    return plain.toZonedDateTime(timeZone)
  } catch {
    return plain.toZonedDateTime(Temporal.Now.timeZoneId())
  }
}

/** The same moment as the clocks in another zone show it; unchanged when there is none of that name. */
export function getTimezoneAwareDateTime(dateTime: DateTime, timeZone?: string): DateTime {
  try {
    return timeZone ? dateTime.withTimeZone(timeZone) : dateTime
  } catch {
    return dateTime
  }
}

/** Writes a date-time in the letters of the usual date patterns: "dd MMM yyyy", "hh:mm a". */
export function formatDate(dateTime: DateTime, pattern = 'dd/MM/yyyy'): string {
  const { year, month, day, hour, minute, second } = dateTime
  const hourOfHalf = hour % 12 || 12
  const two = (value: number) => String(value).padStart(2, '0')
  const letters: Record<string, string | number> = {
    yyyy: year,
    MMMM: dateTime.toLocaleString('en', { month: 'long' }),
    MMM: dateTime.toLocaleString('en', { month: 'short' }),
    MM: two(month),
    dd: two(day),
    d: day,
    EEEE: dateTime.toLocaleString('en', { weekday: 'long' }),
    EEE: dateTime.toLocaleString('en', { weekday: 'short' }),
    HH: two(hour),
    hh: two(hourOfHalf),
    h: hourOfHalf,
    mm: two(minute),
    ss: two(second),
    a: hour < 12 ? 'AM' : 'PM',
  }
  return pattern.replace(/([a-z])\1*/gi, (letter) => String(letters[letter] ?? letter))
}

/** "Today, 09:30 AM", "Yesterday, …", else the day and the time. */
export function getVerboseDateTimeRepresentation(dateTime: DateTime): string {
  const today = now().toPlainDate()
  const day = dateTime.withTimeZone(Temporal.Now.timeZoneId()).toPlainDate()
  const time = formatDate(dateTime, 'hh:mm a')
  if (day.equals(today)) return `Today, ${time}`
  if (day.equals(today.subtract({ days: 1 }))) return `Yesterday, ${time}`
  return formatDate(dateTime, 'dd MMM, hh:mm a')
}

/** How far a zone is from UTC, with its short name: "UTC+05:30 (IST)". */
export function getTimezoneOffset(dateTime: DateTime): string {
  const minutes = Math.trunc(dateTime.offsetNanoseconds / 60e9)
  const sign = minutes >= 60 ? '+' : '-'
  const two = (value: number) => String(Math.abs(value)).padStart(2, '0')
  return `UTC${sign}${two(Math.trunc(minutes / 60))}:${two(minutes % 60)} (${zoneName(dateTime)})`
}

/** Each country's English knows the short names of its own zones only. */
function zoneName(dateTime: DateTime): string {
  const names = ['en-US', 'en-IN', 'en-GB', 'en-AU'].map(
    (locale) =>
      new Intl.DateTimeFormat(locale, { timeZone: dateTime.timeZoneId, timeZoneName: 'short' })
        .formatToParts(dateTime.epochMilliseconds)
        .find(({ type }) => type === 'timeZoneName')?.value ?? '',
  )
  return names.find((name) => !/^(GMT|UTC)./.test(name)) ?? names[0] ?? ''
}

/** The time from one moment to another in its largest unit. */
export function getDuration(from: DateTime, to: DateTime): string {
  const seconds = Math.trunc((to.epochMilliseconds - from.epochMilliseconds) / 1000)
  const days = Math.trunc(seconds / 86_400)
  if (seconds < 60) return 'a few seconds'
  if (seconds < 3600) return counted(Math.trunc(seconds / 60), 'minute')
  if (days < 1) return counted(Math.trunc(seconds / 3600), 'hour')
  if (days < 30) return counted(days, 'day')
  if (days < 365) return counted(Math.trunc(days / 30), 'month')
  return counted(Math.trunc(days / 365), 'year')
}

/** Hours, minutes and seconds of less than a day. */
export function toHMSFormat(seconds: number): string {
  if (seconds >= 86_400) return '00:00:00'
  return Temporal.PlainTime.from('00:00')
    .add({ seconds: Math.trunc(seconds) })
    .toString()
}

/** The half hour before: the day doesn't change. */
export function getPreviousAbsolute30Minutes(dateTime: DateTime): DateTime {
  const { hour, minute } = dateTime
  const back = minute === 0 ? (hour === 0 ? 0 : 30) : minute <= 30 ? minute : minute - 30
  return onTheMinute(dateTime).subtract({ minutes: back })
}

/** The half hour to come; the last minute when the day would be over. */
export function getNextAbsolute30Minutes(dateTime: DateTime): DateTime {
  const { hour, minute } = dateTime
  const on = minute < 30 ? 30 - minute : (hour === 23 ? 59 : 60) - minute
  return onTheMinute(dateTime).add({ minutes: on })
}

const onTheMinute = (dateTime: DateTime) => dateTime.round({ smallestUnit: 'minute', roundingMode: 'trunc' })
