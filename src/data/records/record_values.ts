import * as z from 'zod/mini'
import { flag, listOf, mapOf, text } from '../../core/utils/json'

// What the fields of records hold, whatever kind the record is of.

/** A reference to a record or an option, with its name. */
export type IdStore = z.output<typeof IdStore>
export const IdStore = z.object({ id: z.optional(z.int()), name: text })

export type MoneyResponse = z.output<typeof MoneyResponse>
export const MoneyResponse = z.object({
  currencyId: z.optional(z.int()),
  value: z.optional(z.number()),
})

/** One phone number or e-mail address of a record. */
export type FieldListValueItem = z.output<typeof FieldListValueItem>
export const FieldListValueItem = z.object({
  type: z.optional(z.string()),
  value: z.unknown(),
  primary: z.optional(z.boolean()),
  code: z.optional(z.string()),
  dialCode: z.optional(z.string()),
})

/** The pipeline that a record goes through, and how far it has come. */
export type PipelineFieldResponse = z.output<typeof PipelineFieldResponse>
export const PipelineFieldResponse = z.object({
  id: z.optional(z.int()),
  name: z.optional(z.string()),
  stage: z.optional(IdStore),
})

/** A record that a task or a meeting is about. */
export type EntityLookupResponse = z.output<typeof EntityLookupResponse>
export const EntityLookupResponse = z.object({
  targetEntityId: z.optional(z.int()),
  targetEntityType: z.optional(z.string()),
  targetEntityName: z.optional(z.string()),
})

/** What the user may do with one record. */
export type RecordActions = z.output<typeof RecordActions>
export const RecordActions = z.object({
  call: flag,
  email: flag,
  meeting: flag,
  note: flag,
  read: flag,
  sms: flag,
  task: flag,
  update: flag,
})

/** The names of the ids that a page or a record holds, by the field that holds them. */
export type Metadata = z.output<typeof Metadata>
export const Metadata = z.object({ idNameStore: mapOf(mapOf(z.string())) })

export function nameOf(metaData: Metadata | undefined, field: string, id: unknown): string | undefined {
  return metaData?.idNameStore?.[field]?.[String(id)]
}

/** Where nothing has a name, an internal name can still be read, and an id tells one record from another. */
export function nameOrId(metaData: Metadata | undefined, field: string, id: unknown): string {
  return nameOf(metaData, field, id) ?? (typeof id === 'string' ? id : `#${id}`)
}

/** One page of a list or a search. A page that doesn't say so is the last one. */
export const pageOf = <Row extends z.ZodMiniType>(row: Row) =>
  z.object({
    content: listOf(row),
    metaData: z.optional(Metadata),
    totalElements: z._default(z.int(), 0),
    last: z._default(z.boolean(), true),
  })
