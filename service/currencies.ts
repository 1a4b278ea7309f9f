import { refuse } from './refuse'

export interface IdStore {
  id: number
  name: string
}

/** The account's currencies, and what one unit of each costs in the first. */
const EXCHANGE_RATES: Record<string, number> = {
  ...{ INR: 1, USD: 88, EUR: 102, GBP: 118, AED: 24, AUD: 58, BDT: 0.72, BRL: 16, CAD: 63, CHF: 110 },
  ...{ CNY: 12.3, DKK: 13.7, EGP: 1.8, HKD: 11.3, IDR: 0.0053, ILS: 27, JPY: 0.58, KES: 0.68, KRW: 0.061 },
  ...{ KWD: 287, LKR: 0.29, MXN: 4.8, MYR: 21, NGN: 0.061, NOK: 8.7, NPR: 0.625, NZD: 50, PHP: 1.5 },
  ...{ PKR: 0.31, PLN: 24, QAR: 24.2, SAR: 23.5, SEK: 9.3, SGD: 68, THB: 2.7, TRY: 2.1, UAH: 2.1 },
  ...{ VND: 0.0034, ZAR: 5.1 },
}

/** The account's own zone comes first. The app knows it by its id. */
const ZONES = new Set(['Asia/Calcutta', 'UTC', ...Intl.supportedValuesOf('timeZone')])

/** The same for every account. */
export const standardPicklists = {
  CURRENCY: numbered(Object.keys(EXCHANGE_RATES), 1),
  TIMEZONE: numbered([...ZONES], 372),
}

export function currencyId(name: string): number {
  const currency = standardPicklists.CURRENCY.find((known) => known.name === name)
  if (!currency) throw new Error(`No currency ${name}`)
  return currency.id
}

/** The price of one unit in the account's first currency. */
export function rateOf(id: number): number {
  const currency = standardPicklists.CURRENCY.find((known) => known.id === id)
  return EXCHANGE_RATES[currency?.name ?? ''] ?? refuse(400, '000006', 'There is no such currency')
}

function numbered(names: string[], first: number): IdStore[] {
  return names.map((name, index) => ({ id: first + index, name }))
}
