import { S } from '../../texts/l10n'
import type { DateTime } from './dates'

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** The time from one moment to another, or until now, in its largest unit: "2 hours". */
export function getDuration(from: DateTime, to: DateTime = Temporal.Now.zonedDateTimeISO()): string {
  const seconds = (to.epochMilliseconds - from.epochMilliseconds) / 1000
  const [unit, length] = UNITS.find(([, length]) => seconds >= length) ?? []
  if (!length) return S.duration_label_fewSeconds
  const format = new Intl.NumberFormat('en', { style: 'unit', unit, unitDisplay: 'long' })
  return format.format(Math.trunc(seconds / length))
}

const UNITS = [
  ['year', 365 * DAY],
  ['month', 30 * DAY],
  ['day', DAY],
  ['hour', HOUR],
  ['minute', MINUTE],
] as const

/** The length of a call or a recording as a clock shows it: "00:01:05". A day or more is not shown. */
export function toHMSFormat(seconds: number): string {
  const isShown = seconds > 0 && seconds < DAY
  return new Date(isShown ? seconds * 1000 : 0).toISOString().slice(11, 19)
}

/** The length of a call in the unit in which it is told and typed. */
export interface TimeDuration {
  durationType: 'Seconds' | 'Minutes' | 'Hours'
  value: number
}

/** In the largest unit that takes no more than one decimal. */
export function getDurationFromSeconds(seconds: number): TimeDuration {
  const fits = (unit: number) => seconds >= unit && seconds % (unit / 10) === 0
  if (fits(HOUR)) return { durationType: 'Hours', value: seconds / HOUR }
  if (fits(MINUTE)) return { durationType: 'Minutes', value: seconds / MINUTE }
  return { durationType: 'Seconds', value: seconds }
}
