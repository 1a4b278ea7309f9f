/** An amount with grouped digits, and decimals only where there are any. */
export function getReadableString(amount?: number): string {
  return amount === undefined ? '' : AMOUNT.format(amount)
}

const AMOUNT = new Intl.NumberFormat('en-US', { maximumFractionDigits: 2, signDisplay: 'negative' })

export function getFileSizeFromBytes(bytes: number): string {
  if (bytes <= 0) return '0 Bytes'
  let size = bytes
  let unit = 0
  for (; size >= 1000 && unit < UNITS.length - 1; unit++) size /= 1000
  return `${size.toFixed(2)} ${UNITS[unit]}`
}

const UNITS = ['Bytes', 'KB', 'MB', 'GB']
