import { toMember } from '../../core/utils/models'

/** The kinds of records. The last one stands for all that the app doesn't know. */
export type EntityType = (typeof ENTITY_TYPES)[number]
export const ENTITY_TYPES = [
  'user',
  'lead',
  'contact',
  'deal',
  'company',
  'note',
  'task',
  'meeting',
  'call',
  'dashboard',
  'message',
  'email',
  'undefined',
] as const

/** The service names a kind in any case. */
export const toEntityType = (name?: string): EntityType => toMember(ENTITY_TYPES, name)

/** A record or a person, as requests and replies name it. */
export interface Reference {
  entity?: string
  id?: number | string
}

/** The service writes kinds in capitals or not, and ids as numbers or as texts. */
export const isSameReference = (one: Reference, other: Reference): boolean =>
  one.id !== undefined &&
  String(one.id) === String(other.id) &&
  toEntityType(one.entity) === toEntityType(other.entity)

/** The word for many records of a kind in the service's paths. */
export const pluralOf = (kind: string): string =>
  toEntityType(kind) === 'company' ? 'companies' : `${kind.toLowerCase().replaceAll('_', '-')}s`
