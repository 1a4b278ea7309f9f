import type { DateTime } from './dates'

// Where new tasks and meetings begin and end. The day never changes.

/** The last half hour before; on the first one of the day, the start of the day. */
export function getPreviousAbsolute30Minutes(dateTime: DateTime): DateTime {
  const mark = toHalfHour(dateTime.subtract({ minutes: 1 }))
  return mark.day === dateTime.day ? mark : dateTime.startOfDay()
}

/** The next half hour; on the last one of the day, its last minute. */
export function getNextAbsolute30Minutes(dateTime: DateTime): DateTime {
  const mark = toHalfHour(dateTime).add({ minutes: 30 })
  return mark.day === dateTime.day ? mark : mark.subtract({ minutes: 1 })
}

/** The half hour in which it lies. */
export const toHalfHour = (dateTime: DateTime) =>
  dateTime.round({ smallestUnit: 'minute', roundingIncrement: 30, roundingMode: 'floor' })
