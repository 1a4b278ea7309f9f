import { LABELS } from '../account_data'
import { type Field, type FieldType, field, type Option, type RecordKind } from './fields'

const UNSORTED: readonly FieldType[] = ['PHONE', 'EMAIL', 'ENTITY_LOOKUP', 'PARAGRAPH_TEXT', 'RICH_TEXT']

export function columnsLayout(kind: RecordKind) {
  const columns = kind.fields.map((field) => ({
    id: field.id,
    header: field.label,
    fieldType: field.type,
    isFilterable: !field.isUnfiltered && field.type !== 'ENTITY_LOOKUP',
    isSortable: !field.isMulti && !UNSORTED.includes(field.type),
    isInternal: isInternal(field),
    isStandard: !field.isCustom,
    lookup: lookup(field, kind),
    picklist: field.isUnfiltered ? undefined : picklist(field),
  }))
  return { pageConfig: { tableConfig: { columns } } }
}

/** Without the fields that the service itself fills in. */
export const createLayout = (kind: RecordKind) =>
  layout(
    kind.fields.filter(({ isReadOnly }) => !isReadOnly),
    kind,
  )

/** Serves the info page, too. */
export const editLayout = (kind: RecordKind) => layout(kind.fields, kind)

/** The lead-conversion form. The app first shows the section `REQUIRED_FIELDS` alone, so the pipeline is there, too. */
export function conversionLayout(kind: RecordKind, mode?: string) {
  if (mode === 'existing') {
    const { displayName } = LABELS[kind.name.toUpperCase() as keyof typeof LABELS]
    const choice = field(kind.name, displayName, 'LOOK_UP', { refersTo: kind.name, isRequired: true })
    return layout([{ ...choice, section: displayName }], kind)
  }
  const fields = kind.fields.filter(({ isReadOnly }) => !isReadOnly)
  const isAskedFor = ({ isRequired, type }: Field) => isRequired || type === 'PIPELINE'
  return layout(
    [
      ...fields.filter(isAskedFor).map((field) => ({ ...field, section: 'REQUIRED_FIELDS' })),
      ...fields.filter((field) => !isAskedFor(field)),
    ],
    kind,
  )
}

function layout(fields: readonly Field[], kind: RecordKind) {
  const titles = new Set(fields.flatMap(({ section }) => section ?? []))
  const layoutItems = [...titles].map((title) => ({
    type: 'SECTION',
    heading: title,
    item: { heading: TITLES[title] ?? title },
    layoutItems: fields
      .filter(({ section }) => section === title)
      .map((field) => ({ type: 'FIELD', item: item(field, kind) })),
  }))
  return { layoutItems }
}

const TITLES: Record<string, string> = { REQUIRED_FIELDS: 'Required Fields' }

function item(field: Field, kind: RecordKind) {
  return {
    type: field.type,
    displayName: field.label,
    internalName: field.id,
    pickLists: field.options && offered(field.options),
    active: !field.isInactive,
    internal: isInternal(field),
    standard: !field.isCustom,
    important: field.isImportant ?? false,
    required: field.isRequired ?? false,
    multiValue: field.isMulti ?? false,
    lookupUrl: lookup(field, kind)?.lookupUrl,
  }
}

const picklist = ({ label, options }: Field) =>
  options && { id: options[0]?.id, name: label, picklistValues: offered(options) }

const isInternal = ({ isInternal, isReadOnly }: Field) => Boolean(isInternal || isReadOnly)

const offered = (options: readonly Option[]) =>
  options
    .filter(({ isRetired }) => !isRetired)
    .map(({ id, name, displayName, lookupUrl }) => ({ id, name, displayName, lookupUrl }))

/** Where people search for what the field refers to. The typed text is added to the address. */
function lookup({ type, refersTo }: Field, { name }: RecordKind) {
  const searched = type === 'PIPELINE' ? 'pipeline' : refersTo
  if (!searched) return undefined
  const lookupUrls: Record<string, string> = {
    user: 'users/lookup?q=firstName:',
    pipeline: `search/pipeline/lookup?entityType=${name.toUpperCase()}&q=name:`,
  }
  return {
    entity: searched.toUpperCase(),
    lookupUrl: lookupUrls[searched] ?? `search/${searched}/lookup?q=name:`,
  }
}
