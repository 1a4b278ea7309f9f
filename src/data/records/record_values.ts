import * as v from 'valibot'
import {
  finiteNumber,
  flag,
  flagOrTrue,
  int,
  intOrZero,
  listOf,
  maybe,
  memberOf,
  text,
} from '../../core/utils/models'
import { CrashReports } from '../../platform/crash_reports'
import type { EntityType } from './entity_type'

// Values that stand in records of several kinds.

/** A reference to a record or an option, with its name. */
export type IdStore = v.InferOutput<typeof IdStore>
export const IdStore = v.union([
  v.object({ id: maybe(int), name: text }),
  // Some replies hold the id alone.
  v.pipe(
    int,
    v.transform((id) => ({ id, name: '' })),
  ),
])

export type MoneyResponse = v.InferOutput<typeof MoneyResponse>
export const MoneyResponse = v.object({
  currencyId: maybe(int),
  value: maybe(finiteNumber),
})

/** Reads an amount that stands in a whole record, which is kept as it came. */
export const readMoney = (raw: unknown) => v.parse(maybe(MoneyResponse), raw)

/** One phone number or e-mail address of a record. */
export type FieldListValueItem = v.InferOutput<typeof FieldListValueItem>
export const FieldListValueItem = v.object({
  type: maybe(v.string()),
  value: maybe(v.unknown()),
  primary: maybe(v.boolean()),
  code: maybe(v.string()),
  dialCode: maybe(v.string()),
})

/** Reads the phone numbers or e-mail addresses that stand in a whole record, each with all that it holds. */
export const readPhonesOrEmails = (raw: unknown) =>
  v.parse(listOf(v.looseObject(FieldListValueItem.entries)), raw)

/** The phone numbers and e-mail addresses among the values that a form has sent. A list that is left out stays as it was. */
export type PhonesAndEmails = v.InferOutput<typeof PhonesAndEmails>
export const PhonesAndEmails = v.fallback(
  v.object({
    phoneNumbers: maybe(v.array(FieldListValueItem)),
    companyPhones: maybe(v.array(FieldListValueItem)),
    emails: maybe(v.array(FieldListValueItem)),
  }),
  {},
)

/** Whether a record, or one at this stage of its pipeline, is open, and how it was closed. */
export const ForecastingType = memberOf([
  'OPEN',
  'CLOSED_WON',
  'CLOSED_LOST',
  'CLOSED_UNQUALIFIED',
  'undefined',
])

/** The pipeline that a record goes through, and how far it has come. */
export type PipelineFieldResponse = v.InferOutput<typeof PipelineFieldResponse>
export const PipelineFieldResponse = v.object({
  id: maybe(int),
  name: maybe(v.string()),
  stage: maybe(IdStore),
})

/** Reads a pipeline that stands in a whole record, which is kept as it came. */
export const readPipeline = (raw: unknown) => v.parse(maybe(PipelineFieldResponse), raw)

/** A record that a task or a meeting is about. */
export type EntityLookupResponse = v.InferOutput<typeof EntityLookupResponse>
export const EntityLookupResponse = v.object({
  targetEntityId: maybe(int),
  targetEntityType: maybe(v.string()),
  targetEntityName: maybe(v.string()),
})

/** Reads the records that stand in a whole task, each with all that it holds. */
export const readRelation = (raw: unknown) =>
  v.parse(listOf(v.looseObject(EntityLookupResponse.entries)), raw)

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
export const Metadata = v.object({
  idNameStore: maybe(v.record(v.string(), maybe(v.record(v.string(), v.unknown())))),
})

export function nameOf(metaData: Metadata | undefined, field: string, id: unknown): string | undefined {
  const name = metaData?.idNameStore?.[field]?.[String(id)]
  return typeof name === 'string' ? name : undefined
}

/** Where nothing has a name, an internal name can still be read, and an id tells one record from another. */
export function nameOrId(metaData: Metadata | undefined, field: string, id: unknown): string {
  return nameOf(metaData, field, id) ?? (v.is(int, id) ? `#${id}` : String(id))
}

/** The records or options that a field refers to. Where the record holds ids alone, its metadata has their names. */
export function referencesIn(record: Record<string, unknown>, field: string): IdStore[] {
  const metaData = record.metaData as Metadata | undefined
  const references = v.parse(listOf(IdStore), [record[field]].flat())
  return references.map(({ id, name }) => ({ id, name: name || (nameOf(metaData, field, id) ?? '') }))
}

export const referenceIn = (record: Record<string, unknown>, field: string): IdStore | undefined =>
  referencesIn(record, field)[0]

/** One page of a list or a search. A page that doesn't say so is the last one. */
export const pageOf = <Row>(row: v.GenericSchema<unknown, Row>) =>
  v.object({
    content: rowsOf(row),
    metaData: maybe(Metadata),
    totalElements: intOrZero,
    last: flagOrTrue,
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
