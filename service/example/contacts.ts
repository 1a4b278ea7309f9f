import { CONTACT_TIMES } from '../records/pick_lists'
import { COMPANIES, type CompanyKey, placeOf } from './companies'
import { domainOf, type Example, emails, HOUR, money, slug } from './example'
import { PLACES } from './places'

/** The last are known without their company. */
type Contact = [
  firstName: string,
  lastName: string,
  company?: CompanyKey,
  designation?: string,
  department?: string,
]

const CONTACTS: readonly Contact[] = [
  ['Imogen', 'Adeyemi', 'copperfinch', 'Head of Facilities', 'Facilities'],
  ['Shalini', 'Deshpande', 'nakshatra', 'Managing Director', 'Management'],
  ['Kavya', 'Raghunathan', 'brightkettle', 'Workplace Lead', 'People'],
  ['Linnéa', 'Åkerblom', 'halvmane', 'Founder', 'Management'],
  ['Grace', 'Tillinghast', 'juniper', 'Vice President, Interiors', 'Design'],
  ['Wilhelmina', 'van der Meulen-Oosterhuis', 'reiger', 'Head of Purchasing', 'Purchasing'],
  ['Emre', 'Gündüzalp', 'kranichfeder', 'Art Director', 'Design'],
  ['Morag', 'Dunsmuir', 'quillwood', 'Bursar', 'Finance'],
  ['Haruka', 'Mizushiro', 'kamome', 'General Affairs Manager', 'General Affairs'],
  ['Priscilla', 'Nguyen-Hartley', 'wattlebird', 'Practice Director', 'Management'],
  ['Callum', 'Prendergast', 'copperfinch', 'Depot Manager', 'Operations'],
  ['Noor', 'Hashimi', 'copperfinch', 'Purchasing Officer', 'Purchasing'],
  ['Vikrant', 'Kulkarni', 'nakshatra', 'Studio Lead', 'Design'],
  ['Bo', 'Ek', 'halvmane', 'Shop Fitter', 'Shops'],
  ['Tendai', 'Chikowore', 'quillwood', 'Studio Technician', 'Workshops'],
  ['Annegret', 'Wolkenstein', 'kranichfeder', 'Office Manager', 'Administration'],
  ['Philippa', 'Saltmarsh', 'saltmarsh', 'Partner', 'Management'],
  ['Oyelaran', 'Bankole', 'saltmarsh', 'Interior Architect', 'Interiors'],
  ['Mateo', 'Villaseñor', 'juniper', 'Purchasing Manager', 'Purchasing'],
  ['Abigail', 'Featherstonhaugh-Montgomery', 'juniper', 'Assistant to the Board', 'Management'],
  ['Dmitri', 'Sokolenko', 'brightkettle', 'Engineering Manager', 'Engineering'],
  ['June', 'Halloran', 'brightkettle', 'Finance Partner', 'Finance'],
  ['Solène', 'Tournepierre', 'tournepierre', 'Owner', 'Management'],
  ['Baptiste', 'Quéméneur', 'tournepierre', 'Chef', 'Kitchen'],
  ['Declan', 'Mulvaney', 'wattlebird', 'Site Coordinator', 'Facilities'],
  ['Ruth', 'Abebe', 'wattlebird', 'Occupational Therapist', 'Therapy'],
  ['Marguerite', 'Bouchard-Lee', 'herons', 'Dentist', 'Management'],
  ['Owen', 'Tsang', 'herons', 'Reception Lead', 'Reception'],
  ['Varsha', 'Iyengar', 'varsha', 'Founding Partner', 'Management'],
  ['Joseph', 'Vale', 'varsha', 'Founding Partner', 'Management'],
  ['Henning', 'Ebbhorn', 'ebbhorn', 'Managing Director', 'Management'],
  ['Wiebke', 'Petersen-Okonkwo', 'ebbhorn', 'Head of Human Resources', 'People'],
  ['Samuel', 'Oakeshott', 'ostrich', 'Head Teacher', 'Management'],
  ['Parveen', 'Malik', 'ostrich', 'School Business Manager', 'Administration'],
  ['Tahlia', 'Brackenridge', 'lumen', 'Founder', 'Management'],
  ['Hugo', 'Lindqvist', 'lumen', 'Plant Manager', 'Production'],
  ['Yuki', 'Feldhaus', 'papierkranich', 'Owner', 'Management'],
  ['Joost', 'Rietveen', 'reiger', 'Workshop Manager', 'Production'],
  ['Kenta', 'Oribe', 'kamome', 'Laboratory Head', 'Research'],
  ['Delphine', 'Okafor', 'tallow', 'Chief Operating Officer', 'Operations'],
  ['Walter', 'Szczepański', 'tallow', 'Works Council Chair', 'Production'],
  ['Cuthbert', 'Wrenfield', 'cartographers', 'Honorary Secretary', 'Secretariat'],
  ['Fiona', 'Abernethy', 'quillwood', 'Dean', 'Management'],
  ['Fatima', 'Contractor', 'varsha', 'Office Administrator', 'Administration'],
  ['Amara', 'Nwosu-Bright', undefined, 'Interior Designer'],
  ['Luís', 'Fontainhas', undefined, 'Architect'],
  ['', 'Wulandari'],
  ['Anneke', 'Terblanche', undefined, 'Workplace Consultant'],
  ['Rohan', 'Gokhale', undefined, 'Relocation Manager'],
  ['Siobhán', 'Ó Maoilriain'],
]

