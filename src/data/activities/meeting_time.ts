import type { DateTime } from '../../core/utils/dates'
import {
  getNextAbsolute30Minutes,
  getPreviousAbsolute30Minutes,
  toHalfHour,
} from '../../core/utils/half_hours'
import { getTimezoneAwareDateTime, isKnownTimezone, isSameTimezone } from '../../core/utils/time_zones'
import type { IdStore } from '../records/record_values'

/** When a meeting takes place. */
export interface MeetingTime {
  /** In the meeting's zone, or in the phone's if the phone doesn't know that zone. */
  start: DateTime
  end: DateTime
  /** From the start of the first day to the start of the day after the last. */
  isAllDay: boolean
  /** One of the account's zones. A new meeting's has no id before the account's zones are there. */
  timezone: IdStore
}

/** The next half hour in the phone's zone. */
export function newMeetingTime(): MeetingTime {
  const now = Temporal.Now.zonedDateTimeISO()
  const start = toHalfHour(now).add({ minutes: 30 })
  return endAfterStart({ start, end: start, isAllDay: false, timezone: { name: now.timeZoneId } })
}

/** Those that the phone can calculate with. */
export const getKnownTimezones = (timezones: readonly IdStore[]) =>
  timezones.filter(({ name }) => isKnownTimezone(name))

/** The account's entry for the phone's zone. */
export function findPhoneTimezone(timezones: readonly IdStore[]): IdStore {
  const phone = Temporal.Now.timeZoneId()
  return timezones.find(({ name }) => isSameTimezone(name, phone)) ?? { id: 372, name: 'Asia/Calcutta' }
}

// The inputs of a form change one part of a meeting's time. Each gives the whole time that follows from it.

/** Both moments stay, and clocks show them differently. An all-day meeting keeps its days. */
export function changeTimezone(time: MeetingTime, timezone: IdStore): MeetingTime {
  const [start, end] = [time.start, time.end].map((moment) =>
    getTimezoneAwareDateTime(moment, timezone.name),
  ) as [DateTime, DateTime]
  if (time.isAllDay) return { ...toWholeDays(time, { timeZone: start.timeZoneId }), timezone }
  return { ...time, start, end, timezone }
}

/** Another day for the start moves the end along. */
export function changeDay(time: MeetingTime, day: DateTime): MeetingTime {
  const { start, end, isAllDay } = time
  const { days } = start.toPlainDate().until(inZoneOf(time, day).toPlainDate())
  if (isAllDay) return toWholeDays(time, { days })
  return endAfterStart({ ...time, start: start.add({ days }), end: end.add({ days }) })
}

/** The end moves only if it would not be after the start. */
export const changeStart = (time: MeetingTime, start: DateTime): MeetingTime =>
  endAfterStart({ ...time, start: inZoneOf(time, start) })

/**
 * The start moves only if it would not be before the end. The end of a meeting on one day stays on that day, whatever
 * the day of `picked`: 00:00 is the midnight after the start.
 */
export function changeEnd(time: MeetingTime, picked: DateTime): MeetingTime {
  const { start } = time
  let end = inZoneOf(time, picked)
  if (!isMultiDay(time)) {
    end = start.withPlainTime(end.toPlainTime())
    if (end.equals(end.startOfDay())) end = end.add({ days: 1 }).startOfDay()
  }
  if (isBefore(start, end)) return { ...time, end }
  const mark = getPreviousAbsolute30Minutes(end)
  return { ...time, start: isBefore(mark, end) ? mark : end.subtract({ minutes: 30 }), end }
}

/** An all-day meeting begins tomorrow at the earliest. Turned back, a meeting lasts for the first half hour of its last day. */
export function changeAllDay(time: MeetingTime, isAllDay: boolean): MeetingTime {
  const { start } = time
  if (isAllDay) return toWholeDays(time, { days: daysUntilToday(start) === 0 ? 1 : 0 })
  const end = lastDayOf(time).toZonedDateTime(start.timeZoneId).add({ minutes: 30 })
  return { ...time, isAllDay, end }
}

export const isBeforeToday = ({ start }: MeetingTime): boolean => daysUntilToday(start) > 0

/** Whether the minute in which the meeting starts is over. */
export const isBeforeNow = ({ start }: MeetingTime): boolean =>
  isBefore(start, Temporal.Now.zonedDateTimeISO().round({ smallestUnit: 'minute', roundingMode: 'floor' }))

/** With the clocks by which people read it: those of the phone, or for an all-day meeting those of its own zone. */
export function toShownTime(time: MeetingTime): MeetingTime {
  if (time.isAllDay) return time
  const phone = Temporal.Now.timeZoneId()
  return { ...time, start: time.start.withTimeZone(phone), end: time.end.withTimeZone(phone) }
}

export const isMultiDay = (time: MeetingTime): boolean => !lastDayOf(time).equals(time.start.toPlainDate())

/** An end at the start of a day belongs to the day before. */
function lastDayOf({ start, end }: MeetingTime): Temporal.PlainDate {
  const lastMoment = isBefore(start, end) ? end.subtract({ milliseconds: 1 }) : start
  return lastMoment.toPlainDate()
}

function endAfterStart(time: MeetingTime): MeetingTime {
  const { start, end } = time
  if (isBefore(start, end)) return time
  const mark = getNextAbsolute30Minutes(start)
  return { ...time, end: isBefore(start, mark) ? mark : start.add({ days: 1 }).startOfDay() }
}

/** Lasts from day to day, so many days later. */
function toWholeDays(time: MeetingTime, { days = 0, timeZone = time.start.timeZoneId }): MeetingTime {
  const startOf = (day: Temporal.PlainDate) => day.add({ days }).toZonedDateTime(timeZone)
  const [first, last] = [time.start.toPlainDate(), lastDayOf(time)]
  return { ...time, isAllDay: true, start: startOf(first), end: startOf(last.add({ days: 1 })) }
}

/** Days are counted in the zone of the moment. */
const daysUntilToday = (moment: DateTime): number =>
  moment.toPlainDate().until(Temporal.Now.plainDateISO(moment.timeZoneId)).days

const inZoneOf = ({ start }: MeetingTime, moment: DateTime) => moment.withTimeZone(start.timeZoneId)
const isBefore = (one: DateTime, other: DateTime) => Temporal.ZonedDateTime.compare(one, other) < 0
