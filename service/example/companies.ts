import { BUSINESS_TYPES, HEADCOUNTS, INDUSTRIES, PAYMENT_TERMS, TIME_ZONES } from '../records/pick_lists'
import { addressIn, domainOf, type Example, emails, HOUR, money, optionId, slug } from './example'
import { type City, PLACES } from './places'

/** Address, industry, size, yearly revenue in millions of the local currency. */
type Company = [name: string, city: City, address: string, industry: string, size: string, revenue: number]

const company = (...company: Company) => company

export const COMPANIES = {
  copperfinch: company('Copperfinch Freight', 'london', '14 Lantern Yard', 'Logistics', '201-1000', 86),
  nakshatra: company('Nakshatra Looms', 'pune', '7 Kapas Lane', 'Textiles', '51-200', 240),
  halvmane: company('Halvmåne Kaffe', 'stockholm', 'Kanelgränden 3', 'Food and drink', '11-50', 41),
  quillwood: company('Quillwood School of Design', 'edinburgh', '2 Inkwell Close', 'Education', '51-200', 9),
  kranichfeder: company('Kranichfeder Verlag', 'berlin', 'Lesezeichenweg 21', 'Media', '51-200', 14),
  saltmarsh: company('Saltmarsh & Daughters', 'leeds', '40 Drawbridge Street', 'Architecture', '11-50', 4),
  juniper: company(
    'Juniper Halt Hotels',
    'boston',
    '300 Weathercock Avenue',
    'Hospitality',
    'More than 1000',
    410,
  ),
  brightkettle: company('Brightkettle Software', 'seattle', '88 Drizzle Street', 'Software', '201-1000', 73),
  tournepierre: company(
    'Maison Tournepierre',
    'lyon',
    '5 rue des Trois Cuillères',
    'Hospitality',
    '11-50',
    3,
  ),
  wattlebird: company('Wattlebird Health', 'melbourne', '19 Billycart Parade', 'Health care', '201-1000', 55),
  herons: company('Three Herons Dental', 'toronto', '610 Paddlewheel Road', 'Health care', '11-50', 6),
  varsha: company(
    'Varsha & Vale Consulting',
    'bengaluru',
    '31 Monsoon Terrace',
    'Professional services',
    '51-200',
    180,
  ),
  ebbhorn: company('Ebbhorn Logistik', 'hamburg', 'Am Möwenkai 9', 'Logistics', '51-200', 22),
  ostrich: company('Ostrich Lane Primary School', 'manchester', 'Ostrich Lane', 'Education', '51-200', 2),
  lumen: company('Lumen Kelp Foods', 'sydney', '4 Tidepool Crescent', 'Food and drink', '11-50', 8),
  papierkranich: company('Papierkranich', 'cologne', 'Faltgasse 12', 'Retail', '1-10', 1),
  reiger: company('De Lila Reiger Fietsen', 'rotterdam', 'Spakenkade 55', 'Manufacturing', '51-200', 17),
  kamome: company('Kamome Tokei Instruments', 'osaka', 'Hagurumachō 3', 'Manufacturing', '201-1000', 5200),
  tallow: company(
    'Tallow & Tin Lantern Works',
    'chicago',
    '1200 Wickmaker Boulevard',
    'Manufacturing',
    '51-200',
    31,
  ),
  cartographers: company(
    'The United Cartographers’, Globe Makers’ and Instrument Engravers’ Benevolent Society',
    'london',
    '1 Meridian Steps',
    'Professional services',
    '1-10',
    0.4,
  ),
}

export type CompanyKey = keyof typeof COMPANIES

export const placeOf = (key: CompanyKey) => PLACES[COMPANIES[key][1]]

export function addCompanies(example: Example): void {
  const { random } = example
  const companies = Object.values(COMPANIES).map(([name, city, address, industry, size, revenue], index) => {
    const place = PLACES[city]
    const domain = domainOf(name)
    const isSmall = size === '1-10'
    return {
      ownedBy: random.pick(1, 1, 2),
      name,
      timezone: optionId(TIME_ZONES, place.timezone),
      industry: optionId(INDUSTRIES, industry),
      businessType: optionId(BUSINESS_TYPES, random.pick('Customer', 'Customer', 'Reseller')),
      numberOfEmployees: optionId(HEADCOUNTS, size),
      annualRevenue: money(place, revenue * 1_000_000),
      website: isSmall ? undefined : `https://www.${domain}`,
      phoneNumbers: example.phones(place, 'WORK'),
      emails: emails(`office@${domain}`),
      facebook: random.pickSometimes(0.3, `https://social.example/${slug(name)}`),
      twitter: random.pickSometimes(0.2, `https://short.example/${slug(name)}`),
      linkedIn: isSmall ? undefined : `https://network.example/company/${slug(name)}`,
      cfPaymentTerms: random.pick(...PAYMENT_TERMS).id,
      cfTaxNumber: random.pickSometimes(0.6, `${place.country} 00 000 0${index + 10}`),
      cfHistory: random.pickSometimes(
        0.5,
        'First order at the trade fair, one lamp. Then two whole floors.',
        'Came back after a year with another supplier. Delivery on time matters most to them.',
        'Pays early and complains late: call a week after every delivery.',
      ),
      cfOffices: isSmall ? 1 : random.between(2, 14),
      cfCreditLimit: random.sometimes(0.5, () => money(place, random.between(1, 40) * 1000)),
      cfCustomerSince: random.sometimes(0.9, () => example.day(-random.between(60, 3000))),
      cfLastAudit: random.sometimes(0.3, () => example.time(-random.between(10, 300), 10)),
      cfKeyAccount: revenue > 50,
      cfFrameworkContract: revenue > 80,
      cfPurchasingPortal: random.pickSometimes(0.2, `https://purchasing.${domain}`),
      cfUsualProducts: random.sometimes(0.5, () => example.someProducts()),
      cfReceptionPhone: random.sometimes(0.4, () => example.phones(place, 'WORK')),
      cfInvoiceEmail: random.sometimes(0.5, () => emails(`invoices@${domain}`)),
      cfGoodsInFrom: random.sometimes(0.4, () => example.time(0, 7)),
      cfInvoices: random.pick('E-mail', 'Post', 'Portal'),
      cfGuidelines: random.pickSometimes(0.4, '<p>Call the reception <b>a day before</b> any delivery.</p>'),
      ...example.history(index * 7 * HOUR),
      ...addressIn(place, address),
    }
  })
  example.add('company', companies)
}
