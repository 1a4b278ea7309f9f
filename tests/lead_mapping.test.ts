/*
 * Checks how the values of a lead become the first draft of a deal, a contact or a company.
 * makeRecordFromLead gets the lead, the layout of the new record and the currencies, and the
 * layout decides which fields are filled. The layouts come from the running service, while the
 * lead and the currencies are fixed here, so the expected records can be written out in full.
 * Later tests change one thing about the lead or the layout and compare again.
 */
import { expect, test } from 'vitest'
import type { Option } from '../service/records/fields'
import { COUNTRIES, INDUSTRIES, SOURCES, TIME_ZONES } from '../service/records/pick_lists'
import type { PreviewKind } from '../src/common/entity_preview/entity_preview_layout'
import { LeadsRepository } from '../src/data/records/leads_repository'
import type { Entity } from '../src/data/records/records_repository'
import { makeRecordFromLead } from '../src/features/leads_conversion/data/lead_mapping'
import { openApp } from './open_app'

/**
 * Taken from the service's own lists, so the ids match the options in the layouts. The cast covers
 * find(), which may return undefined: a renamed option would break the set-up below.
 */
const [india, website, media, zone] = [
  COUNTRIES.find(({ name }) => name === 'IN'),
  SOURCES[0],
  INDUSTRIES.find(({ displayName }) => displayName === 'Media'),
  TIME_ZONES[0],
] as [Option, Option, Option, Option]

/**
 * Pick-list fields hold bare ids, and their names stand in metaData.idNameStore. The time zone has
 * no name there on purpose of the check: the contact must still end up with one, taken from the
 * option. The lead's own country is the code "IN", whereas the company's country is an option id.
 */
const LEAD: Entity = {
  ...{ firstName: 'Meera', lastName: 'Ng', dnd: false, linkedIn: 'https://network.example/ng' },
  ...{
    country: 'IN',
    timezone: zone.id,
    ownerId: 2,
    source: website.id,
    products: [{ id: 5, name: 'Desk' }],
  },
  ...{ requirementName: '30 desks', requirementBudget: 500, requirementCurrency: 'EUR' },
  ...{ companyName: 'Amaltas Press', companyIndustry: media.id, companyCountry: india.id },
  companyAnnualRevenue: 7000,
  companyWebsite: 'www.amaltas.example',
  metaData: {
    idNameStore: {
      ownerId: { 2: 'Ravi Menon' },
      country: { IN: 'India' },
      source: { [website.id]: 'Website' },
      companyIndustry: { [media.id]: 'Media' },
    },
  },
}

/**
 * The lead names its currency, but a record wants the id: EUR becomes 3. The revenue has no
 * currency of its own, so it takes the account's INR, which is 1.
 */
const currencies = {
  onOffer: [
    { id: 1, name: 'INR' },
    { id: 3, name: 'EUR' },
  ],
  ofAccount: 'INR',
}

/**
 * The app has to be open first, because the repository gets the layout from the service that
 * openApp sets up.
 */
async function getLayout(kind: PreviewKind) {
  await openApp('home')
  return new LeadsRepository().getConversionLayout(kind, 'new')
}

// The shape depends on the kind. Deal and company hold an option as an object with id and name,
// while the contact keeps the bare value and puts the name in its idNameStore.
test.each<[PreviewKind, Entity]>([
  [
    'deal',
    {
      name: '30 desks',
      estimatedValue: { currencyId: 3, value: 500 },
      ownedBy: { id: 2, name: 'Ravi Menon' },
      source: { id: website.id, name: 'Website' },
      metaData: { idNameStore: {} },
    },
  ],
  [
    'contact',
    {
      ...{ firstName: 'Meera', lastName: 'Ng', dnd: false, linkedin: 'https://network.example/ng' },
      ...{ country: 'IN', timezone: zone.id },
      metaData: { idNameStore: { country: { IN: 'India' }, timezone: { [zone.id]: zone.displayName } } },
    },
  ],
  [
    'company',
    {
      ...{ name: 'Amaltas Press', website: 'www.amaltas.example' },
      annualRevenue: { currencyId: 1, value: 7000 },
      industry: { id: media.id, name: 'Media' },
      country: { id: india.id, name: 'India' },
      metaData: { idNameStore: {} },
    },
  ],
])('a %s takes over what the lead tells of it', async (kind, expected) => {
  const record = makeRecordFromLead(LEAD, await getLayout(kind), kind, currencies)
  expect(record).toEqual({ customFieldValues: {}, ...expected })
})

// Each row gives a change to the lead and the fields of the deal that differ because of it. CHF
// isn't among the currencies on offer, so the whole amount is dropped instead of being read as 500
// of another currency.
test.each<[string, Entity, Entity]>([
  ['the currency alone', { requirementBudget: undefined }, { estimatedValue: { currencyId: 3 } }],
  [
    'an amount in the account’s currency',
    { requirementCurrency: undefined },
    { estimatedValue: { currencyId: 1, value: 500 } },
  ],
  [
    'no amount in a currency that isn’t on offer',
    { requirementCurrency: 'CHF' },
    { estimatedValue: undefined },
  ],
  ['its owner by number', { ownerId: '2' }, { ownedBy: { id: 2, name: 'Ravi Menon' } }],
  ['no retired option', { source: SOURCES.at(-1)?.id }, { source: undefined }],
  [
    'the option that has the name, whatever its id',
    { source: 7, metaData: { idNameStore: { ownerId: { 2: 'Ravi Menon' }, source: { 7: 'Website' } } } },
    { source: { id: website.id, name: 'Website' } },
  ],
])('a deal takes over %s', async (_, change, expected) => {
  const layout = await getLayout('deal')
  // Both records are made from the same layout, so they can differ only through the change to the
  // lead.
  const [usual, record] = [LEAD, { ...LEAD, ...change }].map((lead) =>
    makeRecordFromLead(lead, layout, 'deal', currencies),
  )
  // toEqual treats a key that is undefined like one that is missing, so "source: undefined" in a
  // row means that the field is not filled.
  expect(record).toEqual({ ...usual, ...expected })
})

test('only active fields are filled, the account’s own from its own part of the lead', async () => {
  const layout = await getLayout('deal')
  for (const { item } of layout.flatMap(({ layoutItems }) => layoutItems)) {
    if (item?.internalName === 'name') item.active = false
    // Turns the source into a field of the account's own, which must be read from and written to
    // customFieldValues.
    if (item?.internalName === 'source') item.standard = false
  }
  // The ordinary source is blanked, so the value found below can come only from customFieldValues.
  const lead = { ...LEAD, source: undefined, customFieldValues: { source: website.id } }
  const record = makeRecordFromLead(lead, layout, 'deal', currencies)
  expect(record).not.toHaveProperty('name')
  expect(record.customFieldValues).toEqual({ source: { id: website.id, name: 'Website' } })
})
