export interface IdStore {
  id: number
  name: string
}

const CURRENCIES =
  'INR USD EUR GBP AED AUD BDT BRL CAD CHF CNY DKK EGP HKD IDR ILS JPY KES KRW KWD LKR MXN MYR NGN NOK NPR NZD ' +
  'PHP PKR PLN QAR SAR SEK SGD THB TRY UAH VND ZAR'

/** The account's own zone comes first. The app knows it by its id. */
const ZONES = new Set(['Asia/Calcutta', 'UTC', ...Intl.supportedValuesOf('timeZone')])

/** What every account can choose from. */
export const standardPicklists = {
  CURRENCY: numbered(CURRENCIES.split(' '), 1),
  TIMEZONE: numbered([...ZONES], 372),
}

export function currencyId(name: string): number {
  const currency = standardPicklists.CURRENCY.find((known) => known.name === name)
  if (!currency) throw new Error(`No currency ${name}`)
  return currency.id
}

function numbered(names: string[], first: number): IdStore[] {
  return names.map((name, index) => ({ id: first + index, name }))
}
