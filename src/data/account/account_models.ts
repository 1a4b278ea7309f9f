import { flag, int, listOf, memberOf, object, optional, string, text } from '../../core/utils/model'
import { ENTITY_TYPES } from '../records/entity_type'
import { FieldListValueItem, IdStore } from '../records/record_values'

export type UserProfileResponse = ReturnType<typeof UserProfileResponse>
export const UserProfileResponse = object({
  id: int,
  firstName: text,
  lastName: text,
  /** The name of one of the standard currencies. */
  currency: text,
  phoneNumbers: listOf(FieldListValueItem),
  emailProvider: optional(string),
})

/** The company whose account the user works in. */
export type Tenant = ReturnType<typeof Tenant>
export const Tenant = object({ accountName: text, id: int, currency: text })

/** The currencies and time zones that the account knows. */
export type StandardPicklists = ReturnType<typeof StandardPicklists>
export const StandardPicklists = object({ CURRENCY: listOf(IdStore), TIMEZONE: listOf(IdStore) })

/** What the user may do with records of a kind. */
export type PermissionAction = ReturnType<typeof PermissionAction>
const PermissionAction = object({
  /** Own records; with `All`, everybody's. */
  read: flag,
  readAll: flag,
  update: flag,
  updateAll: flag,
  delete: flag,
  deleteAll: flag,
  /** New records. */
  write: flag,
  email: flag,
  call: flag,
  sms: flag,
  task: flag,
  note: flag,
  meeting: flag,
})

export type PermissionResponse = ReturnType<typeof PermissionResponse>
export const PermissionResponse = object({
  name: memberOf(ENTITY_TYPES),
  action: optional(PermissionAction),
})
