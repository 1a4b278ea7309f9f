import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { PermissionsBloc } from '../src/common/blocs/permissions_bloc'
import { RecordChangesBloc } from '../src/common/blocs/record_changes_bloc'
import { UserBloc } from '../src/common/blocs/user_bloc'
import { InfoPane } from '../src/common/info/info_pane'
import { InfoSections } from '../src/common/info/info_sections'
import type { InfoField } from '../src/common/info/record_info'
import { RecordDetailsBloc } from '../src/common/record/record_details_bloc'
import { Provide, useBloc } from '../src/core/bloc/provide'
import { navigator, useRoute } from '../src/core/navigation/navigator'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { type LookupContent, LookupRepository } from '../src/data/records/lookup_repository'
import type { Entity } from '../src/data/records/records_repository'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'
import { travelTo } from './travel_to'

afterEach(() => travelTo())

const LAYOUT = 'GET ui/layouts/EDIT/LEAD'
const PRODUCTS = 'GET products/'
const pane = page.getByRole('region', { name: 'Lead Info' })
const button = (name: string) => page.getByRole('button', { name })
const retry = button('Try again')

/** The value below a label. */
const valueBelow = (label: string) =>
  page
    .getByRole('term')
    .filter({ hasText: new RegExp(`^${label}$`) })
    .element().nextElementSibling

/** Opens the info page of a lead with these values. */
async function openInfo(values: Entity, replies: Replies = {}) {
  const sent = await openApp('home', { replies })
  const leads = new LeadsRepository()
  const id = (await leads.search()).content[0]?.id ?? 0
  const edit = async (changed: Entity) => leads.edit(id, { ...(await leads.getDetails(id)), ...changed })
  await edit(values)
  sent.length = 0
  return { id, sent, edit, answer: navigator.push(<LeadPage id={id} />) }
}

function LeadPage({ id }: { id: number }) {
  const route = useRoute()
  const changes = useBloc(RecordChangesBloc)
  const user = useBloc(UserBloc)
  const permissions = useBloc(PermissionsBloc)
  return (
    <Provide blocs={() => [new RecordDetailsBloc('lead', id, { changes, permissions, user })]}>
      <main>
        <h1>Lead</h1>
        <button type="button" onClick={() => changes.announce({ kind: 'lead', id })}>
          Announce a change
        </button>
        <InfoPane title="Lead Info" onBack={() => route.close('back')} />
      </main>
    </Provide>
  )
}

/** Draws fields of a section without a request for their record. */
async function openFields(fields: Partial<InfoField>[], { heading = '', replies = {} as Replies } = {}) {
  await openApp('home', { replies })
  const infoFields = fields.map((field, index) => ({
    ...{ displayName: `Field ${index}`, internalName: `field${index}`, fieldType: 'TEXT_FIELD' as const },
    ...{ value: undefined, ...field },
  }))
  navigator.push(<InfoSections sections={[{ heading, infoFields }]} />)
  await expect.element(page.getByRole('definition').first()).toBeVisible()
}

const getValues = () =>
  page
    .getByRole('definition')
    .elements()
    .map(({ textContent }) => textContent)

/** The addresses that are handed to the browser, instead of being opened. */
function handedOver() {
  const links: string[] = []
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    links.push(this.href)
  })
  return links
}

test('every value of a lead stands below its label, by the sections of the layout', async () => {
  const { sent, answer } = await openInfo({
    firstName: 'Meera',
    phoneNumbers: [{ type: 'MOBILE', dialCode: '+91', code: 'IN', value: '98765 43210', primary: true }],
    designation: undefined,
  })
  await expect.element(pane.getByRole('heading', { name: 'Other Details' })).toBeVisible()
  expect(valueBelow('First Name')).toHaveTextContent('Meera')
  expect(valueBelow('Lead Owner')).toHaveTextContent('Asha Rao')
  expect(valueBelow('Phone Numbers')).toHaveTextContent('+91-98765 43210 (MOBILE)')
  expect(valueBelow('Designation')).toHaveTextContent('_ _ _ _')
  expect(valueBelow('Pipeline stage')).not.toHaveTextContent('_')
  expect(sent.filter(({ request }) => request === LAYOUT)).toHaveLength(1)
  await expectAccessible()
  await pane.getByRole('button', { name: 'Back' }).click()
  expect(await answer).toBe('back')
})

test('the values stay on show while the lead is asked for again', async () => {
  let release = () => {}
  const replies: Replies = {}
  const { id, sent, edit } = await openInfo({ firstName: 'Meera' }, replies)
  await expect.element(page.getByText('Meera', { exact: true })).toBeVisible()
  await edit({ firstName: 'Mira' })
  sent.length = 0
  const held = new Promise<void>((resolve) => {
    release = resolve
  })
  replies[`GET leads/${id}`] = async () => void (await held)
  await button('Announce a change').click()
  await expect.poll(() => sent.map(({ request }) => request)).toContain(`GET leads/${id}`)
  expect(valueBelow('First Name')).toHaveTextContent('Meera')
  release()
  await expect.element(page.getByText('Mira', { exact: true })).toBeVisible()
  expect(sent.map(({ request }) => request)).not.toContain(LAYOUT)
})

test('a layout that fails to load can be asked for again', async () => {
  const refusals = [refusal(500)]
  await openInfo({}, { [LAYOUT]: () => refusals.pop() })
  await retry.click()
  await expect.element(pane.getByText('First Name')).toBeVisible()
})

