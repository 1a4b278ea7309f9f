import { currencyId } from '../picklists'
import { Account, type Entity, type Stage } from '../records/account'
import type { Option } from '../records/fields'
import * as lists from '../records/pick_lists'
import { users } from '../users'
import { COMPANIES, type CompanyKey } from './companies'
import { CONTACTS } from './contacts'
import { DEALS } from './deals'
import { LEADS, type Lead } from './leads'
import { PIPELINES, PRODUCTS } from './offer'
import { PLACES, type Place } from './places'
import { Random } from './random'
import { SMART_LISTS } from './smart_lists'

export interface ExampleOptions {
  /** How many leads there are. */
  leads?: number
}

/** The account of a company that sells office furniture: always the same, but for the dates. */
export function exampleAccount({ leads = LEADS.length }: ExampleOptions = {}): Account {
  const example = new Example()
  for (const user of users) example.account.add('user', { ...user })
  example.addProducts()
  example.addPipelines()
  example.addCompanies()
  example.addContacts()
  example.addDeals()
  example.addLeads(leads)
  return example.account
}

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

class Example {
  readonly account = new Account(SMART_LISTS)
  readonly #random = new Random()
  readonly #now = Date.now()
  readonly #products = new Map<string, number>()
  readonly #companies = new Map<CompanyKey | undefined, Entity>()
  readonly #stages = new Map<string, Stage>()

  addProducts(): void {
    const currency = { id: currencyId('INR'), code: 'INR' }
    for (const [name, value, description] of PRODUCTS) {
      const id = this.account.nextId()
      this.account.add('product', { id, name, price: { currency, value }, description })
      this.#products.set(name, id)
    }
  }

  addPipelines(): void {
    for (const { name, entityType, open, closed } of PIPELINES) {
      const all = [...open.map((name) => ['OPEN', name]), ...Object.entries(closed)]
      const stages = all.map(([forecastingType, name], index) => {
        const stage = { id: this.account.nextId(), name, position: index + 1, forecastingType } as Stage
        this.#stages.set(`${entityType} ${name}`, stage)
        return stage
      })
      // The service gives them in no particular order.
      this.account.addPipeline({ id: this.account.nextId(), name, entityType, stages: stages.reverse() })
    }
  }

