import type { Entity } from '../records/account'
import { type Became, conversionInto } from '../records/conversion'
import { BUSINESS_TYPES, HEADCOUNTS, INDUSTRIES, SOURCES } from '../records/pick_lists'
import { addressIn, domainOf, type Example, emails, HOUR, money, optionId } from './example'
import { type City, PLACES } from './places'

const NAME = 'Thistledown & Tern Inns'

/** The first has three phone numbers. */
const CONTACTS: readonly [firstName: string, lastName: string, designation: string, department: string][] = [
  ['Ottoline', 'Marchbanks', 'Head of Interiors', 'Interiors'],
  ['Farid', 'Kazemi-Holt', 'Head of Purchasing', 'Purchasing'],
  ['Sigrun', 'Aldersley', 'Finance Director', 'Finance'],
  ['Bartholomew', 'Quince', 'Innkeeper in London', 'Inns'],
  ['Lieselotte', 'Harkort', 'Innkeeper in Berlin', 'Inns'],
  ['Josiah', 'Tregarrick', 'Innkeeper in Boston', 'Inns'],
  ['Madhavi', 'Phadke', 'Innkeeper in Pune', 'Inns'],
  ['Elsa', 'Rönnqvist', 'Innkeeper in Stockholm', 'Inns'],
  ['Clementine', 'Barraclough', 'Innkeeper in Leeds', 'Inns'],
  ['Ignatius', 'Obi', 'Head Housekeeper', 'Housekeeping'],
  ['Winifred', 'Stoat', 'Carpenter', 'Workshop'],
  ['Percival', 'Lune', 'Night Porter', 'Reception'],
]

/** Each inn pays in its own currency. */
type Deal = [name: string, city: City, product: string, amount: number, stage?: string]

const DEALS: readonly Deal[] = [
  ['Writing desks for 48 rooms', 'london', 'Rise desk', 30_240, 'Negotiation'],
  ['Breakfast room', 'berlin', 'Round table', 18_600, 'Quote sent'],
  ['Lounge with a view of the harbour', 'boston', 'Drift sofa', 44_900, 'Quote sent'],
  ['Conference floor', 'pune', 'Hush felt panel', 2_460_000, 'Negotiation'],
  ['Reading corners', 'stockholm', 'Stack shelf', 164_500, 'Measuring'],
  ['Lockers for the housekeepers', 'leeds', 'Keep locker', 6_150.5, 'Order received'],
  ['Bedside lamps', 'berlin', 'Glow desk lamp', 5_375.25, 'Confirmed'],
  ['Terrace above the river', 'london', 'Round table', 12_800, 'First talk'],
  ['Back office', 'boston', 'Lumbar chair', 9_990, 'Measuring'],
  ['Kitchen benches', 'pune', 'Forge workbench', 815_000, 'Quote sent'],
  ['Desk for the night porter', 'stockholm', 'Rise desk', 21_300, 'First talk'],
  ['Phone booth in the lobby', 'leeds', 'Hush phone booth', 3_400, 'Confirmed'],
  ['Perhaps an inn in Lisbon', 'london', 'Drift sofa', 90_000],
  ['Reception desks', 'london', 'Rise desk', 26_000, 'Won'],
  ['Chairs for the ballroom', 'boston', 'Lumbar chair', 61_250, 'Delivered'],
  ['Rooftop bar', 'berlin', 'Round table', 15_900, 'Lost'],
  ['Luggage shelves', 'leeds', 'Stack shelf', 4_700, 'Cancelled'],
  ['Benches for the sauna', 'stockholm', 'Forge workbench', 48_000, 'Unqualified'],
]

/** Nothing has changed here for so many days that every list begins with other records. */
const DAYS = 300
const AGE = DAYS * 24 * HOUR

/** A company with more contacts and deals than fit on a page. */
export function addInns(example: Example) {
  const { random } = example
  const place = PLACES.london
  const domain = domainOf(NAME)
  const [company] = example.add('company', [
    {
      ownedBy: 4,
      name: NAME,
      industry: optionId(INDUSTRIES, 'Hospitality'),
      businessType: optionId(BUSINESS_TYPES, 'Partner'),
      numberOfEmployees: optionId(HEADCOUNTS, '201-1000'),
      annualRevenue: money(place, 38_000_000),
      website: `https://www.${domain}`,
      phoneNumbers: example.phones(place, 'WORK'),
      emails: emails(`office@${domain}`),
      ...example.history(AGE),
      ...addressIn(place, '8 Lantern Yard'),
    },
  ])
  const contacts = example.add(
    'contact',
    CONTACTS.map(([firstName, lastName, designation, department], index) => ({
      ownerId: 1 + (index % 3),
      company: company?.id,
      designation,
      department,
      stakeholder: index < 4,
      ...example.history(AGE + index * HOUR),
      ...example.person(place, firstName, lastName, domain),
      ...(index === 0 && { phoneNumbers: threePhones(example) }),
    })),
  )
  const deals = example.add(
    'deal',
    DEALS.map(([name, city, product, amount, stageName], index) => {
      const stage = example.reached('deal', stageName)
      const isClosed = stage.forecastingType?.startsWith('CLOSED')
      return {
        ownedBy: 1 + (index % 2),
        name,
        company: company?.id,
        associatedContacts: contacts.map(({ id }) => id),
        product: example.named('product', product)?.id,
        estimatedValue: money(PLACES[city], amount),
        estimatedClosureOn: example.day(isClosed ? -DAYS : random.between(3, 120)),
        actualValue: stage.forecastingType === 'CLOSED_WON' ? money(PLACES[city], amount) : undefined,
        actualClosureDate: isClosed ? example.time(-DAYS, 15) : undefined,
        source: random.pick(...SOURCES).id,
        ...example.history(AGE + index * HOUR),
        ...stage,
      }
    }),
  )
  return { company, contacts, deals }
}

function threePhones(example: Example) {
  const types = ['MOBILE', 'WORK', 'HOME'] as const
  return types.flatMap((type) => {
    const phones = example.phones(PLACES.london, type) ?? []
    return phones.map((phone) => ({ ...phone, primary: type === 'MOBILE' }))
  })
}

/** One became a deal, a contact and a company, one a contact that its owner may not see, and one nothing. */
export function addConvertedLeads(
  example: Example,
  { company, contacts, deals }: ReturnType<typeof addInns>,
) {
  const [interiors, , , london] = contacts
  const conversions: [ownerId: number, person: Partial<Entity>, became: Became][] = [
    [1, { ...interiors }, { deal: deals[0], contact: interiors, company }],
    [3, { ...london }, { contact: london, company }],
    [1, { firstName: 'Rupert', lastName: 'Dashwood-Iyer' }, {}],
  ]
  const leads = conversions.map(([ownerId, { firstName, lastName, phoneNumbers, emails }, became], index) => {
    const history = example.history(AGE + index * HOUR)
    return {
      ...{ ownerId, firstName, lastName, phoneNumbers, emails, companyName: became.company?.name },
      ...history,
      ...example.reached('lead', 'Won'),
      ...conversionInto(became, history.updatedAt, history.updatedBy),
    }
  })
  example.add('lead', leads)
}
