/*
 * Drives the form blocs and repositories directly, without touching a page, and compares what a
 * form sends with what the record holds afterwards. openApp comes before any request, and its
 * result is the list of what was sent. A form is then built, getForm awaited, values assigned to
 * its fields, and entityDelta read as the body for save or edit. Conversions go the same way with
 * a preset and a layout of their own, and stop at entityDelta or at the list of wrong fields.
 */
import { expect, test } from 'vitest'
import { RecordChangesBloc } from '../src/common/blocs/record_changes_bloc'
import { EntityFormBloc } from '../src/common/form/entity_form_bloc'
import { Field } from '../src/common/form/field'
import { SaveEntityBloc } from '../src/common/form/save_entity_bloc'
import { same } from '../src/core/utils/same'
import { BadRequestException } from '../src/data/network/exceptions'
import { EntityRepository } from '../src/data/records/entity_repository'
import type { FieldType, InfoItemResponse, PickListValue } from '../src/data/records/layout'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { type LookupContent, LookupRepository } from '../src/data/records/lookup_repository'
import type { Entity, RecordKind } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { openApp } from './open_app'

/** What a user might enter, by the type of the field. */
const ENTERED: Partial<Record<FieldType, (field: Field, item: InfoItemResponse) => unknown>> = {
  TEXT_FIELD: () => 'Changed',
  PARAGRAPH_TEXT: () => 'Changed\nin two lines',
  URL: () => 'https://changed.example',
  NUMBER: () => '7',
  TOGGLE: ({ value }) => !value,
  CHECKBOX: ({ value }) => !value,
  DATE_PICKER: () => '2027-03-04T18:30:00.000Z',
  DATETIME_PICKER: () => '2027-03-04T09:15:00.000Z',
  MONEY: () => ({ currencyId: 1, amount: '1234.5' }),
  // An option equal to the current one would be no change, so the first that differs is taken:
  // with the value at option 1 that is option 2, otherwise option 1.
  PICK_LIST: ({ value }, { pickLists }) => pickLists.find((option) => !same(option, value)),
  PHONE: () => [{ type: 'WORK', value: '2079460999', primary: true, code: 'GB', dialCode: '+44' }],
  EMAIL: () => [{ type: 'OFFICE', value: 'changed@example.com', primary: true }],
  // An empty search text lists the options. A field of several values holds a list, which has no
  // id, so for it the first option is taken and wrapped in a list again.
  async LOOK_UP({ value }, { lookupUrl, multiValue }) {
    const options = await new LookupRepository().getLookupContent(lookupUrl, '')
    const other = options.find(({ id }) => id !== (value as LookupContent | undefined)?.id)
    return multiValue ? [other] : other
  },
}

const KINDS: RecordKind[] = ['lead', 'contact', 'deal', 'company']

const openForm = async (kind: RecordKind, id: number) => {
  const form = new EntityFormBloc(kind, { id })
  await form.getForm()
  return form
}

/** The keys whose values differ, those of the account's own fields with a dot before them. */
function differences(before: Entity, after: Entity): string[] {
  // A record without customFieldValues compares as one with none filled, so gaining the first of
  // them shows as a difference.
  const custom = (record: Entity) => (record.customFieldValues ?? {}) as Entity
  // The keys of both sides are joined, so one that appears or vanishes counts as well: { city:
  // 'York' } against { zipcode: '1' } gives both keys.
  const differing = (one: Entity, other: Entity) =>
    [...new Set([...Object.keys(one), ...Object.keys(other)])].filter((key) => !same(one[key], other[key]))
  const own = differing(before, after).filter(
    (key) => !['customFieldValues', 'metaData', 'updatedAt', 'updatedBy'].includes(key),
  )
  return [...own, ...differing(custom(before), custom(after)).map((key) => `.${key}`)]
}

// Each pass reads the record again, because it bears the changes of the passes before, and opens a
// fresh form, which keeps each delta to one change.
test.each(KINDS)('whatever field of a %s is changed, nothing else differs afterwards', async (kind) => {
  await openApp('home')
  const repository = repositoryOf(kind)
  const id = (await repository.search()).content[0]?.id ?? 0
  const fields = (await openForm(kind, id)).data?.sections.flatMap((section) => section.fields) ?? []
  const tried = new Set<string>()
  for (const { item, isEnabled } of fields) {
    const enter = ENTERED[item.type]
    if (!enter || !isEnabled) continue
    const before = await repository.getDetails(id)
    const form = await openForm(kind, id)
    const field = form.getField(item.internalName) as Field
    field.value = await enter(field, item)
    await repository.edit(id, form.entityDelta)
    const key = item.standard ? item.internalName : `.${item.internalName}`
    expect(differences(before, await repository.getDetails(id)), item.displayName).toEqual([key])
    tried.add(item.type)
  }
  // Guards against checking less without notice: a kind whose layout has no enabled field of some
  // type in ENTERED fails here.
  expect(tried).toEqual(new Set(Object.keys(ENTERED)))
})

