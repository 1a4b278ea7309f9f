import type { Kind } from '../users'

export type FieldType =
  | 'TEXT_FIELD'
  | 'PARAGRAPH_TEXT'
  | 'RICH_TEXT'
  | 'RADIO_BUTTON'
  | 'URL'
  | 'NUMBER'
  | 'MONEY'
  | 'TOGGLE'
  | 'CHECKBOX'
  | 'DATE_PICKER'
  | 'DATETIME_PICKER'
  | 'TIME_PICKER'
  | 'PHONE'
  | 'EMAIL'
  | 'PICK_LIST'
  | 'LOOK_UP'
  | 'ENTITY_LOOKUP'
  | 'PARTICIPANT_LOOKUP'
  | 'PIPELINE'
  | 'PIPELINE_STAGE'
  | 'FORECASTING_TYPE'

/** The types that a look-up can refer to. */
export type Referable = Kind | 'user' | 'product' | 'pipeline'

export interface Option {
  id: number
  name: string
  displayName: string
  /** Offered no more, but records still hold it. */
  isRetired?: boolean
  /** Of an option that stands for a record kind: where records of that kind are looked up. */
  lookupUrl?: string
}

interface Flags {
  isRequired?: boolean
  /** Shown in a new record's form from the start. */
  isImportant?: boolean
  /** A field of this account alone, in the part of a record that is set apart for them. */
  isCustom?: boolean
  isInactive?: boolean
  /** Set by the service itself. Forms show such a field as internal. */
  isReadOnly?: boolean
  /** Holds the name of its option where others hold the id. */
  isInternal?: boolean
  /** Holds a list of references. */
  isMulti?: boolean
  /** Has too many options for a filter. */
  isUnfiltered?: boolean
  options?: readonly Option[]
  refersTo?: Referable
  /** The references that other records hold to this one: of this kind, in this field. */
  referredBy?: [Kind, string]
  /** The record's key for the value, if not `id`. */
  keptIn?: string
}

/** A field of a record kind. Its columns, inputs, checks, filters and names all follow from this. */
export interface Field extends Flags {
  id: string
  label: string
  type: FieldType
  /** Where forms and info pages show it. A field without one is a column only. */
  section?: string
}

export interface RecordKind {
  name: Kind
  plural: string
  /** Leads and contacts hold the bare ids of what they refer to, and name them apart; the others hold both. */
  holdsIds: boolean
  /** The field that holds the user whose record it is. */
  owner: string
  /** The field that holds a second user whose record it is. */
  assignee?: string
  /** The fields that the free search looks into. */
  searchedBy: readonly string[]
  fields: readonly Field[]
}

export const field = (id: string, label: string, type: FieldType, flags: Flags = {}): Field => {
  return { id, label, type, ...flags }
}

export const section = (title: string, fields: readonly Field[], flags: Flags = {}): Field[] =>
  fields.map((field) => ({ ...field, ...flags, section: title }))

/** The fields that the account has added. */
export const customFields = (...fields: Field[]) => section('Other Details', fields, { isCustom: true })
