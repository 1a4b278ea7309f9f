import * as v from 'valibot'
import { expect, test } from 'vitest'
import type { Option } from '../service/records/fields'
import { BUSINESS_TYPES, SOURCES } from '../service/records/pick_lists'
import { CompanyDetailsResponse } from '../src/data/records/companies_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { openApp } from './open_app'
import { getRecords, startService } from './start_service'

type Json = Record<string, unknown>

/** Asks as one of the account's users. */
async function signIn(name = 'asha', service = startService()) {
  const { accessToken: token } = await service.signIn(`${name}@example.com`)
  const ask = (request: string, body?: object) => service.ask(request, { token, body })

  /** All records that the user may see and the rule selects. */
  async function search(kind: string, jsonRule?: Json, query = '') {
    return (await ask(`POST search/${kind}?size=1000${query}`, { fields: [], jsonRule })).reply
  }
  const getAll = (kind: string) => getRecords(ask, kind)
  return { ask, search, getAll, service }
}

const KINDS = [
  ['lead', 'leads', 'ui/layouts/EDIT/LEAD'],
  ['contact', 'contacts', 'ui/layouts/EDIT/CONTACT'],
  ['deal', 'deals', 'deals/layout?view=edit'],
  ['company', 'companies', 'companies/layout?view=edit'],
] as const

test.each(KINDS)('every %s comes back as it was sent, whole and in parts', async (kind, plural) => {
  const { ask, getAll } = await signIn()
  for (const { id, convertedAt } of await getAll(kind)) {
    if (convertedAt) continue
    const { updatedAt, updatedBy, metaData, ...record } = (await ask(`GET ${plural}/${id}`)).reply
    for (const body of [record, { dnd: record.dnd, customFieldValues: {} }, {}]) {
      expect((await ask(`PUT ${plural}/${id}`, body)).status).toBe(204)
      expect((await ask(`GET ${plural}/${id}`)).reply).toMatchObject(record)
    }
  }
})

test.each(KINDS)('a new %s can be made like any other, but for what is outdated', async (kind, plural) => {
  const { ask, search } = await signIn()
  const refusals: string[] = []
  for (const { id } of (await search(kind)).content) {
    const { reply: record } = await ask(`GET ${plural}/${id}`)
    const { status, reply } = await ask(`POST ${plural}/`, record)
    if (status === 400) refusals.push(reply.message)
    else {
      const made = (await ask(`GET ${plural}/${reply.id}`)).reply
      expect(made.customFieldValues).toEqual(record.customFieldValues)
    }
  }
  const outdated = [
    'one of the options on offer',
    ...(kind === 'lead' ? ['a web address with https://'] : []),
  ]
  expect(new Set(refusals.map((message) => message.split(' must be ')[1]))).toEqual(new Set(outdated))
})

test.each(KINDS)('every field of a %s is in use', async (kind, _, layout) => {
  const { ask, getAll } = await signIn()
  const records = await getAll(kind)
  for (const { layoutItems } of (await ask(`GET ${layout}`)).reply.layoutItems)
    for (const { item } of layoutItems) {
      const valuesOf = (record: Json) => (item.standard ? record : (record.customFieldValues as Json))
      expect
        .soft(
          records.some((record) => item.internalName in valuesOf(record)),
          item.displayName,
        )
        .toBe(true)
    }
})

test.each(KINDS)('the app can read all that it asks about a %s', async (kind) => {
  await openApp('home')
  const repository = repositoryOf(kind)
  await Promise.all([repository.getColumnsLayout(), repository.getCreateLayout(), repository.getEditLayout()])
  const { content } = await repository.search({ size: 100 })
  const records = await Promise.all(content.map(({ id }) => repository.getDetails(id)))
  if (kind === 'company') v.parse(v.array(CompanyDetailsResponse), records)
})

