import * as z from 'zod/mini'
import { flag, listOf, memberOf, text } from '../../core/utils/json'

// How the service describes the fields of a record kind: as columns of its list, and as sections of its form.

export type FieldType = z.output<typeof FieldType>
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
export type PickListValue = z.output<typeof PickListValue>
export const PickListValue = z.object({
  id: z.optional(z.int()),
  name: z.optional(z.string()),
  displayName: z.optional(z.string()),
  /** Of an option that stands for a record kind: where records of that kind are looked up. */
  lookupUrl: z.optional(z.string()),
})

/** A field as a column of a list: whether and how it can be filtered and sorted by. */
export type ColumnResponse = z.output<typeof ColumnResponse>
const ColumnResponse = z.object({
  fieldType: FieldType,
  header: text,
  id: text,
  isFilterable: flag,
  isInternal: flag,
  isSortable: flag,
  isStandard: flag,
  lookup: z.optional(z.object({ entity: text, lookupUrl: text })),
  picklist: z.optional(z.object({ picklistValues: listOf(PickListValue) })),
})

export const ColumnsLayout = z.object({
  pageConfig: z.object({ tableConfig: z.object({ columns: z.array(ColumnResponse) }) }),
})

/** A field of a form or an info page. */
export type InfoItemResponse = z.output<typeof InfoItemResponse>
const InfoItemResponse = z.object({
  type: FieldType,
  displayName: text,
  /** The key of the field in its record. */
  internalName: text,
  pickLists: listOf(PickListValue),
  active: z._default(z.boolean(), true),
  internal: flag,
  standard: flag,
  important: flag,
  required: flag,
  multiValue: flag,
  lookupUrl: text,
})

/** A titled group of fields. Its own heading is a code, the one of its item the title. */
export type LayoutSection = z.output<typeof LayoutSection>
const LayoutSection = z.object({
  heading: text,
  item: z.optional(z.object({ heading: text })),
  layoutItems: listOf(z.object({ item: z.optional(InfoItemResponse) })),
})

export const Layout = z.object({ layoutItems: listOf(LayoutSection) })
