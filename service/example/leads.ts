import type { Entity } from '../records/account'
import { conversionInto } from '../records/conversion'
import {
  BUSINESS_TYPES,
  CAMPAIGNS,
  CURRENCIES,
  HEADCOUNTS,
  INDUSTRIES,
  SOURCES,
  WORK_STYLES,
} from '../records/pick_lists'
import { countryId, domainOf, type Example, emails, HOUR, money, optionId, slug } from './example'
import { type City, PLACES, type Place } from './places'

/** Unknown texts are empty. */
type Lead = [
  firstName: string,
  lastName: string,
  companyName: string,
  city: City,
  industry: string,
  requirement: string,
]

/** The list opens with the first ones. */
export const LEADS: readonly Lead[] = [
  ['Meera', 'Krishnaswamy', 'Amaltas Press', 'bengaluru', 'Media', '30 desks for the new office'],
  ['Tobias', 'Falkenrath', 'Funkelstein Optik', 'berlin', 'Retail', 'Fittings for the second shop'],
  ['Chidinma', 'Eze-Lawson', 'Palmwine Records', 'london', 'Media', 'Felt panels for two studios'],
  ['Sven', 'Lagerklint', 'Norrhjul Cyklar', 'stockholm', 'Retail', 'Workbenches'],
  ['Rosalind', 'Achterberg', 'Pepperwren Bakeries', 'leeds', 'Food and drink', 'Tables for five cafés'],
  ['Hiroshi', 'Tanabe', 'Mizuiro Kite Animation', 'osaka', 'Media', 'Chairs for long days'],
  ['Camila', 'Restrepo Villalobos', 'Larkspur Paws Clinics', 'boston', 'Health care', 'Waiting rooms'],
  ['Aditya', 'Bhonsle', 'Kite & Kettle Tea Rooms', 'pune', 'Hospitality', 'Round tables, 80 seats'],
  ['Maeve', 'O’Sullivan-Park', 'Tidal Clock Museum', 'edinburgh', 'Leisure', 'A reading corner for visitors'],
  ['Jean-Baptiste', 'Delacourtille', 'Atelier Pomme Grise', 'lyon', 'Architecture', 'Offices of a client'],
  ['Ingrid', 'Solheim-Baptiste', 'Glasswing & Bolt', 'seattle', 'Manufacturing', 'Laboratory benches'],
  ['Thabo', 'Mokwena', 'Marula Street Dance', 'manchester', 'Leisure', 'Lockers for 60 dancers'],
  ['Charlotte', 'Wickersham', 'Thrupp Lane Legal', 'london', 'Professional services', 'Quiet meeting rooms'],
  ['Nikhil', 'Chaudhary', 'Gulmohar Learning', 'pune', 'Education', 'Chairs for twelve classrooms'],
  ['Anouk', 'Zwartendijk', 'Stoomfluit Brouwerij', 'rotterdam', 'Food and drink', 'Tables for the tap room'],
  ['Kofi', 'Asante-Reid', 'Blue Gourd Foods', 'toronto', 'Food and drink', 'Break room'],
  ['Liesel', 'Hohenstätter', 'Zimtstern Manufaktur', 'cologne', 'Manufacturing', 'Packing tables'],
  ['Jarrah', 'Whitcombe', 'Saltbush Surf Schools', 'sydney', 'Leisure', 'Benches that stand the sea air'],
  ['Yasmin', 'Farahani', 'Pomegranate Row Clinic', 'london', 'Health care', 'Reception and two offices'],
  ['Gustavo', 'Pimentel', 'Red Trolley Couriers', 'chicago', 'Logistics', 'Sorting tables'],
  ['', 'Suryaningrat', '', 'melbourne', '', ''],
  ['Elodie', 'Marchevent', 'Trois Cerises Traiteur', 'lyon', 'Hospitality', 'Folding tables, 200 seats'],
  ['Patrick', 'Geoghegan', 'Thimble Bay Ferries', 'edinburgh', 'Logistics', 'Crew room'],
  ['Sunita', 'Bhattarai', 'Kanchan Threads', 'kochi', 'Textiles', 'Cutting tables and lamps'],
  ['Maximilian', 'Graf zu Reichenfels-Wolkenburg', 'Nebelhain', 'hamburg', 'Hospitality', 'Estate office'],
  ['Ada', 'Lindholm', 'Fyrverk Spel', 'stockholm', 'Software', 'Desks for 18 developers'],
  ['Marcus', 'Oyelowo-Finch', 'Brick Lantern Theatre', 'leeds', 'Leisure', 'Seats for the foyer'],
  ['Beatriz', 'Quintanilha', 'Paper Ibis Studio', 'boston', 'Media', 'Drawing tables'],
  ['Harpreet', 'Dhaliwal', 'Maple Loom Blankets', 'toronto', 'Textiles', 'Shelves for the stock room'],
  ['Oskar', 'Winterhalter', 'Murmelberg Spielzeug', 'cologne', 'Retail', 'Play corner and counter'],
  ['Niamh', 'Corrigan', 'Crooked Gate Cider', 'manchester', 'Food and drink', 'Tasting bar'],
  ['Arjun', 'Venkataraman', 'Silver Mango Analytics', 'bengaluru', 'Software', 'Phone booths'],
  ['Freya', 'Thorvaldsen', '', 'seattle', '', 'Home office'],
  ['Dong-hyun', 'Baek', 'Paper Tiger Robots', 'melbourne', 'Manufacturing', 'Test benches'],
  ['Zanele', 'Khumalo-Price', 'Copper Kudu Safaris', 'london', 'Leisure', 'Small booking office'],
  ['Étienne', 'Grandpré', 'Librairie du Hibou', 'lyon', 'Retail', 'Shelves, 140 metres'],
  ['Lakshmi', 'Narayanaswamy', 'Tamarind Bus Lines', 'kochi', 'Logistics', 'Drivers’ rest rooms'],
  ['Colin', 'Fairweather', 'Umbrella & Sons', 'edinburgh', 'Retail', 'Chairs for the tea corner'],
  ['Tamsin', 'Carlyon', 'Pilchard Lane Pottery', 'leeds', 'Manufacturing', 'Drying racks'],
  ['Mustafa', 'Demirağ', 'Lale Fahrradkurier', 'berlin', 'Logistics', 'Lockers with charging'],
  ['Rebecca', 'Goldwater-Singh', 'Northlight Hospice', 'chicago', 'Health care', 'Quiet rooms for families'],
  ['Isla', 'McAllister', 'Kelpie & Purl', 'edinburgh', 'Textiles', ''],
  ['Rahul', 'Sabharwal', 'Orange Tram Films', 'pune', 'Media', 'Edit suites'],
  ['Pia', 'Kettunen', 'Lumipallo Design', 'stockholm', 'Architecture', 'Samples of the Drift sofa'],
  ['Benedict', 'Abara', 'Tin Drum Music School', 'manchester', 'Education', 'Practice rooms'],
  ['Hannah', 'Steinbrecher', 'Wolkenkratzer Kletterhalle', 'hamburg', 'Leisure', 'Lockers and benches'],
  ['Miguel', 'Arrizabalaga', 'Pelican Dock Services', 'boston', 'Logistics', 'Control room'],
  ['Ayesha', 'Siddiqui-Bell', 'Moonmoth Pharmacy', 'toronto', 'Retail', 'Consulting corner'],
  ['Cooper', 'Dandridge', 'Possum Steps Nursery', 'sydney', 'Education', 'Low tables and chairs'],
  ['Vera', 'Novotná-Hughes', 'Amber Otter Translations', 'london', 'Professional services', 'Three desks'],
  ['Kwabena', 'Ofori', 'Weaverbird Housing', 'chicago', 'Professional services', 'Community room'],
  ['Saanvi', 'Mukhopadhyay', 'Bluebottle Diagnostics', 'bengaluru', 'Health care', 'Sample desks and stools'],
  ['Pieter', 'Hoogendijk', 'Windvaan Zeilmakerij', 'rotterdam', 'Textiles', 'A very long table'],
  ['Lucia', 'Ferrantelli', 'Gelato Tartaruga', 'melbourne', 'Hospitality', 'Outdoor seating'],
  ['Ewan', 'Strathmore-Yeo', 'Puffin Rock Radio', 'edinburgh', 'Media', 'Foyer of the new studio'],
  ['Keiko', 'Arisugawa', 'Tsubame Stationery', 'osaka', 'Retail', 'Showroom for paper'],
  ['Darnell', 'Whitlock', 'Second Harbor Law', 'boston', 'Professional services', 'Library'],
  ['Gayatri', 'Phadnis', 'Neem Tree Pediatrics', 'pune', 'Health care', 'Treatment rooms'],
  ['Florian', 'Obermoser', 'Gasthaus Schiefer Krug', 'cologne', 'Hospitality', 'Benches for the garden'],
  ['Joyce', 'Wanjiru-Clarke', 'Jacaranda Travel Desk', 'sydney', 'Leisure', 'Counter and back office'],
]