test.each([
  ['leads', {}, 'Last Name is required'],
  ['deals', { name: '' }, 'Deal Name is required'],
  ['leads', { lastName: 7 }, 'Last Name must be a text of no more than 255 characters'],
  ['leads', { requirementBudget: '12' }, 'Budget must be a number'],
  ['leads', { companyWebsite: 'javascript:alert(1)' }, 'Company Website must be a web address with https://'],
  ['leads', { emails: [{ value: 'ann' }] }, 'Emails must be a list of e-mail addresses'],
  ['leads', { phoneNumbers: [{ value: '' }] }, 'Phone Numbers must be a list of phone numbers'],
  ['leads', { customFieldValues: { cfMoveInDate: 'soon' } }, 'Move-in Date must be a date'],
  ['contacts', { company: 1 }, 'Company must be something that exists'],
  ['deals', { estimatedValue: { value: 5 } }, 'Estimated Value must be an amount with its currency'],
  ['deals', { pipeline: { id: 1 } }, 'Pipeline must be a pipeline with one of its stages'],
])('a new record in %s with %j is refused: %s', async (plural, values, message) => {
  const { ask } = await signIn()
  const names = message.includes('required') ? {} : { lastName: 'Lee', name: 'Ten desks' }
  expect(await ask(`POST ${plural}/`, { ...names, ...values })).toMatchObject({
    status: 400,
    reply: { message },
  })
})

const [website, fair] = SOURCES as [Option, Option]

/** Ann, Bea and Cleo, who has nothing but her name. */
const PEOPLE: Json[] = [
  {
    ...{ lastName: 'Ann', designation: 'Head of Sales', dnd: true, ownerId: 1, source: website.id },
    ...{ requirementBudget: 5, requirementCurrency: 'INR', companyName: 'Blue Harbour' },
    phoneNumbers: [{ value: '2079 460 123', dialCode: '+44' }],
    customFieldValues: {
      cfMoveInDate: '2030-06-01T18:30:00.000Z',
      cfYearlyBudget: { currencyId: 2, value: 1200.5 },
    },
  },
  {
    ...{ lastName: 'Bea', designation: 'Salesperson', ownerId: 2, source: fair.id },
    ...{ requirementBudget: 12.5, requirementCurrency: 'EUR', emails: [{ value: 'bea@blue.example' }] },
    customFieldValues: {
      cfMoveInDate: '2030-07-01T18:30:00.000Z',
      cfYearlyBudget: { currencyId: 1, value: 90_000 },
    },
  },
  { lastName: 'Cleo' },
]

test.each<[field: string, operator: string, value: unknown, found: string]>([
  ['designation', 'equal', 'head of sales', 'Ann'],
  ['designation', 'not_equal', 'Salesperson', 'Ann Cleo'],
  ['designation', 'contains', 'SALES', 'Ann Bea'],
  ['designation', 'not_contains', 'head', 'Bea Cleo'],
  ['designation', 'begins_with', 'sales', 'Bea'],
  ['designation', 'in', 'Salesperson,Director', 'Bea'],
  ['designation', 'not_in', 'Salesperson, Director', 'Ann Cleo'],
  ['designation', 'is_empty', '', 'Cleo'],
  ['designation', 'is_not_empty', null, 'Ann Bea'],
  ['requirementBudget', 'equal', '12.50', 'Bea'],
  ['requirementBudget', 'greater', '5', 'Bea'],
  ['requirementBudget', 'greater_or_equal', 5, 'Ann Bea'],
  ['requirementBudget', 'less', '12.5', 'Ann'],
  ['requirementBudget', 'less_or_equal', '12.5', 'Ann Bea'],
  ['requirementBudget', 'between', ['6', '20'], 'Bea'],
  ['requirementBudget', 'not_between', ['6', '20'], 'Ann Cleo'],
  ['requirementBudget', 'in', '1,5.0', 'Ann'],
  ['customFieldValues.cfYearlyBudget', 'less', '1200.51', 'Ann'],
  ['customFieldValues.cfMoveInDate', 'less', '2030-06-02T00:00:00.000Z', 'Ann'],
  ['customFieldValues.cfMoveInDate', 'greater', Date.UTC(2030, 5, 2), 'Bea'],
  ['customFieldValues.cfMoveInDate', 'is_null', null, 'Cleo'],
  ['dnd', 'equal', true, 'Ann'],
  ['dnd', 'equal', false, 'Bea Cleo'],
  ['ownerId', 'equal', 2, 'Bea'],
  ['source', 'equal', website.id, 'Ann'],
  ['source', 'is_not_null', null, 'Ann Bea'],
  ['requirementCurrency', 'not_equal', 'EUR', 'Ann Cleo'],
  ['pipeline', 'is_null', null, 'Ann Bea Cleo'],
  ['forecastingType', 'not_in', ['CLOSED_WON'], 'Ann Bea Cleo'],
  ['multi_field', 'multi_field', ' blue ', 'Ann Bea'],
  ['multi_field', 'multi_field', 'harbour ann', 'Ann'],
  ['multi_field', 'multi_field', '+44 2079 460', 'Ann'],
  ['multi_field', 'multi_field', 'salesperson', ''],
  ['multi_field', 'multi_field', '   ', 'Ann Bea Cleo'],
])('leads whose %s is %s %j: %s', async (field, operator, value, found) => {
  const { ask, search } = await signIn('asha', startService({ leads: 0 }))
  for (const person of PEOPLE) await ask('POST leads/', person)
  const rules = [{ id: field, field, operator, value }]
  const { content } = await search('lead', { condition: 'AND', valid: true, rules }, '&sort=lastName,asc')
  expect(content.map(({ lastName }: Json) => lastName).join(' ')).toBe(found)
})

