import {
  arrayOf,
  boolean,
  flag,
  int,
  listOf,
  memberOf,
  object,
  optional,
  string,
  text,
  withDefault,
} from '../../core/utils/model'

// How the service describes the fields of a record kind: as columns of its list, and as sections of its form.

export type FieldType = ReturnType<typeof FieldType>
const FieldType = memberOf([
  'TEXT_FIELD',
  'URL',
  'NUMBER',
  'TOGGLE',
  'LOOK_UP',
  'PICK_LIST',
  'DATETIME_PICKER',
  'FORECASTING_TYPE',
  'DATE_PICKER',
  'PHONE',
  'EMAIL',
  'TIME_PICKER',
  'CHECKBOX',
  'RADIO_BUTTON',
  'RICH_TEXT',
  'PARAGRAPH_TEXT',
  'MONEY',
  'PIPELINE',
  'PIPELINE_STAGE',
  'ENTITY_LOOKUP',
  'PARTICIPANT_LOOKUP',
  'CALL_PICK_LIST',
  'UNDEFINED',
])

/** One option of a pick list. */
export type PickListValue = ReturnType<typeof PickListValue>
export const PickListValue = object({
  id: optional(int),
  name: optional(string),
  displayName: optional(string),
  /** Of an option that stands for a record kind: where records of that kind are looked up. */
  lookupUrl: optional(string),
})

/** A field as a column of a list: whether and how it can be filtered and sorted by. */
export type ColumnResponse = ReturnType<typeof ColumnResponse>
const ColumnResponse = object({
  fieldType: FieldType,
  header: text,
  id: text,
  isFilterable: flag,
  isInternal: flag,
  isSortable: flag,
  isStandard: flag,
  lookup: optional(object({ entity: text, lookupUrl: text })),
  picklist: optional(object({ picklistValues: listOf(PickListValue) })),
})

export const ColumnsLayout = object({
  pageConfig: object({ tableConfig: object({ columns: arrayOf(ColumnResponse) }) }),
})

/** A field of a form or an info page. */
export type InfoItemResponse = ReturnType<typeof InfoItemResponse>
const InfoItemResponse = object({
  type: FieldType,
  displayName: text,
  /** The key of the field in its record. */
  internalName: text,
  pickLists: listOf(PickListValue),
  active: withDefault(boolean, true),
  internal: flag,
  standard: flag,
  important: flag,
  required: flag,
  multiValue: flag,
  lookupUrl: text,
})

/** A titled group of fields. Its own heading is a code, the one of its item the title. */
export type LayoutSection = ReturnType<typeof LayoutSection>
const LayoutSection = object({
  heading: text,
  item: optional(object({ heading: text })),
  layoutItems: listOf(object({ item: optional(InfoItemResponse) })),
})

export const Layout = object({ layoutItems: listOf(LayoutSection) })
