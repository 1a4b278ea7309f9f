/** An amount with grouped digits, and decimals only where there are any. */
export function getReadableString(amount?: number): string {
  if (amount === undefined) return ''
  amountFormat ??= new Intl.NumberFormat('en-US', { maximumFractionDigits: 2, signDisplay: 'negative' })
  return amountFormat.format(amount)
}

/** Made for the first amount: the first format of all would hold up pages that show none. */
let amountFormat: Intl.NumberFormat | undefined

export function getFileSizeFromBytes(bytes: number): string {
  if (bytes <= 0) return '0 Bytes'
  let size = bytes
  let unit = 0
  for (; size >= 1000 && unit < UNITS.length - 1; unit++) size /= 1000
  return `${size.toFixed(2)} ${UNITS[unit]}`
}

const UNITS = ['Bytes', 'KB', 'MB', 'GB']

/**
 * Reads a typed number and gives it as the service writes it: "1.5". Number pads have either a comma or a point, and
 * not always the one of the phone's language, so both may stand before decimals. "1,500" could also be a thousand: it
 * is 1.5 on phones that write decimals with a comma, and undefined on others, as is any text that is no number.
 */
export function readNumber(typed: string): string | undefined {
  const text = typed.trim()
  const own = getDecimalSign()
  const number = readWith(own, text)
  const other = readWith(own === ',' ? '.' : ',', text)
  const isClear = !number || !other || number === other || text.includes(own)
  return isClear ? (number ?? other) : undefined
}

/** Writes a stored number as it is typed on this phone: "1,5". */
export function writeNumber(stored: number | string): string {
  const text =
    typeof stored === 'number'
      ? stored.toLocaleString('en-US', { useGrouping: false, maximumFractionDigits: 20 })
      : stored
  return text.replace('.', getDecimalSign())
}

const getDecimalSign = () => ((1.5).toLocaleString().includes(',') ? ',' : '.')

/** Reads a text whose decimals follow this sign; any other one parts groups of digits. */
function readWith(decimalSign: string, text: string): string | undefined {
  const [, minus, digits = ''] = /^([-−])?(.*)$/.exec(text) ?? []
  const [whole = '', decimals = '', ...rest] = digits.split(decimalSign)
  if (rest.length || !WHOLE.test(whole) || !/^\d*$/.test(decimals) || !(whole || decimals)) return
  const number = `${minus ? '-' : ''}${whole.replace(/\D/g, '') || 0}${decimals && `.${decimals}`}`
  return Number.isFinite(Number(number)) ? number : undefined
}

/** Groups have three digits, or two as in "1,50,000". */
const WHOLE = /^\d*$|^[1-9]\d{0,2}([.,'’\s])(\d{2,3}\1)*\d{3}$/