test('each type of field is written as people read it', async () => {
  await travelTo('Asia/Calcutta')
  const money = { currencyId: 1, value: 1234567.5 }
  const html =
    '<p>Two&nbsp;variants:\n <b>oak</b></p><ul><li>lino</ul><img src=x onerror="alert(1)"><script>1</script>'
  const cases: [fieldType: InfoField['fieldType'], value: unknown, shown: string][] = [
    ['TEXT_FIELD', undefined, '_ _ _ _'],
    ['TEXT_FIELD', '<b>bold</b>', '<b>bold</b>'],
    ['NUMBER', 15000.75, '15000.75'],
    ['NUMBER', 0, '0'],
    ['TOGGLE', true, 'Yes'],
    ['CHECKBOX', 'true', 'No'],
    ['CHECKBOX', undefined, 'No'],
    ['DATE_PICKER', '2021-01-01T20:00:00.000Z', '2nd Jan 2021'],
    ['DATE_PICKER', 'next week', 'next week'],
    ['DATETIME_PICKER', '2021-01-01T20:00:00.000Z', '2nd Jan 2021 at 1:30 AM'],
    ['TIME_PICKER', '2021-01-01T08:00:00.000Z', '1:30 PM'],
    ['TIME_PICKER', undefined, '_ _ _ _'],
    ['RICH_TEXT', html, 'Two\u00a0variants: oak\nlino'],
    ['RICH_TEXT', '<p></p>', '_ _ _ _'],
    ['MONEY', money, 'INR 1,234,567.5'],
    ['MONEY', { currencyId: 1 }, '_ _ _ _'],
    ['PHONE', [{ value: '98765' }], '98765 ( )'],
    ['EMAIL', [], '_ _ _ _'],
    ['LOOK_UP', 'Ann, Bea', 'Ann, Bea'],
    ['LOOK_UP', [], '_ _ _ _'],
    ['PIPELINE', undefined, '_ _ _ _'],
  ]
  await openFields(cases.map(([fieldType, value]) => ({ fieldType, value })))
  await expect.element(page.getByText('INR 1,234,567.5')).toBeVisible()
  expect(getValues()).toEqual(cases.map(([, , shown]) => shown))
})

test('numbers are dialled, addresses are written to, and web sites are visited', async () => {
  const links = handedOver()
  const phone = {
    fieldType: 'PHONE' as const,
    value: [{ dialCode: '+91', value: '98765' }, { value: '111' }],
  }
  await openFields([
    { ...phone, internalName: 'phoneNumbers' },
    { ...phone, internalName: 'companyPhones', value: [{ value: '222' }] },
    { fieldType: 'EMAIL', internalName: 'emails', value: [{ value: 'asha@example.com' }] },
    { fieldType: 'URL', internalName: 'companyWebsite', value: 'example.com' },
    { fieldType: 'URL', internalName: 'cfFloorPlan', value: 'https://plans.example' },
  ])
  for (const link of page.getByRole('button').all()) await link.click()
  expect(links).toEqual([
    'tel:+9198765',
    'tel:111',
    'tel:222',
    'mailto:asha@example.com',
    'https://example.com/',
  ])
})

test('a social profile opens if it is a web address', async () => {
  const links = handedOver()
  await openFields(
    [
      { fieldType: 'URL', internalName: 'LINKEDIN', value: 'https://network.example/asha' },
      { fieldType: 'URL', internalName: 'facebook', value: 'javascript:alert(1)' },
      { fieldType: 'URL', internalName: 'twitter' },
      { fieldType: 'PIPELINE', value: { name: 'Fairs', stage: { name: 'Met' } } },
    ],
    { heading: 'Social' },
  )
  expect(getValues()).toEqual([
    'https://network.example/asha',
    'javascript:alert(1)',
    '_ _ _ _',
    'Fairs',
    'Met',
  ])
  for (const link of page.getByRole('button').all()) await link.click()
  expect(links).toEqual(['https://network.example/asha'])
})

test('an amount stands alone until the name of its currency is known', async () => {
  const answer = Promise.withResolvers<undefined>()
  const replies = { 'GET picklists/standard': () => answer.promise }
  await openFields([{ fieldType: 'MONEY', value: { currencyId: 1, value: 7 } }], { replies })
  await expect.element(page.getByRole('definition')).toHaveTextContent(/^7$/)
  answer.resolve(undefined)
  await expect.element(page.getByRole('definition')).toHaveTextContent('INR 7')
})

test('a tapped product stands first among the details of all', async () => {
  const refusals = [refusal(500)]
  const { sent, edit } = await openInfo({}, { [PRODUCTS]: () => refusals.pop() })
  const products = await new LookupRepository().getLookupContent('search/product/lookup?q=name:', '')
  const [first, second, third] = products as [LookupContent, LookupContent, LookupContent]
  await edit({ products: [first, second, third] })
  await button('Announce a change').click()
  await button(second.name).click()
  const dialog = page.getByRole('dialog', { name: 'Products and services (3)' })
  await dialog.getByRole('button', { name: 'Try again' }).click()
  const details = dialog.getByRole('listitem')
  await expect.element(details.first()).toHaveTextContent(new RegExp(`^${second.name}INR \\d+Description`))
  await expect.element(details).toHaveLength(3)
  expect(sent.filter(({ request }) => request === PRODUCTS).at(-1)?.query).toEqual({
    id: [second.id, first.id, third.id].join(),
  })
  await expectAccessible()
  history.back()
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(pane).toBeVisible()
})
