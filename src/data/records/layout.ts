import type { ReactNode } from 'react'
import * as v from 'valibot'
import { flag, flagOrTrue, int, listOf, maybe, memberOf, text } from '../../core/utils/models'

// How the service describes the fields of a record kind: as columns of its list, and as sections of its form.

export type FieldType = v.InferOutput<typeof FieldType>
/** The last one stands for all that the app doesn't know. */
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

/** One option of a pick list. Only those that the app brings along have a picture. */
export type PickListValue = v.InferOutput<typeof PickListValue> & { icon?: ReactNode }
export const PickListValue = v.object({
  id: maybe(int),
  name: maybe(v.string()),
  displayName: maybe(v.string()),
  /** Of an option that stands for a record kind: where records of that kind are looked up. */
  lookupUrl: maybe(v.string()),
})

/** A field as a column of a list: whether and how it can be filtered and sorted by. */
export type ColumnResponse = Omit<v.InferOutput<typeof ColumnResponse>, 'picklist'> & {
  picklist?: { picklistValues: PickListValue[] }
}
const ColumnResponse = v.object({
  fieldType: FieldType,
  header: text,
  id: text,
  isFilterable: flag,
  isInternal: flag,
  isSortable: flag,
  isStandard: flag,
  lookup: maybe(v.object({ entity: text, lookupUrl: text })),
  picklist: maybe(v.object({ picklistValues: listOf(PickListValue) })),
})

export const ColumnsLayout = v.object({
  pageConfig: v.object({ tableConfig: v.object({ columns: v.array(ColumnResponse) }) }),
})

/** A field of a form or an info page. */
export type InfoItemResponse = v.InferOutput<typeof InfoItemResponse>
const InfoItemResponse = v.object({
  type: FieldType,
  displayName: text,
  /** The key of the field in its record. */
  internalName: text,
  pickLists: listOf(PickListValue),
  active: flagOrTrue,
  internal: flag,
  standard: flag,
  important: flag,
  required: flag,
  multiValue: flag,
  lookupUrl: text,
})

/** The option that a record holds, by its id, its internal name or both. */
export function findOption(
  { pickLists, internal }: Pick<InfoItemResponse, 'pickLists' | 'internal'>,
  { id, name = id }: { id?: unknown; name?: unknown },
): PickListValue | undefined {
  return pickLists.find(
    (option) =>
      (internal && name !== undefined && option.name === name) ||
      (id !== undefined && String(option.id) === String(id)),
  )
}

/** A titled group of fields. Its own heading is a code, the one of its item the title. */
export type LayoutSection = v.InferOutput<typeof LayoutSection>
const LayoutSection = v.object({
  heading: text,
  item: maybe(v.object({ heading: text })),
  layoutItems: listOf(v.object({ item: maybe(InfoItemResponse) })),
})

export const itemsOf = ({ layoutItems }: LayoutSection) => layoutItems.flatMap(({ item }) => item ?? [])

export const Layout = v.object({ layoutItems: listOf(LayoutSection) })
