import { expect, test } from 'vitest'
import { RecordChangesBloc } from '../src/common/blocs/record_changes_bloc'
import { EntityFormBloc } from '../src/common/form/entity_form_bloc'
import type { Field } from '../src/common/form/field'
import { SaveEntityBloc } from '../src/common/form/save_entity_bloc'
import { same } from '../src/core/utils/same'
import { BadRequestException } from '../src/data/network/exceptions'
import { EntityRepository } from '../src/data/records/entity_repository'
import type { FieldType, InfoItemResponse } from '../src/data/records/layout'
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
  PICK_LIST: ({ value }, { pickLists }) => pickLists.find((option) => !same(option, value)),
  PHONE: () => [{ type: 'WORK', value: '2079460999', primary: true, code: 'GB', dialCode: '+44' }],
  EMAIL: () => [{ type: 'OFFICE', value: 'changed@example.com', primary: true }],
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
  const custom = (record: Entity) => (record.customFieldValues ?? {}) as Entity
  const differing = (one: Entity, other: Entity) =>
    [...new Set([...Object.keys(one), ...Object.keys(other)])].filter((key) => !same(one[key], other[key]))
  const own = differing(before, after).filter(
    (key) => !['customFieldValues', 'metaData', 'updatedAt', 'updatedBy'].includes(key),
  )
  return [...own, ...differing(custom(before), custom(after)).map((key) => `.${key}`)]
}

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
  expect(tried).toEqual(new Set(Object.keys(ENTERED)))
})

test.each(KINDS)('saving a %s untouched changes nothing in it, retired options included', async (kind) => {
  await openApp('home')
  const repository = repositoryOf(kind)
  const { content } = await repository.search({ size: 100 })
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
  form.showAllFields()
  expect(shown()).toBeGreaterThan(Number(important))
  expect(form.getField('lastName')?.value).toBe('Okafor')
  const parking = form.getField('cfParkingNote') as Field
  parking.value = 'In the yard'
  await repositoryOf('lead').save(form.entityDelta)
  const saved = sent.find(({ request }) => request === 'POST leads/')
  const customFieldValues = { cfDesks: 12, cfParkingNote: 'In the yard' }
  expect(saved?.body).toEqual({ ownerId: 1, lastName: 'Okafor', customFieldValues })
  expect((await repositoryOf('lead').search()).content[0]).toMatchObject({ lastName: 'Okafor', ownerId: 1 })
})

const newLead = () =>
  new SaveEntityBloc(
    { save: (lead) => repositoryOf('lead').save(lead) },
    { kind: 'lead' },
    new RecordChangesBloc(),
  )

test('a second press while a record is being saved makes no second record', async () => {
  const sent = await openApp('home')
  const save = newLead()
  await Promise.all([
    save.saveForm(async () => ({ lastName: 'Okafor' })),
    save.saveForm(async () => ({ lastName: 'Okafor' })),
  ])
  expect(save.state.kind).toBe('Success')
  expect(sent.filter(({ request }) => request === 'POST leads/')).toHaveLength(1)
})

test('a refusal says why, and a reply of the wrong shape fails its request alone', async () => {
  const replies = { 'GET entities/label': () => Response.json({ LEAD: { displayName: 7 } }) }
  await openApp('home', { replies })
  const save = newLead()
  await save.saveForm(async () => ({ firstName: 'Ngozi' }))
  const { error } = save.state as { error: BadRequestException }
  expect(error).toBeInstanceOf(BadRequestException)
  expect(error.error.message).toMatch(/last name/i)
  await expect(new EntityRepository().getEntityLabels()).rejects.toThrow()
  await expect(repositoryOf('lead').search()).resolves.toBeDefined()
})