  addCompanies(): void {
    const random = this.#random
    Object.entries(COMPANIES).forEach(([key, [name, city, address, industry, size, revenue]], index) => {
      const place = PLACES[city]
      const domain = domainOf(name)
      const isSmall = size === '1-10'
      const company = this.account.add('company', {
        id: this.account.nextId(),
        ...this.#history(index * 7 * HOUR),
        ownedBy: random.pick([1, 1, 2]),
        name,
        ...addressIn(place, address),
        timezone: optionId(lists.TIME_ZONES, place.timezone),
        industry: optionId(lists.INDUSTRIES, industry),
        businessType: optionId(lists.BUSINESS_TYPES, random.pick(['Customer', 'Customer', 'Reseller'])),
        numberOfEmployees: optionId(lists.HEADCOUNTS, size),
        annualRevenue: money(place, revenue * 1_000_000),
        website: isSmall ? undefined : `https://www.${domain}`,
        phoneNumbers: this.#phones(place, 'WORK'),
        emails: emails(`office@${domain}`),
        facebook: random.sometimes(0.3, () => `https://social.example/${slug(name)}`),
        twitter: random.sometimes(0.2, () => `https://short.example/${slug(name)}`),
        linkedIn: isSmall ? undefined : `https://network.example/company/${slug(name)}`,
        cfPaymentTerms: random.pick(lists.PAYMENT_TERMS).id,
        cfTaxNumber: random.sometimes(0.6, () => `${place.country} ${random.between(10, 99)} 000 000`),
        cfHistory: random.sometimes(0.4, () => random.pick(HISTORIES)),
        cfOffices: isSmall ? 1 : random.between(1, 14),
        cfCreditLimit: random.sometimes(0.5, () => money(place, random.between(1, 40) * 1000)),
        cfCustomerSince: this.#day(-random.between(60, 3000)),
        cfLastAudit: random.sometimes(0.3, () => this.#time(-random.between(10, 300), 10)),
        cfKeyAccount: revenue > 50,
        cfFrameworkContract: revenue > 80,
        cfPurchasingPortal: random.sometimes(0.2, () => `https://purchasing.${domain}`),
        cfUsualProducts: random.sometimes(0.5, () => this.#someProducts()),
        cfReceptionPhone: random.sometimes(0.3, () => this.#phones(place, 'WORK')),
        cfInvoiceEmail: random.sometimes(0.5, () => emails(`invoices@${domain}`)),
        cfGoodsInFrom: random.sometimes(0.3, () => this.#time(0, 7)),
        cfInvoices: random.pick(['E-mail', 'Post', 'Portal']),
        cfGuidelines: random.sometimes(
          0.2,
          () => '<p>Call the reception <b>a day before</b> any delivery.</p>',
        ),
      })
      this.#companies.set(key as CompanyKey, company)
    })
  }

  addContacts(): void {
    const random = this.#random
    CONTACTS.forEach(([firstName, lastName, key, designation, department], index) => {
      const company = this.#companies.get(key)
      const place = PLACES[key ? COMPANIES[key][1] : random.pick(['london', 'pune', 'boston'] as const)]
      const domain = company ? domainOf(String(company.name)) : 'mail.example'
      const { id } = this.account.add('contact', {
        id: this.account.nextId(),
        ...this.#history(index * 3 * HOUR),
        ownerId: OWNERS[index % OWNERS.length],
        firstName: firstName || undefined,
        lastName,
        ...this.#personal(place, `${firstName}.${lastName}`, domain),
        company: company?.id,
        designation,
        department,
        stakeholder: index < 12,
        linkedin: random.sometimes(0.3, () => `https://network.example/${slug(`${firstName} ${lastName}`)}`),
        cfContactTime: random.sometimes(0.6, () => random.pick(lists.CONTACT_TIMES).id),
        cfCoffee: random.sometimes(0.3, () => random.pick(['Coffee, black', 'Green tea', 'Water, please'])),
        cfPersonalNotes: random.sometimes(0.3, () => random.pick(PERSONAL_NOTES)),
        cfVisitsAYear: random.sometimes(0.5, () => random.between(1, 12)),
        cfSigningLimit: random.sometimes(0.3, () => money(place, random.between(2, 50) * 1000)),
        cfBirthday: random.sometimes(0.2, () => this.#day(-random.between(9000, 22_000))),
        cfLastLunch: random.sometimes(0.2, () => this.#time(-random.between(5, 200), 13)),
        cfNewsletter: random.next() < 0.5,
        cfReference: random.next() < 0.2,
        cfCalendar: random.sometimes(0.2, () => `https://meet.example/${slug(lastName)}`),
        cfFormerCompanies: random.sometimes(0.1, () => [random.pick([...this.#companies.values()]).id]),
        cfHomePhone: random.sometimes(0.1, () => this.#phones(place, 'HOME')),
        cfAssistantEmail: random.sometimes(0.1, () => emails(`assistant@${domain}`)),
        cfLunchBreak: random.sometimes(0.2, () => this.#time(0, 12)),
        cfAddressedAs: random.pick(['First name', 'Last name']),
        cfIntroduction: random.sometimes(0.1, () => '<p>Met at the <i>Office of Tomorrow</i> evening.</p>'),
      })
      if (company) company.cfMainContact ??= id
    })
    for (const contact of this.account.all('contact')) {
      const company = this.account.find('company', contact.company)
      if (company && company.cfMainContact !== contact.id) contact.cfManager = company.cfMainContact
    }
  }

  addDeals(): void {
    const random = this.#random
    DEALS.forEach(([name, key, product, amount, stageName], index) => {
      const company = this.#companies.get(key)
      const place = PLACES[key ? COMPANIES[key][1] : 'pune']
      const stage = this.#stages.get(`DEAL ${stageName}`)
      const isWon = stage?.forecastingType === 'CLOSED_WON'
      const contacts = this.account
        .all('contact')
        .filter((contact) => company && contact.company === company.id)
      this.account.add('deal', {
        id: this.account.nextId(),
        ...this.#history(index * 5 * HOUR),
        ownedBy: random.pick([1, 1, 2]),
        name,
        company: company?.id,
        product: this.#products.get(product ?? ''),
        associatedContacts: contacts.length ? contacts.map(({ id }) => id) : undefined,
        estimatedValue: amount && money(place, amount),
        estimatedClosureOn: amount && this.#day(random.between(3, 120)),
        actualValue: isWon && amount ? money(place, Math.round(amount * 0.95)) : undefined,
        actualClosureDate: stage && stage.forecastingType !== 'OPEN' ? this.#time(-index, 15) : undefined,
        pipelineStage: stage?.id,
        forecastingType: stage?.forecastingType,
        source: random.sometimes(0.8, () => random.pick(lists.SOURCES).id),
        campaign: random.sometimes(0.4, () => random.pick(lists.CAMPAIGNS).id),
        cfDelivery: random.sometimes(0.7, () => random.pick(lists.DELIVERIES).id),
        cfOrderNumber: isWon ? `PO-${random.between(1000, 9999)}` : undefined,
        cfDeliveryNotes: random.sometimes(0.3, () => random.pick(DELIVERY_NOTES)),
        cfVans: random.sometimes(0.5, () => random.between(1, 4)),
        cfDeposit: isWon && amount ? money(place, Math.round(amount / 4)) : undefined,
        cfQuoteValidUntil: random.sometimes(0.4, () => this.#day(random.between(5, 60))),
        cfMeasuredOn: random.sometimes(0.4, () => this.#time(-random.between(1, 40), 9)),
        cfOldFurniture: random.next() < 0.3,
        cfSamplesSent: random.next() < 0.4,
        cfDrawings: random.sometimes(0.3, () => `https://drawings.example/${slug(name)}`),
        cfArchitect: random.sometimes(0.2, () => this.#companies.get('saltmarsh')?.id),
        cfFurtherProducts: random.sometimes(0.3, () => this.#someProducts()),
        cfSitePhone: random.sometimes(0.2, () => this.#phones(place, 'WORK')),
        cfSiteEmail: random.sometimes(0.2, () => emails(`site@${slug(name)}.example`)),
        cfDeliveryFrom: random.sometimes(0.3, () => this.#time(0, 8)),
        cfInsurance: random.pick(['Customer', 'Us', 'Carrier']),
        cfProposal: random.sometimes(0.2, () => '<p>Two variants: <b>oak</b> and <b>lino</b>.</p>'),
      })
    })
  }

  /** A big account has the same people in other companies. */
  addLeads(count: number): void {
    const random = this.#random
    const contacts = this.account.all('contact')
    for (let index = 0; index < count; index++) {
      const round = Math.floor(index / LEADS.length)
      const [firstName, , , city, , requirement] = LEADS[index % LEADS.length] as Lead
      const [, lastName, companyName, , industry] = LEADS[(index + round * 7) % LEADS.length] as Lead
      const place = PLACES[city]
      const domain = companyName ? domainOf(companyName) : 'mail.example'
      const stage = this.#stages.get(`LEAD ${LEAD_STAGES[index % LEAD_STAGES.length]}`)
      const lead = this.account.add('lead', {
        id: this.account.nextId(),
        ...this.#history(Math.min(index, 60) ** 2 * 7 * MINUTE + index * 11 * MINUTE),
        ownerId: OWNERS[index % OWNERS.length],
        firstName: firstName || undefined,
        lastName,
        ...this.#personal(place, `${firstName}.${lastName}`, domain),
        ...random.sometimes(0.7, () => random.pick(POSITIONS)),
        linkedIn: random.sometimes(0.3, () => `https://network.example/${slug(`${firstName} ${lastName}`)}`),
        pipelineStage: stage?.id,
        forecastingType: stage?.forecastingType,
        source: random.sometimes(0.9, () => random.pick(lists.SOURCES).id),
        campaign: random.sometimes(0.4, () => random.pick(lists.CAMPAIGNS).id),
        ...(companyName && this.#company(place, companyName, industry, domain)),
        requirementName: requirement || undefined,
        products: requirement ? this.#someProducts() : undefined,
        requirementBudget: random.sometimes(0.7, () => random.between(4, 90) * 2500),
        requirementCurrency: optionId(lists.CURRENCIES, place.currency),
        cfWorkStyle: random.sometimes(0.6, () => random.pick(lists.WORK_STYLES).id),
        cfDesks: random.sometimes(0.6, () => random.between(2, 90)),
        cfYearlyBudget: random.sometimes(0.4, () => money(place, random.between(5, 80) * 1000)),
        cfMoveInDate: random.sometimes(0.4, () => this.#day(random.between(10, 200))),
        cfShowroomVisit: random.sometimes(0.3, () =>
          this.#time(random.between(-20, 20), random.between(9, 17)),
        ),
        cfBudgetApproved: random.next() < 0.3,
        cfWantsSamples: random.next() < 0.3,
        cfFloorPlan: random.sometimes(0.2, () => `https://plans.example/${slug(lastName)}`),
        cfParkingNote: random.sometimes(0.2, () => random.pick(['In the yard', 'Ring for the gate', 'None'])),
        cfSituation: random.sometimes(0.4, () => random.pick(SITUATIONS)),
        cfRecommendedBy: random.sometimes(0.2, () => random.pick(contacts).id),
        cfComparedWith: random.sometimes(0.1, () => [random.pick([...this.#companies.values()]).id]),
        cfAssistantPhone: random.sometimes(0.1, () => this.#phones(place, 'WORK')),
        cfBillingEmail: random.sometimes(0.2, () => emails(`invoices@${domain}`)),
        cfBestTimeToCall: random.sometimes(0.3, () => this.#time(0, random.between(9, 16))),
        cfDecisionBy: random.sometimes(0.5, () => random.pick(['This person', 'The board', 'The landlord'])),
        cfBriefing: random.sometimes(0.1, () => '<p>Wants to see the <b>Rise desk</b> with a lino top.</p>'),
        cfFaxNumber: random.sometimes(0.1, () => 'None any more'),
      })
      if (stage?.forecastingType === 'CLOSED_WON') this.#convert(lead)
    }
  }

  #convert(lead: Entity): void {
    const { ownerId, firstName, lastName, phoneNumbers, emails, updatedAt, updatedBy } = lead
    const history = { createdAt: updatedAt, createdBy: updatedBy, updatedAt, updatedBy }
    const { id } = this.account.add('contact', {
      id: this.account.nextId(),
      ...{ ownerId, firstName, lastName, phoneNumbers, emails },
      ...history,
    })
    const conversionDetails = [{ entityId: id, entityType: 'CONTACT' }]
    Object.assign(lead, { convertedAt: updatedAt, convertedBy: updatedBy, conversionDetails })
  }

  /** What is known of a person, whether lead or contact. */
  #personal(place: Place, name: string, domain: string) {
    const random = this.#random
    return {
      salutation: random.sometimes(0.1, () => optionId(lists.SALUTATIONS, 'Dr')),
      phoneNumbers: this.#phones(place, 'MOBILE'),
      emails: name.startsWith('.') ? undefined : emails(`${slug(name, '.')}@${domain}`),
      timezone: optionId(lists.TIME_ZONES, place.timezone),
      dnd: random.next() < 0.05,
      ...random.sometimes(0.5, () => addressIn(place, this.#street())),
      facebook: random.sometimes(0.1, () => `https://social.example/${slug(name)}`),
      twitter: random.sometimes(0.1, () => `https://short.example/${slug(name)}`),
    }
  }

  /** The company that a lead works for is no record yet. */
  #company(place: Place, name: string, industry: string, domain: string) {
    const random = this.#random
    return {
      companyName: name,
      companyIndustry: optionId(lists.INDUSTRIES, industry),
      companyBusinessType: random.sometimes(0.3, () => optionId(lists.BUSINESS_TYPES, 'Customer')),
      companyEmployees: optionId(lists.HEADCOUNTS, random.pick(['1-10', '11-50', '51-200'])),
      companyAnnualRevenue: random.sometimes(0.4, () => random.between(2, 90) * 100_000),
      companyWebsite: random.sometimes(0.7, () => `https://www.${domain}`),
      companyPhones: random.sometimes(0.2, () => this.#phones(place, 'WORK')),
      companyAddress: random.sometimes(0.2, () => this.#street()),
      companyCity: place.city,
      companyState: place.state,
      companyZipcode: place.zipcode,
      companyCountry: countryId(place),
    }
  }

  #phones({ phone, country }: Place, type: string) {
    if (!phone) return undefined
    const [dialCode, pattern = ''] = phone.split(' ')
    const value = pattern.replace(/#/g, () => String(this.#random.between(0, 9)))
    return [{ type, value, primary: true, code: country, dialCode }]
  }

  #street = () => `${this.#random.between(1, 90)} ${this.#random.pick(STREETS)}`

  #someProducts(): number[] {
    const ids = [...this.#products.values()]
    return [...new Set([this.#random.pick(ids), this.#random.pick(ids)])]
  }

  /** Changed so long ago, and made some time before. */
  #history(age: number) {
    const updatedAt = this.#now - 3 * MINUTE - age
    return {
      createdAt: new Date(updatedAt - this.#random.between(0, 90 * 24) * HOUR).toISOString(),
      createdBy: this.#random.pick([1, 1, 2, 3]),
      updatedAt: new Date(updatedAt).toISOString(),
      updatedBy: this.#random.pick([1, 1, 2]),
    }
  }

  /** The service keeps a day as the midnight that it begins with. */
  #day = (days: number) => this.#time(days, 0)

  #time(days: number, hour: number): string {
    return new Date(new Date(this.#now + days * DAY).setHours(hour, 0, 0, 0)).toISOString()
  }
}

/** Asha has the most records, Lena the fewest. */
const OWNERS = [1, 2, 1, 3, 1, 2, 1]

/** The stages of the leads, again and again. The last has none. */
const LEAD_STAGES = [
  'Visit planned',
  'Contacted',
  'New',
  'Ready for a quote',
  'New',
  'Contacted',
  'Visit planned',
  'Met at the fair',
  'New',
  'Followed up',
  'Won',
  'Contacted',
  'New',
  'Lost',
  'Unqualified',
  'Contacted',
  undefined,
]
const POSITIONS = [
  { designation: 'Office Manager', department: 'Administration' },
  { designation: 'Head of Purchasing', department: 'Purchasing' },
  { designation: 'Managing Director' },
  { designation: 'Owner' },
  { designation: 'Workplace Lead', department: 'People' },
]
const STREETS = ['Lantern Yard', 'Weathervane Road', 'Thimble Street', 'Kettle Lane']
const SITUATIONS = [
  'Half of the desks are on loan from the last tenant and go back in summer.',
  'They work from three floors and want to move to one. The lift takes 90 × 120 cm at most.',
  'The team has doubled within a year. People share chairs, and nobody likes it.',
  'The lease ends soon. Nothing will be ordered before the new one is signed.',
]
const HISTORIES = [
  'First order at the trade fair, one lamp. Then two whole floors.',
  'Came back after a year with another supplier. Delivery on time matters most to them.',
  'Pays early and complains late: call a week after every delivery.',
]
const PERSONAL_NOTES = [
  'Knows every product by its number.',
  'Prefers a visit to a long e-mail.',
  'Away every August.',
  'Decides quickly once the samples are on the table.',
]
const DELIVERY_NOTES = [
  'The gate is 2.80 m high. No vans before eight.',
  'Goods lift on the left. The key is with the porter.',
  'Third floor, no lift.',
]

const money = ({ currency }: Place, value: number) => ({ currencyId: currencyId(currency), value })

const emails = (value: string) => [{ type: 'OFFICE', value, primary: true }]

function addressIn(place: Place, address: string) {
  const { city, state, zipcode } = place
  return { address, city, state, zipcode, country: countryId(place) }
}

const countryId = ({ country }: Place) => lists.COUNTRIES.find(({ name }) => name === country)?.id

const optionId = (options: readonly Option[], name: string) =>
  options.find(({ displayName }) => displayName === name)?.id

const domainOf = (company: string) => `${slug(company.split(' ').slice(0, 3).join(' '))}.example`

/** For addresses: plain letters, words joined. */
const slug = (text: string, joint = '-') =>
  text
    .normalize('NFD')
    .replace(/[\p{M}’']/gu, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, joint)
    .replace(/^\W|\W$/g, '')
