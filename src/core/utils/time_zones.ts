import type { DateTime } from './dates'

// A zone that the phone doesn't know counts as none.

/** The same moment as the clocks of another zone show it. */
export function getTimezoneAwareDateTime(dateTime: DateTime, timeZoneName?: string): DateTime {
  return dateTime.withTimeZone(known(timeZoneName) ?? dateTime.timeZoneId)
}

/** One name for each zone that the phone knows. To ask about hundreds of zones one by one takes too long for a tap. */
const zoneNames = new Set(Intl.supportedValuesOf('timeZone'))

export const isKnownTimezone = (name: string): boolean => zoneNames.has(name) || known(name) !== undefined

/** Whether both names mean the same clocks: a phone may call Asia/Calcutta Asia/Kolkata. */
export function isSameTimezone(one: string, other: string): boolean {
  if (one === other || (zoneNames.has(one) && zoneNames.has(other))) return one === other
  const [zone, otherZone] = [known(one), known(other)]
  const now = Temporal.Now.zonedDateTimeISO()
  return (
    zone !== undefined &&
    otherZone !== undefined &&
    now.withTimeZone(zone).equals(now.withTimeZone(otherZone))
  )
}

function known(timeZoneName?: string): string | undefined {
  try {
    return timeZoneName ? Temporal.Now.zonedDateTimeISO(timeZoneName).timeZoneId : undefined
  } catch {
    return undefined
  }
}

/** How far the clocks are from UTC, and what their time is called: "UTC+05:30 (IST)". */
export function getTimezoneOffset(dateTime: DateTime): string {
  const offset = dateTime.offset.replace('+00:00', '-00:00')
  return `UTC${offset} (${getZoneName(dateTime)})`
}

/** The English of a country has short names for the zones near it only. A zone without one goes by its long name. */
function getZoneName({ timeZoneId: timeZone, epochMilliseconds }: DateTime): string | undefined {
  const nameIn = (locale: string, timeZoneName: 'short' | 'long') =>
    new Intl.DateTimeFormat(locale, { timeZone, timeZoneName })
      .formatToParts(epochMilliseconds)
      .find(({ type }) => type === 'timeZoneName')?.value
  const names = ['en-US', 'en-IN', 'en-GB', 'en-AU', 'en-ZA', 'en-SG'].map((locale) =>
    nameIn(locale, 'short'),
  )
  return names.find((name) => !name?.match(/[+-]/)) ?? nameIn('en', 'long')
}
