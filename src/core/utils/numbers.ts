import { S } from '../../generated/l10n'

/** An amount with grouped digits, and decimals only where there are any. */
export function getReadableString(amount?: number): string {
  return amount === undefined ? '' : AMOUNT.format(amount)
}

const AMOUNT = new Intl.NumberFormat('en-US', { maximumFractionDigits: 2, signDisplay: 'negative' })

export function asWholeOrDecimalNumString(value: number): string {
  return Number.isInteger(value) ? String(value) : value.toFixed(2)
}

/** "1 minute", "2 minutes". */
export function counted(count: number, unit: string): string {
  return `${count} ${unit}${count > 1 ? 's' : ''}`
}

/** A day of the month as it is spoken: "1st", "12th". */
export function daySuffix(day: number): string {
  const isTeen = day > 3 && day < 21
  const suffixes = [S.date_suffix_th, S.date_suffix_st, S.date_suffix_nd, S.date_suffix_rd]
  return `${day}${(!isTeen && suffixes[day % 10]) || S.date_suffix_th}`
}

export function getFileSizeFromBytes(bytes: number): string {
  if (bytes <= 0) return '0 Bytes'
  let size = bytes
  let unit = 0
  for (; size >= 1000 && unit < UNITS.length - 1; unit++) size /= 1000
  return `${size.toFixed(2)} ${UNITS[unit]}`
}

const UNITS = ['Bytes', 'KB', 'MB', 'GB']

/** How long a call took, in the unit in which it is told and typed. */
export interface TimeDuration {
  durationType: 'Seconds' | 'Minutes' | 'Hours'
  value: number
}

/** The largest unit that tells the time with at most one decimal. */
export function getDurationFromSeconds(seconds: number): TimeDuration {
  const tells = (value: number) => value >= 1 && Number.isInteger(value * 10)
  if (tells(seconds / 3600)) return { durationType: 'Hours', value: seconds / 3600 }
  if (tells(seconds / 60)) return { durationType: 'Minutes', value: seconds / 60 }
  return { durationType: 'Seconds', value: seconds }
}
