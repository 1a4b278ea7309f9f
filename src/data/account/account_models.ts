import * as z from 'zod/mini'
import { flag, listOf, text } from '../../core/utils/json'
import { toEntityType } from '../records/entity_type'
import { FieldListValueItem, IdStore } from '../records/record_values'

export type UserProfileResponse = z.output<typeof UserProfileResponse>
export const UserProfileResponse = z.object({
  id: z.int(),
  firstName: text,
  lastName: text,
  /** The name of one of the standard currencies. */
  currency: text,
  phoneNumbers: listOf(FieldListValueItem),
  emailProvider: z.optional(z.string()),
})

/** The company whose account the user works in. */
export type Tenant = z.output<typeof Tenant>
export const Tenant = z.object({ accountName: text, id: z.int(), currency: text })

/** The currencies and time zones that the account knows. */
export type StandardPicklists = z.output<typeof StandardPicklists>
export const StandardPicklists = z.object({ CURRENCY: listOf(IdStore), TIMEZONE: listOf(IdStore) })

/** What the user may do with records of a kind. */
export type PermissionAction = z.output<typeof PermissionAction>
const PermissionAction = z.object({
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

export type PermissionResponse = z.output<typeof PermissionResponse>
export const PermissionResponse = z.object({
  name: z.pipe(z.optional(z.string()), z.transform(toEntityType)),
  action: z.optional(PermissionAction),
})
