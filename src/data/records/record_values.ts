import {
  anything,
  boolean,
  flag,
  int,
  listOf,
  type Model,
  mapOf,
  number,
  object,
  optional,
  string,
  text,
  withDefault,
} from '../../core/utils/model'

// What the fields of records hold, whatever kind the record is of.

/** A reference to a record or an option, with its name. */
export type IdStore = ReturnType<typeof IdStore>
export const IdStore = object({ id: optional(int), name: text })

export type MoneyResponse = ReturnType<typeof MoneyResponse>
export const MoneyResponse = object({
  currencyId: optional(int),
  value: optional(number),
})

/** One phone number or e-mail address of a record. */
export type FieldListValueItem = ReturnType<typeof FieldListValueItem>
export const FieldListValueItem = object({
  type: optional(string),
  value: anything,
  primary: optional(boolean),
  code: optional(string),
  dialCode: optional(string),
})

/** The pipeline that a record goes through, and how far it has come. */
export type PipelineFieldResponse = ReturnType<typeof PipelineFieldResponse>
export const PipelineFieldResponse = object({
  id: optional(int),
  name: optional(string),
  stage: optional(IdStore),
})

/** A record that a task or a meeting is about. */
export type EntityLookupResponse = ReturnType<typeof EntityLookupResponse>
export const EntityLookupResponse = object({
  targetEntityId: optional(int),
  targetEntityType: optional(string),
  targetEntityName: optional(string),
})

/** What the user may do with one record. */
export type RecordActions = ReturnType<typeof RecordActions>
export const RecordActions = object({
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
export type Metadata = ReturnType<typeof Metadata>
export const Metadata = object({ idNameStore: mapOf(mapOf(string)) })

export function nameOf(metaData: Metadata | undefined, field: string, id: unknown): string | undefined {
  return metaData?.idNameStore?.[field]?.[String(id)]
}

/** Where nothing has a name, an internal name can still be read, and an id tells one record from another. */
export function nameOrId(metaData: Metadata | undefined, field: string, id: unknown): string {
  return nameOf(metaData, field, id) ?? (typeof id === 'string' ? id : `#${id}`)
}

/** One page of a list or a search. A page that doesn't say so is the last one. */
export const pageOf = <Row>(row: Model<Row>) =>
  object({
    content: listOf(row),
    metaData: optional(Metadata),
    totalElements: withDefault(int, 0),
    last: withDefault(boolean, true),
  })
