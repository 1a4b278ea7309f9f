import { CAMPAIGNS, DELIVERIES, SOURCES } from '../records/pick_lists'
import { COMPANIES, type CompanyKey, placeOf } from './companies'
import { type Example, emails, HOUR, money, slug } from './example'
import { PLACES } from './places'

/** The amount is in the company's currency. A deal without a stage goes through no pipeline. */
type Deal = [name: string, company?: CompanyKey, product?: string, amount?: number, stage?: string]

const DEALS: readonly Deal[] = [
  ['62 desks for the Tilbury depot', 'copperfinch', 'Rise desk', 41_850, 'Quote sent'],
  ['Quiet booths for the third floor', 'brightkettle', 'Hush phone booth', 27_600, 'Negotiation'],
  ['Design studio, phase one', 'nakshatra', 'Rise desk', 1_840_000, 'Measuring'],
  ['Lobby seating, Boston', 'juniper', 'Drift sofa', 118_400, 'Quote sent'],
  ['Shelves for two new shops', 'halvmane', 'Stack shelf', 212_000, 'Measuring'],
  ['Workshop benches', 'quillwood', 'Forge workbench', 18_240, 'Won'],
  ['Reading room', 'kranichfeder', 'Stack shelf', 23_900, 'Negotiation'],
  ['Waiting rooms in nine practices', 'wattlebird', 'Drift sofa', 76_500, 'Quote sent'],
  ['Chairs for all consultants', 'varsha', 'Lumbar chair', 1_125_000, 'Won'],
  ['Control room', 'ebbhorn', 'Rise desk', 31_200.5, 'Quote sent'],
  ['Classroom tables, years one to three', 'ostrich', 'Round table', 9_450, 'Measuring'],
  ['Tasting kitchen', 'lumen', 'Round table', 14_700, 'First talk'],
  ['Window display', 'papierkranich', 'Stack shelf', 1_980, 'First talk'],
  ['Chairs for the assembly line', 'reiger', 'Lumbar chair', 22_350, 'Negotiation'],
  ['Calibration laboratory', 'kamome', 'Forge workbench', 6_480_000, 'Quote sent'],
  ['Canteen, 140 seats', 'tallow', 'Round table', 38_900, 'Measuring'],
  ['Map room', 'cartographers', 'Stack shelf', 3_150, 'First talk'],
  ['Reception', 'herons', 'Drift sofa', 8_200, 'Lost'],
  ['Monitor arms for the night shift', 'copperfinch', 'Reach monitor arm', 5_460, 'Order received'],
  ['Twelve more desks', 'brightkettle', 'Rise desk', 9_480, 'Confirmed'],
  ['Felt panels against the loom noise', 'nakshatra', 'Hush felt panel', 386_000, 'Confirmed'],
  ['Replacement castors and armrests', 'juniper', 'Lumbar chair', 2_275.75, 'Delivered'],
  ['Lockers for the roastery', 'halvmane', 'Keep locker', 48_500, 'Order received'],
  ['Easels and stools', 'quillwood', 'Forge workbench', 6_720, 'Delivered'],
  ['Desk lamps for the editors', 'kranichfeder', 'Glow desk lamp', 3_640, 'Delivered'],
  ['Model-making tables', 'saltmarsh', 'Forge workbench', 7_300, 'Confirmed'],
  ['Rooftop terrace', 'tournepierre', 'Round table', 11_250, 'Lost'],
  ['Therapy rooms', 'wattlebird', 'Hush felt panel', 19_900, 'Won'],
  ['Staff lockers', 'wattlebird', 'Keep locker', 12_600, 'Cancelled'],
  ['Standing desks for the Kochi branch', 'varsha', 'Rise desk', 640_000, 'Negotiation'],
  ['Drivers’ lounge', 'ebbhorn', 'Drift sofa', 8_900, 'Delivered'],
  ['Library corner', 'ostrich', 'Stack shelf', 2_480, 'Won'],
  ['Second tasting kitchen', 'lumen', 'Round table', 15_300, 'Unqualified'],
  ['Spare parts for the paint shop', 'reiger', 'Keep locker', 1_790, 'Order received'],
  ['Clean room stools', 'kamome', 'Lumbar chair', 1_260_000, 'Delivered'],
  ['Showroom in the old wick store, with a café, a workshop and space for visiting school classes', 'tallow'],
  ['Honorary Secretary’s writing desk', 'cartographers', 'Rise desk', 1_100, 'Lost'],
  ['Office for the new tenants', 'saltmarsh', 'Rise desk', 52_000],
  ['Home office set for the board', 'juniper', 'Rise desk', 33_600],
  ['Furniture for a pop-up gallery'],
]

