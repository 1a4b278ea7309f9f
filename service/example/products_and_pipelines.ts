import { currencyId } from '../currencies'
import type { Stage } from '../records/account'
import type { Example } from './example'

/** Name, price in rupees, description. */
const PRODUCTS: readonly [name: string, price: number, description: string][] = [
  ['Rise desk', 42_500, 'Goes up and down, with a top of oak or lino.'],
  ['Lumbar chair', 18_900, 'For long days. Spare parts for ten years.'],
  ['Round table', 24_000, 'Seats eight. The top folds, so that it goes through any door.'],
  ['Hush phone booth', 285_000, 'Room for one call. Set up by two people in two hours.'],
  ['Hush felt panel', 6_400, 'Takes the echo out of a room. Hangs from the wall or the ceiling.'],
  ['Drift sofa', 96_000, 'Comes in parts, with covers that can be washed.'],
  ['Stack shelf', 11_750, 'Grows in height and width with what it has to hold.'],
  ['Keep locker', 8_200, 'Four doors, with a socket behind each.'],
  ['Forge workbench', 38_600, 'Carries 400 kg, with a vice at either end.'],
  ['Reach monitor arm', 5_950, 'For one screen or two.'],
  ['Glow desk lamp', 4_300, 'Cold light in the morning, warm light in the evening.'],
]

const LEAD_REASONS = {
  lostReasons: ['Chose another supplier', 'Too expensive', 'Stays with the old furniture', 'No answer'],
  unqualifiedReasons: ['Private household', 'Outside our delivery area', 'Only wanted the catalogue'],
}
const DEAL_REASONS = {
  lostReasons: ['Another offer was cheaper', 'Delivery would take too long', 'Project was called off'],
  unqualifiedReasons: ['No budget', 'Wants what we don’t make'],
}

/** The open stages of each pipeline, then those that close a record. */
const PIPELINES = [
  {
    name: 'New customers',
    entityType: 'LEAD',
    reasons: LEAD_REASONS,
    open: ['New', 'Contacted', 'Visit planned', 'Ready for a quote'],
    closed: { CLOSED_WON: 'Won', CLOSED_LOST: 'Lost', CLOSED_UNQUALIFIED: 'Unqualified' },
  },
  {
    name: 'Trade fairs',
    entityType: 'LEAD',
    reasons: LEAD_REASONS,
    open: ['Met at the fair', 'Followed up'],
    closed: { CLOSED_WON: 'Became a customer', CLOSED_LOST: 'Not interested' },
  },
  {
    name: 'Fit-outs',
    entityType: 'DEAL',
    reasons: DEAL_REASONS,
    open: ['First talk', 'Measuring', 'Quote sent', 'Negotiation'],
    closed: { CLOSED_WON: 'Won', CLOSED_LOST: 'Lost', CLOSED_UNQUALIFIED: 'Unqualified' },
  },
  {
    name: 'Repeat orders',
    entityType: 'DEAL',
    reasons: DEAL_REASONS,
    open: ['Order received', 'Confirmed'],
    closed: { CLOSED_WON: 'Delivered', CLOSED_LOST: 'Cancelled' },
  },
] as const

const DESCRIPTIONS: Record<string, string> = {
  Contacted: 'They know who we are, and we know how many people need a desk.',
  'Visit planned': 'A day for the showroom or for their rooms is agreed.',
  'Ready for a quote': 'Rooms, budget and date are known.',
  Measuring: 'Somebody of ours has been in every room.',
  'Quote sent': 'Ask after a week whether anything is unclear.',
  Lost: 'Call again in a year.',
}

export function addProducts(example: Example): void {
  const currency = { id: currencyId('INR'), code: 'INR' }
  const products = PRODUCTS.map(([name, value, description]) => ({
    name,
    price: { currency, value },
    description,
  }))
  example.add('product', products)
}

export function addPipelines({ account }: Example): void {
  for (const { name, entityType, reasons, open, closed } of PIPELINES) {
    const stages = [...open.map((name) => ['OPEN', name]), ...Object.entries(closed)].map(
      ([forecastingType, name = ''], index) =>
        ({
          id: account.nextId(),
          name,
          position: index + 1,
          forecastingType,
          description: DESCRIPTIONS[name],
        }) as Stage,
    )
    account.addPipeline({ id: account.nextId(), name, entityType, ...reasons, stages })
  }
}