test.each(KINDS)('saving a %s untouched changes nothing in it, retired options included', async (kind) => {
  await openApp('home')
  const repository = repositoryOf(kind)
  const { content } = await repository.search({ size: 100 })
  // With too few records the loop below would pass while checking little or nothing.
  expect(content.length).toBeGreaterThan(15)
  for (const { id } of content) {
    const before = await repository.getDetails(id)
    // The service takes no changes of such a lead.
    if (before.convertedAt) continue
    await repository.edit(id, (await openForm(kind, id)).entityDelta)
    expect(differences(before, await repository.getDetails(id)), String(id)).toEqual([])
  }
})

test('a new record is sent with what it started with and what was typed, and comes back so', async () => {
  const sent = await openApp('home')
  const form = new EntityFormBloc('lead', {
    // The owner comes as a bare id and its name only in idNameStore. The form joins them into {
    // id: 1, name: 'Asha Rao' }, and sends back just 1.
    getPreset: async () => ({
      ownerId: 1,
      customFieldValues: { cfDesks: 12 },
      metaData: { idNameStore: { ownerId: { 1: 'Asha Rao' } } },
    }),
  })
  await form.getForm()
  const shown = () => form.data?.sections.flatMap(({ fields }) => fields).length
  const important = shown()
  expect(form.getField('ownerId')?.value).toEqual({ id: 1, name: 'Asha Rao' })
  const lastName = form.getField('lastName') as Field
  lastName.value = 'Okafor'
  // Called after typing, to prove that the change of sections keeps 'Okafor'.
  form.showAllFields()
  expect(shown()).toBeGreaterThan(Number(important))
  expect(form.getField('lastName')?.value).toBe('Okafor')
  const parking = form.getField('cfParkingNote') as Field
  parking.value = 'In the yard'
  await repositoryOf('lead').save(form.entityDelta)
  const saved = sent.find(({ request }) => request === 'POST leads/')
  const customFieldValues = { cfDesks: 12, cfParkingNote: 'In the yard' }
  // cfDesks is sent though nobody touched it, because a new record has to carry its preset;
  // metaData stays out.
  expect(saved?.body).toEqual({ ownerId: 1, lastName: 'Okafor', customFieldValues })
  expect((await repositoryOf('lead').search()).content[0]).toMatchObject({ lastName: 'Okafor', ownerId: 1 })
})

/** The form of a record that a lead becomes. */
async function openConversion(kind: 'deal' | 'contact' | 'company', preset: Entity) {
  // The preset stands for what the lead has filled. The layout comes from the leads repository, so
  // the fields and the pick list options are those of a conversion.
  const form = new EntityFormBloc(kind, {
    getPreset: async () => preset,
    conversion: { getLayout: () => new LeadsRepository().getConversionLayout(kind, 'new'), products: [] },
  })
  await form.getForm()
  return form
}

const shownIn = (form: EntityFormBloc) =>
  form.data?.sections.flatMap(({ fields }) => fields.map(({ item }) => item.internalName))

test('a conversion shows what it needs, and sends all that the lead has filled', async () => {
  await openApp('home')
  const metaData = { idNameStore: { ownerId: { 2: 'Ravi Menon' } } }
  const preset = { lastName: 'Ng', city: 'Leeds', dnd: false, ownerId: 2, metaData }
  const form = await openConversion('contact', preset)
  expect(shownIn(form)).toEqual(['lastName'])
  form.showAllFields()
  expect(shownIn(form)).toContain('city')
  const city = form.getField('city') as Field
  city.value = 'York'
  // Hiding city again must not drop its new value: the delta below has 'York', and also the false
  // of dnd, which counts as filled.
  form.showImportantRequiredFields()
  expect(shownIn(form)).toEqual(['lastName'])
  expect(form.entityDelta).toEqual({ lastName: 'Ng', city: 'York', dnd: false, ownerId: 2 })
})

