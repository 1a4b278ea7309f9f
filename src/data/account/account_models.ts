import * as v from 'valibot'
import { flag, int, listOf, maybe, memberOf, text } from '../../core/utils/models'
import { ENTITY_TYPES } from '../records/entity_type'
import { FieldListValueItem, IdStore } from '../records/record_values'

export type UserProfileResponse = v.InferOutput<typeof UserProfileResponse>
export const UserProfileResponse = v.object({
  id: int,
  firstName: text,
  lastName: text,
  /** The name of one of the standard currencies. */
  currency: text,
  phoneNumbers: listOf(FieldListValueItem),
  emailProvider: maybe(v.string()),
})

/** The company whose account the user works in. */
export type Tenant = v.InferOutput<typeof Tenant>
export const Tenant = v.object({ accountName: text, id: int, currency: text })

/** The currencies and time zones that the account knows. */
export type StandardPicklists = v.InferOutput<typeof StandardPicklists>
export const StandardPicklists = v.object({ CURRENCY: listOf(IdStore), TIMEZONE: listOf(IdStore) })

/** The user's rights on one kind of records. */
export type PermissionAction = v.InferOutput<typeof PermissionAction>
const PermissionAction = v.object({
  /** The user's own records; with `All`, everybody's. */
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

export type PermissionResponse = v.InferOutput<typeof PermissionResponse>
export const PermissionResponse = v.object({
  name: memberOf(ENTITY_TYPES),
  action: maybe(PermissionAction),
})
