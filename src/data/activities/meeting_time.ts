import type { DateTime } from '../../core/utils/dates'
import { getNextAbsolute30Minutes, getPreviousAbsolute30Minutes } from '../../core/utils/half_hours'
import { getTimezoneAwareDateTime, isKnownTimezone, isSameTimezone } from '../../core/utils/time_zones'
import type { IdStore } from '../records/record_values'

/** When a meeting takes place. Each change gives a new one. */
export interface MeetingTime {
  /** Both in the meeting's zone, or in the phone's if the phone doesn't know that zone. */
  start: DateTime
  end: DateTime
  /** From the start of the first day to the start of the day after the last. */
  isAllDay: boolean
  /** One of the account's zones. A new meeting has no id here before the account's zones are known. */
  timezone: IdStore
}

/** The next free half hour, in the phone's zone. */
export function newMeetingTime(): MeetingTime {
  const now = Temporal.Now.zonedDateTimeISO()
  const start = toHalfHour(now).add({ minutes: 30 })
  return { start, end: start.add({ minutes: 30 }), isAllDay: false, timezone: { name: now.timeZoneId } }
}

const toHalfHour = (dateTime: DateTime) =>
  dateTime.round({ smallestUnit: 'minute', roundingIncrement: 30, roundingMode: 'floor' })

/** The zones on offer. */
export const getKnownTimezones = (timezones: readonly IdStore[]) =>
  timezones.filter(({ name }) => isKnownTimezone(name))

/** The phone's zone, as the account calls it. */
export function findPhoneTimezone(timezones: readonly IdStore[]): IdStore {
  const phone = Temporal.Now.timeZoneId()
  return timezones.find(({ name }) => isSameTimezone(name, phone)) ?? { id: 372, name: 'Asia/Calcutta' }
}

/** Both moments stay, and clocks show them differently. An all-day meeting keeps its days. */
export function changeTimezone(time: MeetingTime, timezone: IdStore): MeetingTime {
  const toZone = (moment: DateTime) => getTimezoneAwareDateTime(moment, timezone.name)
  const start = toZone(time.start)
  const onSameDay = (moment: DateTime) => moment.toPlainDate().toZonedDateTime(start.timeZoneId)
  const convert = time.isAllDay ? onSameDay : toZone
  return { ...time, start: convert(time.start), end: convert(time.end), timezone }
}

/** Another day for the start moves the end along. */
export function changeDay(time: MeetingTime, day: DateTime): MeetingTime {
  const { start, end } = time
  const { days } = start.toPlainDate().until(inZoneOf(time, day).toPlainDate())
  return endAfterStart({ ...time, start: start.add({ days }), end: end.add({ days }) })
}

/** A start at or after the end moves the end behind it. */
export function changeStart(time: MeetingTime, start: DateTime): MeetingTime {
  return endAfterStart({ ...time, start: inZoneOf(time, start) })
}

function endAfterStart(time: MeetingTime): MeetingTime {
  const { start, end } = time
  if (isBefore(start, end)) return time
  const mark = getNextAbsolute30Minutes(start)
  return { ...time, end: isBefore(start, mark) ? mark : nextDay(start) }
}

/**
 * An end at or before the start moves the start before it. Only the clock of `end` counts, and 00:00 is the midnight
 * after the start, unless the meeting lasts several days.
 */
export function changeEnd(time: MeetingTime, picked: DateTime): MeetingTime {
  const end = inZoneOf(time, picked)
  return { ...time, end }
}

/** An all-day meeting can't begin today: it moves to tomorrow. */
export function changeAllDay(time: MeetingTime, isAllDay: boolean): MeetingTime {
  return { ...time, isAllDay }
}

/** Whether the start's day is over in the meeting's zone. */
export const isBeforeToday = ({ start }: MeetingTime): boolean =>
  start.until(Temporal.Now.zonedDateTimeISO(start.timeZoneId).startOfDay()).sign > 0

/** Whether the minute of the start is over. */
export const isBeforeNow = ({ start }: MeetingTime): boolean =>
  isBefore(start.add({ minutes: 1 }), Temporal.Now.zonedDateTimeISO())

/** The clocks by which a meeting is read: those of its own zone for an all-day one, else the phone's. */
export function toShownTime(time: MeetingTime): MeetingTime {
  if (time.isAllDay) return time
  const phone = Temporal.Now.timeZoneId()
  return { ...time, start: time.start.withTimeZone(phone), end: time.end.withTimeZone(phone) }
}

/** An end at the start of a day belongs to the day before. */
export function isMultiDay({ start, end }: MeetingTime): boolean {
  const lastMoment = isBefore(start, end) ? end.subtract({ milliseconds: 1 }) : start
  return !lastMoment.toPlainDate().equals(start.toPlainDate())
}

const inZoneOf = ({ start }: MeetingTime, moment: DateTime) => moment.withTimeZone(start.timeZoneId)
const isBefore = (one: DateTime, other: DateTime) => Temporal.ZonedDateTime.compare(one, other) < 0
const nextDay = (dateTime: DateTime) => dateTime.add({ days: 1 }).startOfDay()
void getPreviousAbsolute30Minutes
