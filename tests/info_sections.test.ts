/*
 * Checks what an info page shows for a field, depending on the field's type and the form in which
 * its value is held. A table pairs a layout item and a held value with the expected result; the
 * item goes through the Layout schema and then, with a record, into getInfoSections. The last test
 * takes the layout and details of a deal from the running app instead.
 */
import * as v from 'valibot'
import { expect, test } from 'vitest'
import { getDealCustomFieldsInfoSection, getInfoSections } from '../src/common/info/record_info'
import { Layout } from '../src/data/records/layout'
import { repositoryOf } from '../src/data/records/repositories'
import { openApp } from './open_app'

const industry = { type: 'PICK_LIST', pickLists: [{ id: 5, name: 'RETAIL', displayName: 'Retail' }] }
const people = { type: 'LOOK_UP', multiValue: true }
/**
 * Id 6 is not in the pick list but has a name here, which is where 'Print' comes from. Id 7 is in
 * neither, so '#7' is shown.
 */
const metaData = { idNameStore: { field: { 1: 'Ann', 2: 'Bea', 6: 'Print' } } }

test.each<[what: string, item: object, held: unknown, shown: unknown]>([
  ['an option by its id', industry, 5, 'Retail'],
  ['an option by its id as a text', industry, '5', 'Retail'],
  ['an option by its internal name', { ...industry, internal: true }, 'RETAIL', 'Retail'],
  ['an option that is held whole', industry, { id: 5, name: 'RETAIL' }, 'Retail'],
  ['an option that is offered no more', industry, 6, 'Print'],
  ['an internal option that nobody names', { ...industry, internal: true }, 'CRAFTS', 'CRAFTS'],
  ['a record by its id', { type: 'LOOK_UP' }, 2, 'Bea'],
  ['a record that nobody names', { type: 'LOOK_UP' }, 7, '#7'],
  ['a record that nobody names, by a text', { type: 'LOOK_UP' }, '7', '#7'],
  ['several records by their ids', people, [1, 2], 'Ann, Bea'],
  ['several records that are held whole', people, [{ id: 8, name: 'Cleo' }, { id: 1 }], 'Cleo, Ann'],
  ['nothing', { type: 'LOOK_UP' }, undefined, undefined],
  ['a number as it is', { type: 'NUMBER' }, 0, 0],
])('an info page shows %s', (_, item, held, shown) => {
  const { layoutItems } = v.parse(Layout, {
    layoutItems: [{ layoutItems: [{ item: { ...item, internalName: 'field' } }] }, { layoutItems: [] }],
  })
  // The value is held once by the record itself and once in customFieldValues, where the empty
  // text at the top level must not hide it. The second layout section has no items and must drop
  // out, hence one inner list.
  for (const record of [{ field: held }, { field: '', customFieldValues: { field: held } }]) {
    const sections = getInfoSections(layoutItems, { ...record, metaData })
    expect(sections.map(({ infoFields }) => infoFields.map(({ value }) => value))).toEqual([[shown]])
  }
})

test("the account's own fields of a deal are a section of their own", async () => {
  await openApp('home')
  const deals = repositoryOf('deal')
  const [deal] = (await deals.search()).content
  const layout = await deals.getEditLayout()
  const section = getDealCustomFieldsInfoSection(layout, await deals.getDetails(deal?.id ?? 0))
  expect(section?.infoFields.map(({ displayName }) => displayName)).toContain('Delivery')
  expect(getDealCustomFieldsInfoSection(layout.slice(0, 1), {})).toBeUndefined()
})