export function addContacts(example: Example): void {
  const { account, random } = example
  const companies = account.all('company')
  const contacts = CONTACTS.map(([firstName, lastName, key, designation, department], index) => {
    const place = key ? placeOf(key) : random.pick(PLACES.london, PLACES.pune, PLACES.boston)
    const companyName = key && COMPANIES[key][0]
    const domain = domainOf(companyName)
    return {
      ownerId: random.pick(1, 1, 2, 2, 3),
      linkedin: random.pickSometimes(0.3, `https://network.example/${slug(`${firstName} ${lastName}`)}`),
      company: example.named('company', companyName)?.id,
      designation,
      department,
      stakeholder: index < 12,
      cfContactTime: random.pickSometimes(0.6, ...CONTACT_TIMES)?.id,
      cfCoffee: random.pickSometimes(0.3, 'Coffee, black', 'Green tea', 'Water, please'),
      cfPersonalNotes: random.pickSometimes(
        0.3,
        'Knows every product by its number.',
        'Prefers a visit to a long e-mail.',
        'Away every August.',
        'Decides quickly once the samples are on the table.',
      ),
      cfVisitsAYear: random.sometimes(0.5, () => random.between(1, 12)),
      cfSigningLimit: random.sometimes(0.3, () => money(place, random.between(2, 50) * 1000)),
      cfBirthday: random.sometimes(0.2, () => example.day(-random.between(9000, 22_000))),
      cfLastLunch: random.sometimes(0.2, () => example.time(-random.between(5, 200), 13)),
      cfNewsletter: random.isSo(0.5),
      cfReference: random.isSo(0.2),
      cfCalendar: random.pickSometimes(0.2, `https://meet.example/${slug(lastName)}`),
      cfFormerCompanies: random.sometimes(0.2, () => [random.pick(...companies).id]),
      cfHomePhone: random.sometimes(0.2, () => example.phones(place, 'HOME')),
      cfAssistantEmail: random.sometimes(0.1, () => emails(`assistant@${domain}`)),
      cfLunchBreak: random.sometimes(0.2, () => example.time(0, 12)),
      cfAddressedAs: random.pick('First name', 'Last name'),
      cfIntroduction: random.pickSometimes(0.1, '<p>Met at the <i>Office of Tomorrow</i> evening.</p>'),
      ...example.history(index * 3 * HOUR),
      ...example.person(place, firstName, lastName, domain),
    }
  })
  for (const contact of example.add('contact', contacts)) {
    const company = account.find('company', contact.company)
    if (company?.cfMainContact) contact.cfManager = company.cfMainContact
    else if (company) company.cfMainContact = contact.id
  }
}