test('the free search finds a company, its contact and their deal by all that people know them by', async () => {
  const { ask, search } = await signIn()
  const [pipeline] = (await ask('GET search/pipeline/lookup?entityType=DEAL&q=name:Repeat')).reply.content
  const reached = {
    phoneNumbers: [{ value: '2079 460 123', dialCode: '+44' }],
    emails: [{ value: 'perch@falcon.example' }],
  }
  const businessType = BUSINESS_TYPES.find(({ name }) => name === 'SUPPLIER')?.id
  const company = (await ask('POST companies/', { name: 'Blue Harbour', businessType, ...reached })).reply
  const work = { designation: 'Falconer', department: 'Mews', company }
  const contact = (await ask('POST contacts/', { lastName: 'Lee-Quist', ...work, ...reached })).reply
  const associatedContacts = [contact]
  const deal = (await ask('POST deals/', { name: 'Perches', company, associatedContacts, pipeline })).reply
  for (const [kind, { id }, ...texts] of [
    ['company', company, 'blue harbour', 'supplier', '460123', 'falcon.example'],
    ['contact', contact, 'quist', '460123', 'falcon.example', 'harbour', 'mews', 'falconer'],
    ['deal', deal, 'perches', 'blue harbour', 'lee-quist', 'perches order received'],
  ])
    for (const value of texts) {
      const { content } = await search(kind, { field: 'multi_field', operator: 'multi_field', value })
      expect
        .soft(
          content.map((found: Json) => found.id),
          `${kind}: ${value}`,
        )
        .toEqual([id])
    }
})

test("a filter that can't be is refused", async () => {
  const { ask } = await signIn()
  for (const rule of [
    { field: 'colour', operator: 'equal', value: 'red' },
    { field: 'lastName', operator: 'sounds_like', value: 'Lee' },
    { field: 'requirementBudget', operator: 'less', value: 'much' },
  ])
    expect((await ask('POST search/lead', { jsonRule: rule })).status).toBe(400)
})

test.each([
  ['lead', 'lastName', 'lastName'],
  ['lead', 'companyName', 'companyName'],
  ['deal', 'estimatedValue', 'estimatedValue.value'],
  ['deal', 'company', 'company.name'],
  ['company', 'industry', 'industry.name'],
])('every %s is on one page of those sorted by %s, the blank ones on the last', async (kind, by, path) => {
  const { ask, search } = await signIn()
  for (const order of ['asc', 'desc']) {
    const shown: Json[] = []
    for (let page = 0, isLast = false; !isLast; page++) {
      const { reply } = await ask(`POST search/${kind}?sort=${by},${order}&page=${page}&size=7`, {
        fields: [by],
      })
      shown.push(...reply.content)
      isLast = reply.last
    }
    expect(new Set(shown.map(({ id }) => id)).size).toBe((await search(kind)).totalElements)
    const values = shown.map((record) =>
      path.split('.').reduce<unknown>((part, key) => (part as Json)?.[key], record),
    )
    const known = values.filter((value) => value !== undefined)
    expect(values.slice(0, known.length)).toEqual(known)
    const { compare } = new Intl.Collator('en', { numeric: true })
    const sorted = known.toSorted((one, other) => compare(String(one), String(other)))
    expect(known).toEqual(order === 'asc' ? sorted : sorted.reverse())
  }
})

