import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { ProductsRepository } from '../src/data/records/products_repository'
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

test('an option that can not be read leaves the others', async () => {
  const price = { value: '12.5', currency: { code: 'INR' } }
  const products = [{ name: 'Without an id' }, { id: '4', name: 'Lamp', price }]
  const sent = await openApp('home', { replies: { 'GET products/': () => Response.json(products) } })
  expect(await new ProductsRepository().getProductDetails([4, 5])).toEqual([
    { id: 4, name: 'Lamp', description: '', price: { value: 12.5, currency: { code: 'INR' } } },
  ])
  expect(sent.map(({ url }) => new URL(url).search)).toContain('?id=4,5')
})
