import { S } from '../../texts/l10n'

// Replies, forms, filters and requests hold a moment as the service writes it: as UTC text, in a few replies as
// milliseconds. So it is compared, kept and sent back like any other value. It becomes a `DateTime` only where
// it is shown or calculated with: then it has a zone, the phone's own unless a meeting names another.
export type DateTime = Temporal.ZonedDateTime
export type Moment = string | number | DateTime

/** Undefined for an invalid date. Texts without a zone are read in the phone's zone, or in the one that is given. */
export function toDateTime(moment?: Moment, timeZone = Temporal.Now.timeZoneId()): DateTime | undefined {
  if (moment instanceof Temporal.ZonedDateTime) return moment
  const text = typeof moment === 'number' ? new Date(moment).toISOString() : moment
  try {
    return Temporal.ZonedDateTime.from(`${text}[${timeZone}]`, { offset: 'use' })
  } catch {
    return undefined
  }
}

/** How forms and filters send a moment: "2021-06-01T18:30:00.000Z". */
export function formatToUtcString(dateTime: DateTime): string {
  return dateTime.toInstant().toString({ smallestUnit: 'second' }).replace('Z', '.000Z')
}

/** How meetings and notifications write a moment: "2030-03-04 22:00:00.000Z". */
export function formatToSpacedString(dateTime: DateTime): string {
  const fractionalSecondDigits = dateTime.microsecond ? 6 : 3
  return dateTime.toInstant().toString({ fractionalSecondDigits }).replace('T', ' ')
}

/** "Today, 09:30 AM", "Yesterday, 09:30 AM", or else "05 Mar, 09:30 AM". */
export function getVerboseDateTimeRepresentation(moment?: Moment): string {
  const dateTime = toDateTime(moment)
  if (!dateTime) return ''
  const daysAgo = dateTime.toPlainDate().until(Temporal.Now.plainDateISO(dateTime.timeZoneId)).days
  const day = [`'${S.date_label_today}'`, `'${S.date_label_yesterday}'`][daysAgo] ?? 'dd MMM'
  return formatDate(dateTime, `${day}, hh:mm a`)
}

/**
 * Writes a moment in the usual letters, such as "do MMM yyyy 'at' h:mm a" for "5th May 2026 at 3:45 PM".
 * An invalid date becomes an empty text.
 */
export function formatDate(moment?: Moment, pattern = 'dd/MM/yyyy'): string {
  const dateTime = toDateTime(moment)
  if (!dateTime) return ''
  return pattern.replace(/'(.*?)'|do|([a-zA-Z])\2*/g, (letters, quoted?: string) => {
    const value = quoted ?? (FIELDS[letters] ?? FIELDS[letters.charAt(0)])?.(dateTime)
    return typeof value === 'number' ? String(value).padStart(letters.length, '0') : (value ?? letters)
  })
}

// Names are texts of the app: to make the first `Intl.DateTimeFormat` takes longer than to draw a whole page.
const FIELDS: Record<string, (dateTime: DateTime) => number | string | undefined> = {
  y: ({ year }) => year,
  M: ({ month }) => month,
  MMM: ({ month }) => S.date_months[month - 1]?.slice(0, 3),
  MMMM: ({ month }) => S.date_months[month - 1],
  d: ({ day }) => day,
  do: ({ day }) => `${day}${SUFFIXES[ORDINALS.select(day)] ?? S.date_suffix_th}`,
  EEEE: ({ dayOfWeek }) => S.date_weekdays[dayOfWeek - 1],
  H: ({ hour }) => hour,
  h: ({ hour }) => hour % 12 || 12,
  m: ({ minute }) => minute,
  a: ({ hour }) => (hour < 12 ? S.am_time : S.pm_time),
}

const ORDINALS = new Intl.PluralRules('en', { type: 'ordinal' })
const SUFFIXES: Partial<Record<Intl.LDMLPluralRule, string>> = {
  one: S.date_suffix_st,
  two: S.date_suffix_nd,
  few: S.date_suffix_rd,
}