test.each(KINDS)(
  'whatever a %s can refer to is found by name, and named by its id',
  async (_kind, plural, layout) => {
    const { ask } = await signIn()
    const { columns } = (await ask(`GET ${plural}/layout/list`)).reply.pageConfig.tableConfig
    const { layoutItems } = (await ask(`GET ${layout}`)).reply
    const items = layoutItems.flatMap((section: Json) => section.layoutItems)
    for (const { lookup, id } of columns) {
      if (!lookup) continue
      const item = items.find(({ item }: { item: Json }) => item.internalName === id)?.item
      expect([lookup.lookupUrl, undefined]).toContain(item?.lookupUrl)
      const [first] = (await ask(`GET ${lookup.lookupUrl}`)).reply.content
      const typed = encodeURIComponent(first.name.split(' ')[0])
      expect((await ask(`GET ${lookup.lookupUrl}${typed}`)).reply.content).toContainEqual(first)
      const many = lookup.entity === 'COMPANY' ? 'companies' : `${lookup.entity.toLowerCase()}s`
      const { name, firstName, lastName } = (await ask(`GET ${many}/${first.id}`)).reply
      expect(first.name).toBe(name ?? `${firstName} ${lastName}`)
    }
  },
)

test('each user sees, changes and adds what the rights allow', async () => {
  const { ask, search, getAll, service } = await signIn()
  const users = {
    asha: ask,
    ravi: (await signIn('ravi', service)).ask,
    lena: (await signIn('lena', service)).ask,
    mina: (await signIn('mina', service)).ask,
  }
  const ids: Json = { deal: (await search('deal')).content[0].id }
  for (const { id, ownedBy } of await getAll('company')) ids[`company${ownedBy.id}`] = id
  for (const { id, ownerId, convertedAt } of await getAll('lead'))
    if (!convertedAt) ids[`lead${ownerId}`] = id
  const body = { ownerId: 2 }
  for (const [user, request, status] of [
    ['ravi', `GET leads/${ids.lead1}`, 200],
    ['ravi', `PUT leads/${ids.lead1}`, 403],
    ['ravi', `PUT leads/${ids.lead1}/owner`, 403],
    ['ravi', `POST leads/${ids.lead1}/convert`, 403],
    ['ravi', `PUT leads/${ids.lead2}`, 204],
    ['lena', `GET leads/${ids.lead1}`, 404],
    ['lena', `PUT leads/${ids.lead1}`, 404],
    ['lena', `PUT leads/${ids.lead3}`, 204],
    ['lena', `GET companies/${ids.company1}`, 200],
    ['lena', `PUT companies/${ids.company1}`, 403],
    ['lena', 'POST companies', 403],
    ['lena', 'POST search/deal', 403],
    ['lena', `GET deals/estimated-value?companyId=${ids.company1}`, 403],
    ['mina', `GET deals/${ids.deal}`, 200],
    ['mina', `PUT deals/${ids.deal}`, 403],
    ['mina', `GET deals/estimated-value?companyId=${ids.company4}`, 200],
    ['mina', `GET companies/${ids.company4}`, 200],
    ['mina', `GET companies/${ids.company1}`, 404],
    ['mina', `GET contacts?companyId=${ids.company4}`, 403],
    ['mina', 'POST search/contact', 403],
    ['asha', 'GET leads/1', 404],
  ] as const) {
    const reply = await users[user](request, request.startsWith('GET') ? undefined : body)
    expect.soft(reply.status, `${user}: ${request}`).toBe(status)
  }
})

