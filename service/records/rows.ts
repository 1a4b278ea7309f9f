import type { Kind } from '../users'
import type { Entity } from './account'
import type { Field, FieldType } from './fields'
import { recordActions } from './rights'
import { findAll, type Scope, writeValue } from './values'

/** Off until somebody switches them on. */
const SWITCHES: readonly FieldType[] = ['TOGGLE', 'CHECKBOX']

/** The value that a record keeps for a field. */
export function valueIn(record: Entity, field: Field, { account }: Scope): unknown {
  const { id, keptIn = id, type, referredBy } = field
  if (!referredBy) return record[keptIn] ?? (SWITCHES.includes(type) ? false : undefined)
  const [kind, key] = referredBy
  return account
    .all(kind)
    .filter((other) => (other[key] as number[] | undefined)?.includes(record.id))
    .map((other) => other.id)
}

/** The fields of a row in a list, whatever else a search asks for. */
const ROW_FIELDS: Partial<Record<Kind, readonly string[]>> = {
  lead: ['firstName', 'lastName', 'companyName', 'ownerId', 'pipelineStage'],
  contact: [
    ...['firstName', 'lastName', 'company', 'ownerId', 'designation', 'stakeholder', 'associatedDeals'],
    ...['salutation', 'department', 'phoneNumbers', 'emails', 'dnd', 'recordActions'],
  ],
  deal: ['name', 'pipelineStage', 'product', 'company', 'estimatedValue', 'ownedBy', 'estimatedClosureOn'],
  company: ['name', 'industry'],
  task: ['name', 'description', 'status', 'type', 'priority', 'assignedTo', 'dueDate', 'recordActions'],
  note: ['createdAt', 'description', 'ownerId', 'createdBy'],
}

/** Records as lists hold them: with those of a row's fields that are asked for, or with all of these. */
export function writeRows(records: readonly Entity[], scope: Scope, asked?: readonly string[] | null) {
  const fields = ROW_FIELDS[scope.kind.name] ?? []
  return writeRecords(records, scope, asked?.length ? fields.filter((id) => asked.includes(id)) : fields)
}

/** Records with these fields or all, and the names of the ids in them. */
function writeRecords(records: readonly Entity[], scope: Scope, fields?: readonly string[]) {
  const isShown = ({ id, type }: Field) =>
    // A whole record's pipeline holds its stage.
    fields ? ['id', ...fields].includes(id) : type !== 'PIPELINE_STAGE'
  const shown = scope.kind.fields.filter(isShown)
  const withActions = !fields || fields.includes('recordActions')
  const idNameStore: Record<string, Record<string, string>> = {}

  const content = records.map((record) => {
    const written: Entity = { id: record.id }
    const customFieldValues: Record<string, unknown> = {}
    for (const field of shown) {
      const fieldScope = { ...scope, field }
      const kept = valueIn(record, field, scope)
      if (kept === undefined) continue
      const value = writeValue(kept, fieldScope)
      const part = field.isCustom ? customFieldValues : written
      part[field.id] = value
      const found = typeof value === 'object' ? undefined : findAll(kept, fieldScope)?.[0]
      if (found) idNameStore[field.id] = { ...idNameStore[field.id], [String(value)]: found.name }
    }
    if (shown.some(({ isCustom }) => isCustom)) written.customFieldValues = customFieldValues
    if (withActions) written.recordActions = recordActions(scope.user, scope.kind, record)
    return written
  })
  return { content, metaData: { idNameStore } }
}

export function writeRecord(record: Entity, scope: Scope) {
  const { content, metaData } = writeRecords([record], scope)
  return { ...content[0], metaData }
}