export function addDeals(example: Example): void {
  const { account, random } = example
  const architect = example.named('company', COMPANIES.saltmarsh[0])
  const deals = DEALS.map(([name, key, product, amount, stageName], index) => {
    const company = example.named('company', key && COMPANIES[key][0])
    const contacts = company ? account.all('contact').filter((contact) => contact.company === company.id) : []
    const place = key ? placeOf(key) : PLACES.pune
    const stage = example.reached('deal', stageName)
    const isOpen = !stage.forecastingType?.startsWith('CLOSED')
    const wonAmount = stage.forecastingType === 'CLOSED_WON' ? amount : undefined
    return {
      ownedBy: random.pick(1, 1, 2),
      name,
      company: company?.id,
      associatedContacts: contacts.length ? contacts.map(({ id }) => id) : undefined,
      product: example.named('product', product)?.id,
      estimatedValue: amount && money(place, amount),
      estimatedClosureOn: amount && example.day(isOpen ? random.between(3, 120) : -random.between(3, 30)),
      actualValue: wonAmount && money(place, Math.round(wonAmount * 0.95)),
      actualClosureDate: isOpen ? undefined : example.time(-random.between(1, 20), 15),
      source: random.pickSometimes(0.8, ...SOURCES)?.id,
      campaign: random.pickSometimes(0.4, ...CAMPAIGNS)?.id,
      cfDelivery: random.pickSometimes(0.7, ...DELIVERIES)?.id,
      cfOrderNumber: wonAmount && `PO-${random.between(1000, 9999)}`,
      cfDeliveryNotes: random.pickSometimes(
        0.3,
        'The gate is 2.80 m high. No vans before eight.',
        'Goods lift on the left. The key is with the porter.',
        'Third floor, no lift.',
      ),
      cfVans: random.sometimes(0.5, () => random.between(1, 4)),
      cfDeposit: wonAmount && money(place, Math.round(wonAmount / 4)),
      cfQuoteValidUntil: random.sometimes(0.4, () => example.day(random.between(5, 60))),
      cfMeasuredOn: random.sometimes(0.4, () => example.time(-random.between(1, 40), 9)),
      cfOldFurniture: random.isSo(0.3),
      cfSamplesSent: random.isSo(0.4),
      cfDrawings: random.pickSometimes(0.3, `https://drawings.example/${slug(name)}`),
      cfArchitect: random.pickSometimes(0.2, architect?.id),
      cfFurtherProducts: random.sometimes(0.3, () => example.someProducts()),
      cfSitePhone: random.sometimes(0.3, () => example.phones(place, 'WORK')),
      cfSiteEmail: random.sometimes(0.2, () => emails(`site@${slug(name)}.example`)),
      cfDeliveryFrom: random.sometimes(0.3, () => example.time(0, 8)),
      cfInsurance: random.pick('Customer', 'Us', 'Carrier'),
      cfProposal: random.pickSometimes(0.2, '<p>Two variants: <b>oak</b> and <b>lino</b>.</p>'),
      ...example.history(index * 5 * HOUR),
      ...stage,
    }
  })
  example.add('deal', deals)
}
