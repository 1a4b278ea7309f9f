import { standardPicklists } from '../currencies'
import type { Option } from './fields'

// Options have ids of their own, so that no pick list takes the option of another.
let lastId = 1000

const options = (...names: string[]): Option[] =>
  names.map((displayName) => ({
    id: ++lastId,
    name: displayName.toUpperCase().replace(/\W+/g, '_'),
    displayName,
  }))

const retired = (...names: string[]) => options(...names).map((option) => ({ ...option, isRetired: true }))

const countryName = new Intl.DisplayNames('en', { type: 'region' })

export const COUNTRIES: Option[] =
  'AE AU BD BE BR CA CH CN DE DK EG ES FI FR GB GH GR ID IE IL IN IT JP KE KR LK MX MY NG NL NO NP NZ PH PK PL PT QA SA SE SG TH TR UA US VN ZA'
    .split(' ')
    .map((name) => ({ id: ++lastId, name, displayName: countryName.of(name) as string }))

export const CURRENCIES: Option[] = standardPicklists.CURRENCY.map(named)
export const TIME_ZONES: Option[] = standardPicklists.TIMEZONE.map(named)

export const SALUTATIONS = options('Mr', 'Ms', 'Mrs', 'Mx', 'Dr', 'Prof')
export const SOURCES = [
  ...options('Website', 'Recommendation', 'Trade fair', 'Showroom visit', 'Cold call', 'Partner'),
  ...retired('Print catalogue'),
]
export const CAMPAIGNS = options('Spring refit', 'Back to the office', 'Quiet rooms', 'Trade fair follow-up')
export const INDUSTRIES = options(
  'Architecture',
  'Education',
  'Food and drink',
  'Health care',
  'Hospitality',
  'Leisure',
  'Logistics',
  'Manufacturing',
  'Media',
  'Professional services',
  'Retail',
  'Software',
  'Textiles',
)
export const BUSINESS_TYPES = options('Customer', 'Partner', 'Reseller', 'Supplier')
export const HEADCOUNTS = options('1-10', '11-50', '51-200', '201-1000', 'More than 1000')

export const WORK_STYLES = [...options('Assigned desks', 'Shared desks', 'Mixed'), ...retired('Open plan')]
export const CONTACT_TIMES = [...options('Mornings', 'Afternoons', 'By e-mail only'), ...retired('By fax')]
export const DELIVERIES = [
  ...options('Kerbside', 'To the floor', 'With assembly'),
  ...retired('Own collection'),
]
export const PAYMENT_TERMS = [...options('Prepaid', '14 days', '30 days', '60 days'), ...retired('90 days')]

export const TASK_TYPES = options('To do', 'Call', 'E-mail', 'Visit')
export const TASK_STATUSES = options('Open', 'In progress', 'Completed')
export const PRIORITIES = options('High', 'Medium', 'Low')
export const REMINDERS: Option[] = [
  ['NO_REMINDER', 'No reminder'],
  ['FIFTEEN_MINUTES', '15 minutes before the due date and time'],
  ['THIRTY_MINUTES', '30 minutes before the due date and time'],
  ['ONE_HOUR', '1 hour before the due date and time'],
  ['TWO_HOURS', '2 hours before the due date and time'],
  ['ONE_DAY', '1 day before the due date and time'],
].map(([name = '', displayName = '']) => ({ id: ++lastId, name, displayName }))

/** The record kinds that a task can belong to, then those that notes are written on. */
export const RELATED_KINDS = recordKinds('Lead', 'Deal', 'Contact')
export const NOTED_KINDS = [...RELATED_KINDS, ...recordKinds('Task')]

function recordKinds(...displayNames: string[]): Option[] {
  return displayNames.map((displayName) => {
    const name = displayName.toLowerCase()
    return { id: ++lastId, name, displayName, lookupUrl: `search/${name}/lookup?q=name:` }
  })
}

function named({ id, name }: { id: number; name: string }): Option {
  return { id, name, displayName: name }
}
