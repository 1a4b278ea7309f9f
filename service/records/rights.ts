import { refuse } from '../refuse'
import type { User } from '../users'
import type { Entity } from './account'
import type { RecordKind, Referable } from './fields'
import { KINDS } from './kinds'

type Access = 'read' | 'update' | 'delete'

/** Whether the user may do this with the record: with everybody's, or because it is the user's own. */
export function may(access: Access, user: User, kind: RecordKind, record: Entity): boolean {
  const rights = user.rights[kind.name]
  const isOwn = [kind.owner, kind.assignee].some((field) => field && record[field] === user.id)
  return rights[`${access}All`] || (rights[access] && isOwn)
}

/** Users, products and pipelines are there for everybody. */
export function maySee(user: User, type: Referable, entity: Entity): boolean {
  const kind = Object.values(KINDS).find(({ name }) => name === type)
  return !kind || may('read', user, kind, entity)
}

/** Refuses whoever has no right at all to do this with records of the kind. */
export function demand(access: Access | 'write', user: User, { name, plural }: RecordKind): void {
  const rights = user.rights[name]
  if (rights[access] || (access !== 'write' && rights[`${access}All`])) return
  refuse(403, '02001001', `You have no permission to ${access === 'write' ? 'add' : access} ${plural}`)
}

/** Refuses whoever may not change the record, and everybody once it is converted. */
export function demandChange(user: User, kind: RecordKind, record: Entity): void {
  if (!may('update', user, kind, record)) refuse(403, '02001001', `You may not change this ${kind.name}`)
  if (record.convertedAt) refuse(400, '000005', `This ${kind.name} is converted and stays as it is`)
}

/** The actions that the app may offer for the record. */
export function recordActions(user: User, kind: RecordKind, record: Entity) {
  const { call, email, meeting, note, sms, task } = user.rights[kind.name]
  return { call, email, meeting, note, sms, task, read: true, update: may('update', user, kind, record) }
}
