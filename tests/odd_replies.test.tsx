import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { EntityFormBloc } from '../src/common/form/entity_form_bloc'
import { navigator } from '../src/core/navigation/navigator'
import { readJson } from '../src/core/utils/json'
import { pluralOf } from '../src/data/records/entity_type'
import type { PickListValue } from '../src/data/records/layout'
import { ProductsRepository } from '../src/data/records/products_repository'
import type { Entity } from '../src/data/records/records_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { openApp, type Replies } from './open_app'

/** Values of other kinds, in keys that a record's page can do without. */
const ODD = {
  dnd: 'no',
  companyName: 5,
  website: ['https://a.test'],
  forecastingType: {},
  phoneNumbers: [null, 'none', { value: '2025550101', code: 'US', dialCode: '+1', primary: 'yes' }],
  emails: {},
  estimatedValue: { value: 'much', currencyId: '1' },
  annualRevenue: 10,
  associatedContacts: [{ id: {} }, 3],
  conversionDetails: [{ entityId: 3 }],
  metaData: { idNameStore: [] },
  recordActions: 'all',
  updatedAt: 0,
}

test.each(['lead', 'contact', 'deal', 'company'] as const)(
  'the page of a %s opens, whatever stands in a key that it can do without',
  async (kind) => {
    const replies: Replies = {}
    await openApp('home', { replies })
    const [record] = await repositoryOf(kind).getNewest()
    const id = record?.id as number
    replies[`GET ${kind === 'company' ? 'companies' : `${kind}s`}/${id}`] = () =>
      Response.json({ id: String(id), name: 'Ada Okafor', ...ODD })
    navigator.open(`home/${kind}_details`, { id })
    await expect.element(page.getByRole('heading', { name: 'Ada Okafor', level: 1 })).toBeVisible()
    await expect.element(page.getByRole('button', { name: 'Back' })).toBeVisible()
  },
)

test.each([
  ['lead', { lastName: 7, emails: {}, phoneNumbers: [{ value: 5, type: 3 }, 'none'] }],
  ['task', { name: 7, relation: [{ targetEntityId: '3', targetEntityType: 5, targetEntityName: 4 }, 2] }],
] as const)('a %s with odd values can be edited', async (kind, odd) => {
  const replies: Replies = {}
  await openApp('home', { replies })
  const [record] = await repositoryOf(kind).getNewest()
  const id = record?.id as number
  const details = await repositoryOf(kind).getDetails(id)
  replies[`GET ${kind}s/${id}`] = () => Response.json({ ...details, ...odd })
  navigator.open('home/entity_form', { kind, id })
  await expect.element(page.getByRole('textbox', { name: /Name\*$/ }).last()).toHaveValue('7')
  await expect.element(page.getByText('Something went wrong!')).not.toBeInTheDocument()
})

test('an option that can not be read leaves the others', async () => {
  const price = { value: '12.5', currency: { code: 'INR' } }
  const products = [{ name: 'Without an id' }, { id: '4', name: 'Lamp', price }]
  const sent = await openApp('home', { replies: { 'GET products/': () => Response.json(products) } })
  expect(await new ProductsRepository().getProductDetails([4, 5])).toEqual([
    { id: 4, name: 'Lamp', description: '', price: { value: 12.5, currency: { code: 'INR' } } },
  ])
  expect(sent.map(({ url }) => new URL(url).search)).toContain('?id=4,5')
})

/** Holds the ids alone of all that the record refers to, and their names apart. */
function withIdsAlone(record: Entity, writeId: (id: unknown) => unknown): Entity {
  const idNameStore: Record<string, Entity> = {}
  const values = Object.entries(record).map(([key, value]) => {
    const { id, name } = Object(value)
    if (id === undefined || key === 'pipeline') return [key, value]
    idNameStore[key] = { [id]: name }
    return [key, writeId(id)]
  })
  return { ...Object.fromEntries(values), metaData: { idNameStore } }
}

const DEAL_FIELDS = ['ownedBy', 'company', 'product', 'source', 'campaign']
const COMPANY_FIELDS = ['industry', 'businessType', 'numberOfEmployees', 'timezone', 'country']

test.each([
  ['deal', 'numbers', Number, DEAL_FIELDS],
  ['deal', 'texts', String, DEAL_FIELDS],
  ['company', 'numbers', Number, COMPANY_FIELDS],
  ['company', 'texts', String, COMPANY_FIELDS],
] as const)(
  'a %s that refers by ids alone, as %s, is read and edited as any other',
  async (kind, _, writeId, fields) => {
    const replies: Replies = {}
    await openApp('home', { replies })
    const repository = repositoryOf(kind)
    const { content } = await repository.search({ size: 100 })
    const records = await Promise.all(content.map(({ id }) => repository.getDetails(id)))
    const record = records.find((one) => fields.every((field) => one[field])) as Entity & { id: number }
    const { id } = record
    const openForm = async () => {
      const form = new EntityFormBloc(kind, { id })
      await form.getForm()
      const named = fields.map((field) => form.getField(field)?.value as PickListValue)
      return { delta: form.entityDelta, names: named.map(({ name, displayName }) => displayName ?? name) }
    }
    const { names } = await openForm()
    const bare = withIdsAlone(record, writeId)
    replies[`GET ${pluralOf(kind)}/${id}`] = () => Response.json(bare)

    const form = await openForm()
    expect(form.names).toEqual(names)
    expect(bare).toMatchObject(Object.fromEntries(fields.map((field) => [field, form.delta[field]])))

    navigator.open(`home/${kind}_details`, { id })
    await page.getByRole('button', { name: /^(Deal Info|View more details)/ }).click()
    const info = page.getByRole('region', { name: /^(Deal|Company) Info/ })
    for (const field of fields)
      await expect.element(info).toHaveTextContent((record[field] as { name: string }).name)
  },
)

test('what holds nothing but nulls is not there', () => {
  const reply = '{"company":{"id":null,"name":null},"deals":[null,{"id":null}],"metaData":{},"name":null}'
  expect(readJson(reply)).toEqual({ deals: [], metaData: {} })
  expect(readJson('{"name":null}')).toEqual({})
})
