const CURRENCIES =
  'INR USD EUR GBP AED AUD BDT BRL CAD CHF CNY DKK EGP HKD IDR ILS JPY KES KRW KWD LKR MXN MYR NGN NOK NPR NZD ' +
  'PHP PKR PLN QAR SAR SEK SGD THB TRY UAH VND ZAR'

/** The account's own zone comes first: the app sends its id, 372, with a meeting for which nobody chose one. */
const ZONES = new Set(['Asia/Calcutta', 'UTC', ...Intl.supportedValuesOf('timeZone')])

/** What every account can choose from. */
export const standardPicklists = {
  CURRENCY: numbered(CURRENCIES.split(' '), 1),
  TIMEZONE: numbered([...ZONES], 372),
}

function numbered(names: string[], first: number) {
  return names.map((name, index) => ({ id: first + index, name }))
}