const AGENT = 'moves@umzug-und-co.example'

/** What sets single leads apart: three share an agent, and one has a web address from before these were checked. */
const PECULIARITIES: Record<string, Partial<Entity>> = {
  'Liesel Hohenstätter': { emails: emails(AGENT) },
  'Oskar Winterhalter': { emails: emails(AGENT) },
  'Florian Obermoser': { emails: emails(AGENT) },
  'Colin Fairweather': { companyWebsite: 'www.umbrella-and-sons.example' },
}

/** Again and again, in this order. The last has none. */
const STAGES = [
  ...['Visit planned', 'Contacted', 'New', 'Ready for a quote', 'New', 'Contacted', 'Visit planned'],
  ...['Met at the fair', 'New', 'Followed up', 'Won', 'Contacted', 'New', 'Lost', 'Unqualified', 'Contacted'],
  undefined,
]
const OWNERS = [1, 2, 1, 3, 1, 2, 1]

/** Later leads were changed longer ago. Beyond the list above, people repeat. */
export function addLeads(example: Example, count = LEADS.length): void {
  const { account, random } = example
  const companies = account.all('company')
  const contacts = account.all('contact')
  const leads = Array.from({ length: count }, (_, index) => {
    const round = Math.floor(index / LEADS.length)
    const [firstName, , , city, , requirement] = LEADS[index % LEADS.length] as Lead
    const [, lastName, companyName, , industry] = LEADS[(index + round * 7) % LEADS.length] as Lead
    const place = PLACES[city]
    const domain = domainOf(companyName)
    return {
      ownerId: OWNERS[index % OWNERS.length],
      linkedIn: random.pickSometimes(0.3, `https://network.example/${slug(`${firstName} ${lastName}`)}`),
      source: random.pickSometimes(0.9, ...SOURCES)?.id,
      campaign: random.pickSometimes(0.4, ...CAMPAIGNS)?.id,
      requirementName: requirement || undefined,
      products: requirement ? example.someProducts() : undefined,
      requirementBudget: random.sometimes(0.7, () => random.between(4, 90) * 2500),
      requirementCurrency: optionId(CURRENCIES, place.currency),
      cfWorkStyle: random.pickSometimes(0.6, ...WORK_STYLES)?.id,
      cfDesks: random.sometimes(0.6, () => random.between(2, 90)),
      cfYearlyBudget: random.sometimes(0.4, () => money(place, random.between(5, 80) * 1000)),
      cfMoveInDate: random.sometimes(0.4, () => example.day(random.between(10, 200))),
      cfShowroomVisit: random.sometimes(0.3, () =>
        example.time(random.between(-20, 20), random.between(9, 17)),
      ),
      cfBudgetApproved: random.isSo(0.3),
      cfWantsSamples: random.isSo(0.3),
      cfFloorPlan: random.pickSometimes(0.2, `https://plans.example/${slug(lastName)}`),
      cfParkingNote: random.pickSometimes(0.2, 'In the yard', 'Ring for the gate', 'None'),
      cfSituation: random.pickSometimes(
        0.4,
        'Half of the desks are on loan from the last tenant and go back in summer.',
        'They work on three floors and want to move to one. The lift takes 90 × 120 cm at most.',
        'The team has doubled within a year. People share chairs, and nobody likes it.',
        'The lease ends soon. Nothing will be ordered before the new one is signed.',
      ),
      cfRecommendedBy: random.pickSometimes(0.2, ...contacts)?.id,
      cfComparedWith: random.sometimes(0.1, () => [random.pick(...companies).id]),
      cfAssistantPhone: random.sometimes(0.2, () => example.phones(place, 'WORK')),
      cfBillingEmail: random.sometimes(0.2, () => emails(`invoices@${domain}`)),
      cfBestTimeToCall: random.sometimes(0.3, () => example.time(0, random.between(9, 16))),
      cfDecisionBy: random.pickSometimes(0.5, 'This person', 'The board', 'The landlord'),
      cfBriefing: random.pickSometimes(0.1, '<p>Wants to see the <b>Rise desk</b> with a lino top.</p>'),
      cfFaxNumber: random.pickSometimes(0.1, 'None any more'),
      // Spreads come last: that makes these objects several times faster.
      ...example.history((Math.min(index, 60) ** 2 / 9 + index / 5) * HOUR),
      ...example.person(place, firstName, lastName, domain),
      ...random.pickSometimes(
        0.7,
        { designation: 'Office Manager', department: 'Administration' },
        { designation: 'Head of Purchasing', department: 'Purchasing' },
        { designation: 'Workplace Lead', department: 'People' },
        { designation: 'Managing Director' },
        { designation: 'Owner' },
      ),
      ...example.reached('lead', STAGES[index % STAGES.length]),
      ...(companyName && companyValues(example, place, companyName, industry)),
      ...PECULIARITIES[`${firstName} ${lastName}`],
    }
  })
  for (const lead of example.add('lead', leads))
    if (lead.forecastingType === 'CLOSED_WON') convert(lead, example)
}

