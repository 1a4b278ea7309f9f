import * as v from 'valibot'
import { finiteNumber, flag, int, listOf, mapOf, text } from '../../core/utils/models'
import { CrashReports } from '../../platform/crash_reports'
import type { EntityType } from './entity_type'

// Values that stand in records of several kinds.

/** A reference to a record or an option, with its name. */
export type IdStore = v.InferOutput<typeof IdStore>
export const IdStore = v.object({ id: v.optional(int), name: text })

export type MoneyResponse = v.InferOutput<typeof MoneyResponse>
export const MoneyResponse = v.object({
  currencyId: v.optional(int),
  value: v.optional(finiteNumber),
})

/** One phone number or e-mail address of a record. */
export type FieldListValueItem = v.InferOutput<typeof FieldListValueItem>
export const FieldListValueItem = v.object({
  type: v.optional(v.string()),
  value: v.optional(v.unknown()),
  primary: v.optional(v.boolean()),
  code: v.optional(v.string()),
  dialCode: v.optional(v.string()),
})

/** The phone numbers and e-mail addresses among the values that a form has sent. A list that is left out stays as it was. */
export type PhonesAndEmails = v.InferOutput<typeof PhonesAndEmails>
export const PhonesAndEmails = v.fallback(
  v.object({
    phoneNumbers: v.optional(v.array(FieldListValueItem)),
    companyPhones: v.optional(v.array(FieldListValueItem)),
    emails: v.optional(v.array(FieldListValueItem)),
  }),
  {},
)

/** The pipeline that a record goes through, and how far it has come. */
export type PipelineFieldResponse = v.InferOutput<typeof PipelineFieldResponse>
export const PipelineFieldResponse = v.object({
  id: v.optional(int),
  name: v.optional(v.string()),
  stage: v.optional(IdStore),
})

/** A record that a task or a meeting is about. */
export type EntityLookupResponse = v.InferOutput<typeof EntityLookupResponse>
export const EntityLookupResponse = v.object({
  targetEntityId: v.optional(int),
  targetEntityType: v.optional(v.string()),
  targetEntityName: v.optional(v.string()),
})

export function toEntityLookup(record: { kind: EntityType; id: number; name: string }): EntityLookupResponse {
  const { kind, id, name } = record
  return { targetEntityId: id, targetEntityType: kind.toUpperCase(), targetEntityName: name }
}

/** To tell whether it means the same record as another reference. */
export const referenceOf = ({ targetEntityId: id, targetEntityType: entity }: EntityLookupResponse) => ({
  entity,
  id,
})

/** The user's rights on one record. */
export type RecordActions = v.InferOutput<typeof RecordActions>
export const RecordActions = v.object({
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
export type Metadata = v.InferOutput<typeof Metadata>
export const Metadata = v.object({ idNameStore: mapOf(mapOf(v.unknown())) })

export function nameOf(metaData: Metadata | undefined, field: string, id: unknown): string | undefined {
  const name = metaData?.idNameStore?.[field]?.[String(id)]
  return typeof name === 'string' ? name : undefined
}

/** Where nothing has a name, an internal name can still be read, and an id tells one record from another. */
export function nameOrId(metaData: Metadata | undefined, field: string, id: unknown): string {
  return nameOf(metaData, field, id) ?? (typeof id === 'string' ? id : `#${id}`)
}

/** One page of a list or a search. A page that doesn't say so is the last one. */
export const pageOf = <Row>(row: v.GenericSchema<unknown, Row>) =>
  v.object({
    content: rowsOf(row),
    metaData: v.optional(Metadata),
    totalElements: v.optional(int, 0),
    last: v.optional(v.boolean(), true),
  })

/** One row that can't be read is left out and reported. If no row can be read, the page has failed. */
const rowsOf = <Row>(row: v.GenericSchema<unknown, Row>) =>
  v.pipe(
    listOf(v.unknown()),
    v.transform((content) => {
      const outcomes = content.map((one) => v.safeParse(row, one))
      const rows = outcomes.flatMap(({ success, output }) => (success ? [output] : []))
      const unreadable = outcomes.find(({ success }) => !success)
      if (!unreadable?.issues) return rows
      const error = new v.ValiError(unreadable.issues)
      if (!rows.length) throw error
      CrashReports.record(error)
      return rows
    }),
  )
