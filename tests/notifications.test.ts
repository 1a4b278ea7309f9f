import * as v from 'valibot'
import { expect, test } from 'vitest'
import { readJson, writeJson } from '../src/core/utils/json'
import { Notification } from '../src/data/notifications/notification'
import { pageOf } from '../src/data/records/record_values'

const WHOLE = {
  id: 7,
  read: false,
  action: 'REASSIGNED',
  activityDetail: { activityId: 3, activityEntity: 'task', activityName: 'Ring back' },
  entity: 'lead',
  entityId: 9,
  entityName: 'Meera Iyer',
  oldValue: 'Ravi Menon',
  newValue: 'Asha Rao',
  performedBy: { id: 2, name: 'Ravi Menon' },
  title: 'A lead is yours now',
  sentAt: '2026-06-01T12:00:00Z',
}
const EMPTY = Object.fromEntries(Object.keys(WHOLE).map((key) => [key, null]))

test('notifications are read from a page, and go back with all their keys', () => {
  const content = [
    WHOLE,
    { id: 8, activityDetail: { activityId: 4 }, performedBy: null, sentAt: 'soon' },
    { id: 9, title: 5 },
  ]
  const page = v.parse(pageOf(Notification), readJson(JSON.stringify({ content, totalElements: 3 })))
  expect(page.content.map((one) => JSON.parse(writeJson(one) ?? ''))).toEqual([
    { ...WHOLE, sentAt: '2026-06-01 12:00:00.000Z' },
    { ...EMPTY, id: 8, activityDetail: { activityId: 4, activityEntity: null, activityName: null } },
  ])
})