/** The company that a lead works for is no record yet. */
function companyValues(example: Example, place: Place, companyName: string, industry: string) {
  const { random } = example
  return {
    companyName,
    companyIndustry: optionId(INDUSTRIES, industry),
    companyBusinessType: random.sometimes(0.3, () => optionId(BUSINESS_TYPES, 'Customer')),
    companyEmployees: optionId(HEADCOUNTS, random.pick('1-10', '11-50', '51-200')),
    companyAnnualRevenue: random.sometimes(0.4, () => random.between(2, 90) * 100_000),
    companyWebsite: random.pickSometimes(0.7, `https://www.${domainOf(companyName)}`),
    companyPhones: random.sometimes(0.2, () => example.phones(place, 'WORK')),
    companyAddress: random.sometimes(0.2, () => example.street()),
    companyCity: place.city,
    companyState: place.state,
    companyZipcode: place.zipcode,
    companyCountry: countryId(place),
  }
}

function convert(lead: Entity, example: Example): void {
  const { ownerId, firstName, lastName, phoneNumbers, emails, updatedAt, updatedBy } = lead
  const history = { createdAt: updatedAt, createdBy: updatedBy, updatedAt, updatedBy }
  const [contact] = example.add('contact', [
    { ownerId, firstName, lastName, phoneNumbers, emails, ...history },
  ])
  Object.assign(lead, conversionInto({ contact }, updatedAt, updatedBy))
}