test('each kind gets the options of its pick lists as a conversion takes them', async () => {
  await openApp('home')
  const optionOf = async (kind: 'deal' | 'contact' | 'company', name: string) => {
    const form = await openConversion(kind, {})
    return form.getField(name)?.item.pickLists[1] as PickListValue
  }
  const source = await optionOf('deal', 'source')
  const delivery = await optionOf('deal', 'cfDelivery')
  const industry = await optionOf('company', 'industry')
  const timezone = await optionOf('contact', 'timezone')
  const custom = { customFieldValues: { cfDelivery: delivery } }
  const deal = await openConversion('deal', {
    source: { id: source.id, name: source.displayName },
    ...custom,
  })
  const company = await openConversion('company', { industry: { id: industry.id, name: 'As it came' } })
  const contact = await openConversion('contact', { timezone: timezone.id })
  // One sort of field takes four shapes: a deal's source keeps id and name, cfDelivery the whole
  // option, a company's industry the id in an object, and a contact's timezone the bare id.
  expect(deal.entityDelta).toEqual({ source: { id: source.id, name: source.displayName }, ...custom })
  expect(company.entityDelta).toEqual({ industry: { id: industry.id } })
  expect(contact.entityDelta).toEqual({ timezone: timezone.id })
})

test.each([
  ['company', 'website', 'silvermango.example', true],
  ['company', 'website', 'https://silvermango.example', false],
  ['contact', 'emails', [{ type: 'OFFICE', value: 'asha@', primary: true }], true],
  ['contact', 'phoneNumbers', [{ type: 'WORK', value: 'ext. 12', primary: true }], true],
  // As it was saved before numbers had a country.
  ['contact', 'phoneNumbers', [{ type: 'WORK', value: '30 901820', primary: true }], false],
  ['contact', 'lastName', 'Ng', false],
  ['deal', 'name', 'AC', false],
  ['deal', 'name', 'A'.repeat(256), true],
] as const)('of a %s made from a lead, %s is checked: %j', async (kind, name, value, isWrong) => {
  await openApp('home')
  // The computed key comes last and so replaces a default: the row with 'Ng' overrides 'Rossi',
  // while a website row keeps both names and adds the website.
  const form = await openConversion(kind, { name: 'Mango', lastName: 'Rossi', [name]: value })
  const wrong = form.progress.state.wrong.map(({ item }) => item.internalName)
  expect(wrong.includes(name)).toBe(isWrong)
})

test.each([
  ['Li', true],
  ['Lim', false],
  // The lead's own.
  ['Ng', false],
])('a required text of a conversion is typed: %s', async (typed, isWrong) => {
  await openApp('home')
  const form = await openConversion('contact', { lastName: 'Ng' })
  const lastName = form.getField('lastName') as Field
  // Makes the row with 'Ng' a real change back to the lead's own value. Two letters pass there
  // because they were given, while a typed 'Li' needs a third.
  lastName.value = 'N'
  lastName.value = typed
  expect(form.progress.state.wrong.includes(lastName)).toBe(isWrong)
})

/**
 * Each call makes a new bloc, so no state passes from one test to the next. It gets a save
 * function but no recovery.
 */
const newLead = () =>
  new SaveEntityBloc(
    { save: (lead) => repositoryOf('lead').save(lead) },
    { kind: 'lead' },
    new RecordChangesBloc(),
  )

test('a second press while a record is being saved makes no second record', async () => {
  const sent = await openApp('home')
  const save = newLead()
  // Both calls start in the same turn, so the second comes while the first is waiting. It has to
  // settle without a request of its own, or Promise.all would never end.
  await Promise.all([
    save.saveForm(async () => ({ lastName: 'Okafor' })),
    save.saveForm(async () => ({ lastName: 'Okafor' })),
  ])
  expect(save.state.kind).toBe('Success')
  expect(sent.filter(({ request }) => request === 'POST leads/')).toHaveLength(1)
})

test('a refusal says why, and a reply of the wrong shape fails its request alone', async () => {
  const replies = { 'GET entities/label': () => Response.json('Leads') }
  await openApp('home', { replies })
  const save = newLead()
  await save.saveForm(async () => ({ firstName: 'Ngozi' }))
  // saveForm does not reject when the service refuses; the exception is kept in the state and read
  // from there.
  const { error } = save.state as { error: BadRequestException }
  expect(error).toBeInstanceOf(BadRequestException)
  expect(error.error.message).toMatch(/last name/i)
  await expect(new EntityRepository().getEntityLabels()).rejects.toThrow()
  await expect(repositoryOf('lead').search()).resolves.toBeDefined()
})

test('a contact that came without a name goes back without one when another is added', () => {
  const item = { type: 'LOOK_UP', internalName: 'associatedContacts', standard: true, multiValue: true }
  // Only the id is stored. The field makes up '#10076' as a name to show, and getEntityValue has
  // to leave it out again, giving { id: 10076 } as it came.
  const stored = { id: 10076 }
  const field = new Field<unknown[]>(item as InfoItemResponse, 'deal', { associatedContacts: [stored] })
  expect(field.value).toEqual([{ id: 10076, name: '#10076' }])
  const added = { id: 5, name: 'Ada Okafor' }
  field.value = [...(field.value ?? []), added]
  expect(field.getEntityValue()).toEqual([stored, added])
})