test('a record tells what its reader may do with it, and a search shows only what may be read', async () => {
  const { getAll } = await signIn('ravi')
  for (const { ownerId, recordActions } of await getAll('lead'))
    expect(recordActions).toMatchObject({ read: true, call: true, update: ownerId === 2 })
  const own = (await (await signIn('lena')).search('lead')).content
  expect(new Set(own.map(({ ownerId }: Json) => ownerId))).toEqual(new Set([3]))
})

test.each(KINDS)('a %s gets another owner, if that one may have it', async (kind, plural) => {
  const { ask, search, getAll } = await signIn()
  const [{ id }] = (await search(kind)).content
  const isLenas = kind === 'lead' || kind === 'contact'
  const { status, reply } = await ask(`PUT ${plural}/${id}/owner`, { ownerId: 3 })
  expect([status, reply?.code]).toEqual(isLenas ? [204, undefined] : [400, '000017'])
  await ask(`PUT ${plural}/${id}/owner`, { ownerId: 2 })
  const [first] = await getAll(kind)
  const {
    ownerId,
    metaData,
    ownedBy = { id: ownerId, name: metaData.idNameStore.ownerId?.[ownerId] },
  } = first
  expect([Number(first.id), ownedBy]).toEqual([id, { id: 2, name: 'Ravi Menon' }])
})

test('a lead becomes a new company, a new deal and a known contact, which belong together', async () => {
  const { ask, search } = await signIn()
  const [lead] = (await search('lead')).content
  const contact = (await search('contact')).content.find(({ company }: Json) => !company)
  const incomplete = {
    company: { mode: 'CREATE', details: { name: 'Blue Harbour' } },
    deal: { mode: 'CREATE' },
  }
  expect((await ask(`POST leads/${lead.id}/convert`, incomplete)).reply.message).toBe('Deal Name is required')
  const { reply } = await ask(`POST leads/${lead.id}/convert`, {
    deal: { mode: 'CREATE', details: { name: 'Ten desks' } },
    contact: { mode: 'EXISTING', details: { id: contact.id, name: contact.lastName } },
    company: { mode: 'CREATE', details: { name: 'Blue Harbour' } },
  })
  const [deal] = (await search('deal')).content
  const companies = (await search('company')).content
  expect(companies.filter(({ name }: Json) => name === 'Blue Harbour')).toHaveLength(1)
  expect(deal).toMatchObject({ name: 'Ten desks', company: { id: companies[0].id, name: 'Blue Harbour' } })
  expect((await ask(`GET contacts/${contact.id}`)).reply).toMatchObject({
    company: companies[0].id,
    associatedDeals: [deal.id],
  })
  expect(reply.conversionDetails).toEqual([
    { entityId: deal.id, entityType: 'DEAL' },
    { entityId: contact.id, entityType: 'CONTACT' },
    { entityId: companies[0].id, entityType: 'COMPANY' },
  ])
  expect((await ask(`GET leads/${lead.id}`)).reply).toMatchObject({ ...reply, forecastingType: 'CLOSED_WON' })
  const lookup = `GET search/lead/lookup/?view=meeting&converted=false&q=firstName:${lead.firstName}`
  expect((await ask(lookup)).reply.content).toEqual([])
  expect((await ask(`POST leads/${lead.id}/convert`, {})).status).toBe(400)
})

test.each([
  ['lena', { deal: 'EXISTING' }, 'You have no permission to update deals'],
  ['lena', { company: 'EXISTING' }, undefined],
  ['ravi', { deal: 'CREATE', company: 'CREATE' }, 'You have no permission to add companies'],
  ['ravi', { deal: 'EXISTING', contact: 'EXISTING', company: 'EXISTING' }, undefined],
])('%s converts a lead into %j as far as the rights go', async (name, modes, message) => {
  const { search, getAll, service } = await signIn()
  const { ask } = await signIn(name, service)
  const lead = (await ask('POST leads/', { lastName: 'Lee' })).reply
  const conversion: Record<string, { mode: string; details: Json }> = {}
  for (const [kind, mode] of Object.entries(modes)) {
    const { id } = (await search(kind)).content.at(-1)
    conversion[kind] = { mode, details: mode === 'EXISTING' ? { id } : { name: 'Blue Harbour' } }
  }
  const { reply } = await ask(`POST leads/${lead.id}/convert`, conversion)
  expect(reply.message).toBe(message)
  for (const kind of ['deal', 'contact'] as const) {
    const changed = (await getAll(kind)).filter(({ updatedAt }) => updatedAt === reply.convertedAt)
    const picked = !message && kind in modes ? [conversion[kind]?.details.id] : []
    expect(changed.map(({ id }) => id)).toEqual(picked)
  }
  expect((await ask(`GET leads/${lead.id}`)).reply.convertedAt).toBe(reply.convertedAt)
})

