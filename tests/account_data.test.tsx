import { expect, test } from 'vitest'
import { EntityLabelsBloc } from '../src/common/blocs/entity_labels_bloc'
import { EntityListBloc } from '../src/common/blocs/entity_list_bloc'
import { PermissionsBloc } from '../src/common/blocs/permissions_bloc'
import { PipelineStagesBloc } from '../src/common/blocs/pipeline_stages_bloc'
import { RecordRights } from '../src/common/blocs/record_rights'
import { EntityRepository } from '../src/data/records/entity_repository'
import { LookupRepository } from '../src/data/records/lookup_repository'
import { openApp, refusal } from './open_app'

const START = [
  'GET users/me.json',
  'GET users/me/permissions',
  'GET entities/label',
  'GET tenants',
  'GET marketplace/apps/actions',
]

test('what the start needs is asked for all at once', async () => {
  const never = () => new Promise<undefined>(() => {})
  const sent = await openApp('home', {
    replies: Object.fromEntries(START.map((request) => [request, never])),
  })
  await expect.poll(() => sent.map(({ request }) => request)).toEqual(expect.arrayContaining(START))
})

test('the answer to the last question stands, however late the others come', async () => {
  const waits = [80, 10, 50, 0]
  const stages = (id: number) => async () => {
    await new Promise((resolve) => setTimeout(resolve, waits[id]))
    return Response.json([{ id, name: `Stage of ${id}`, forecastingType: 'OPEN' }])
  }
  const ids = [...waits.keys()]
  await openApp('/', {
    replies: Object.fromEntries(ids.map((id) => [`GET pipelines/${id}/stages`, stages(id)])),
  })
  const bloc = new PipelineStagesBloc()
  await Promise.all([0, 2, 3, 1].map((id) => bloc.getPipelineStages(id)))
  expect(bloc.data?.map(({ name }) => name)).toEqual(['Stage of 1'])
})

test('a right on a record holds only when the kind and the record both grant it', async () => {
  const granted = {
    read: true,
    update: true,
    call: true,
    note: true,
    sms: false,
    email: false,
    task: false,
    meeting: false,
  }
  await openApp('/', {
    replies: {
      'GET users/me/permissions': () =>
        Response.json([
          { name: 'LEAD', action: { read: true, update: true, call: false, note: true } },
          { name: 'note', action: { read: true } },
        ]),
    },
  })
  const permissions = new PermissionsBloc()
  expect([permissions.hasReadAccess('lead'), permissions.hasReadAccess('meeting')]).toEqual([false, true])
  await permissions.getPermissions()
  const rights = new RecordRights(permissions, 'lead', granted)
  expect([rights.hasCallAccess(), rights.hasUpdateAccess(), rights.hasActivityFeedsAccess()]).toEqual([
    false,
    true,
    true,
  ])
  expect(rights.hasActivitySheetUpdateAccess({ isConverted: true })).toBe(false)
  expect(new RecordRights(permissions, 'lead').hasUpdateAccess()).toBe(false)
  expect([
    permissions.canAccessNoteAndReadThem('lead'),
    permissions.canAccessNoteAndWriteThem('lead'),
  ]).toEqual([true, false])
})

test('labels that can not be had again stay as they were', async () => {
  let isDown = false
  await openApp('home', { replies: { 'GET entities/label': () => (isDown ? refusal(503) : undefined) } })
  const labels = new EntityLabelsBloc()
  expect(labels.getLabel('meeting')).toBe('')
  await labels.getLabels()
  isDown = true
  await labels.getLabels()
  expect([labels.state.kind, labels.getLabelPlural('lead'), labels.getLabel('meeting')]).toEqual([
    'Success',
    'Leads',
    'Meeting',
  ])
})

test.each([
  ['one that is told', { targetEntityName: 'Meera Krishnaswamy' }, 'Meera Krishnaswamy'],
  ['one that is gone', { targetEntityId: 1, targetEntityType: 'DEAL' }, 'Deal #1'],
  ['one of an unknown kind', { targetEntityId: 7, targetEntityType: 'PLANET' }, '#7'],
])('a related record has a name, also %s', async (_, target, name) => {
  await openApp('home')
  const labels = new EntityLabelsBloc()
  await labels.getLabels()
  const related = new EntityListBloc(labels)
  await related.getName(target)
  expect(related.data).toBe(name)
})

test.each(['R&D', '100%', '#1', 'a b+c'])('"%s" is looked up as it was typed', async (typed) => {
  const sent = await openApp('home')
  await new LookupRepository().getLookupContent('/users/lookup?q=firstName:', typed)
  expect(sent.find(({ request }) => request === 'GET users/lookup')?.query).toEqual({
    q: `firstName:${typed}`,
  })
})

test.each(['//elsewhere.example/v1/', 'https://elsewhere.example/?q=', '../../secret?q='])(
  'a look-up published as %s does not lead the token away',
  async (lookupUrl) => {
    const sent = await openApp('home')
    await new LookupRepository().getLookupContent(lookupUrl, 'a').catch(() => {})
    expect(sent.filter(({ url }) => !url.startsWith(`${location.origin}/v1/`))).toEqual([])
  },
)

test('an empty place in a list is passed over', async () => {
  const options = () => Response.json({ content: [null, { id: 2, name: 'Ravi Menon' }] })
  await openApp('home', { replies: { 'GET users/lookup': options } })
  expect(await new LookupRepository().getLookupContent('users/lookup?q=firstName:', '')).toEqual([
    { id: 2, name: 'Ravi Menon' },
  ])
})

test('a record without an owner is given none', async () => {
  const sent = await openApp('home')
  await expect(new EntityRepository().reassignEntity('task', 7, 42)).rejects.toThrow()
  expect(sent.some(({ request }) => request.startsWith('PUT'))).toBe(false)
})