test('a converted lead stays as it is', async () => {
  const { ask } = await signIn()
  const path = `leads/${(await ask('POST leads/', { lastName: 'Lee' })).reply.id}`
  await ask(`POST ${path}/convert`, {})
  const { reply: converted } = await ask(`GET ${path}`)
  for (const [request, body] of [
    [`PUT ${path}`, { lastName: 'Leigh' }],
    [`PUT ${path}/owner`, { ownerId: 2 }],
  ] as const) {
    const { status, reply } = await ask(request, body)
    expect([status, reply.message]).toEqual([400, 'This lead is converted and stays as it is'])
  }
  expect((await ask(`GET ${path}`)).reply).toEqual(converted)
})

test('a converted lead names its records, also one that its owner may not see', async () => {
  const { getAll, ask } = await signIn('lena')
  const paths = { DEAL: 'deals', CONTACT: 'contacts', COMPANY: 'companies' }
  const replies: string[] = []
  for (const { conversionDetails = [] } of await getAll('lead'))
    for (const { entityType, entityId } of conversionDetails) {
      const { status } = await ask(`GET ${paths[entityType as 'DEAL']}/${entityId}`)
      replies.push(`${entityType} ${status}`)
    }
  expect(replies).toEqual(['CONTACT 200', 'CONTACT 404', 'COMPANY 200'])
})

test('the deals of a company are added up in one currency, by how they ended', async () => {
  const { ask } = await signIn()
  const company = (await ask('POST companies/', { name: 'Blue Harbour' })).reply
  const [fitOuts] = (await ask('GET search/pipeline/lookup?entityType=DEAL&q=name:')).reply.content
  for (const [value, currencyId, pipeline] of [
    [1000, 1, fitOuts],
    [10, 2, fitOuts],
    [500, 1, null],
  ])
    await ask('POST deals/', { name: 'Desks', company, pipeline, estimatedValue: { value, currencyId } })
  const totals = `GET deals/estimated-value?companyId=${company.id}&baseCurrencyId=1`
  const all = `${totals}&groupBy=forecastingType&includeDealsWithoutPipeline`
  const open = async (request: string) => (await ask(request)).reply[0]
  const inRupees = (value: number) => ({ groupId: 'OPEN', totalEstimatedValue: { currencyId: 1, value } })
  expect(await open(`${all}=false`)).toEqual({ numberOfDeals: 2, ...inRupees(1880) })
  expect(await open(`${all}=true`)).toEqual({ numberOfDeals: 3, ...inRupees(2380) })
  expect((await ask(`${totals}&forecastingType=OPEN`)).reply).toEqual([
    { numberOfDeals: 2, ...inRupees(1880) },
  ])

  const inCurrency = (query: string) => ask(`GET deals/estimated-value?companyId=${company.id}${query}`)
  expect((await inCurrency('')).reply[0]).toMatchObject(inRupees(1880))
  expect((await inCurrency('&baseCurrencyId=2')).reply[0].totalEstimatedValue.value).toBe(21.36)
  expect((await inCurrency('&baseCurrencyId=999')).status).toBe(400)
})

test('a deal without a pipeline is neither open nor closed', async () => {
  const { ask, search } = await signIn()
  const company = (await ask('POST companies/', { name: 'Blue Harbour' })).reply
  const [pipeline] = (await ask('GET search/pipeline/lookup?entityType=DEAL&q=name:')).reply.content
  for (const deal of [{ name: 'Desks', pipeline }, { name: 'Chairs' }])
    await ask('POST deals/', { ...deal, company })
  const found = async (operator: string, value: string[]) => {
    const rules = [
      { field: 'company', operator: 'equal', value: company.id },
      { field: 'forecastingType', operator, value },
    ]
    const { content } = await search('deal', { condition: 'AND', rules }, '&sort=name,asc')
    return content.map(({ name }: Json) => name)
  }
  expect(await found('in', ['OPEN'])).toEqual(['Desks'])
  expect(await found('not_in', ['CLOSED_WON', 'CLOSED_LOST', 'CLOSED_UNQUALIFIED'])).toEqual([
    'Chairs',
    'Desks',
  ])
  expect(await found('not_in', [])).toEqual(['Chairs', 'Desks'])
})

test('leads with the same phone number or e-mail address are duplicates', async () => {
  const { ask } = await signIn()
  const emails = [{ value: 'ann@blue.example' }]
  const phoneNumbers = [{ value: '2079 460 123', dialCode: '+44' }]
  const leads: Json[] = []
  for (const lead of [{ emails, phoneNumbers }, { emails }, { phoneNumbers }, {}])
    leads.push((await ask('POST leads/', { lastName: 'Lee', ...lead })).reply)
  const [lead, ...others] = leads.map(({ id }) => id)
  const { records, metaData } = (await ask(`GET leads/${lead}/duplicates`)).reply
  expect(records.map(({ id }: Json) => id)).toEqual(others.slice(0, 2))
  expect(metaData.idNameStore.ownerId).toEqual({ 1: 'Asha Rao' })
})

test('the example has a lead with two duplicates', async () => {
  const { ask, search } = await signIn()
  const { content } = await search('lead')
  const { id } = content.find(({ lastName }: Json) => lastName === 'Hohenstätter')
  expect((await ask(`GET leads/${id}/duplicates`)).reply.records).toHaveLength(2)
})

test('saved lists of every kind can be searched, whatever they ask for', async () => {
  const { ask, search } = await signIn()
  for (const kind of ['lead', 'deal', 'contact', 'company'])
    for (const { name, searchRequest } of (await ask(`GET search-lists/${kind}?sort=createdAt,desc`)).reply
      .content)
      expect.soft((await search(kind, searchRequest.jsonRule)).totalElements, name).toBeGreaterThan(0)
  expect((await ask('GET search-lists/preferred?entityType=DEAL')).reply.name).toBe('Open Deals')
  expect((await ask('GET search-lists/preferred?entityType=CONTACT')).status).toBe(404)
})

test('a company with a website has a logo', async () => {
  const { ask, getAll } = await signIn()
  for (const { id, website } of await getAll('company')) {
    const { status, reply } = await ask(`GET companies/${id}/logo`)
    expect([status, String(reply).startsWith('<svg')]).toEqual(website ? [200, true] : [404, false])
  }
})

test('searches can miss a change for a while, and a record read by its id never does', async () => {
  const options = { searchDelay: 0 }
  const { ask, search } = await signIn('asha', startService(options))
  const names = async () => {
    const reply = await search('lead', { field: 'companyName', operator: 'contains', value: 'Lagoon' })
    return reply.content.map(({ companyName }: Json) => companyName)
  }
  const { id } = (await ask('POST leads/', { lastName: 'Lee', companyName: 'Lagoon' })).reply
  expect(await names()).toEqual(['Lagoon'])

  options.searchDelay = 1000
  await ask(`PUT leads/${id}`, { companyName: 'Lagoon Bar' })
  await ask('POST leads/', { lastName: 'Ray', companyName: 'Blue Lagoon' })
  expect(await names()).toEqual(['Lagoon'])
  expect((await ask(`GET leads/${id}`)).reply.companyName).toBe('Lagoon Bar')
  await expect.poll(names).toEqual(['Blue Lagoon', 'Lagoon Bar'])
})

test('products are asked for by ids with plain commas between them', async () => {
  const { ask } = await signIn()
  const { content } = (await ask('GET search/product/lookup?q=name:')).reply
  const ids = content.slice(0, 2).map(({ id }: Json) => id)
  const found = async (separator: string) =>
    (await ask(`GET products/?id=${ids.join(separator)}`)).reply.map(({ id }: Json) => id)
  expect([await found(','), await found('%2C')]).toEqual([ids, []])
})
