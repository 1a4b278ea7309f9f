import { refuse } from '../refuse'
import type { Entity } from './account'
import type { Field } from './fields'
import { demand, may } from './rights'
import { valueIn, writeRows } from './rows'
import type { Rule } from './rule'
import { type Key, keysOf, labelsOf, type Scope, toKey } from './values'

interface Query {
  sort?: string
  page?: string
  size?: string
}

/** One page of the records that the user may see and the rule selects. */
export function findPage(
  rule: Rule | null | undefined,
  { sort, ...query }: Query,
  scope: Scope,
  fields?: readonly string[] | null,
) {
  const page = pageOf(sorted(select(rule, scope), sort, scope), query)
  return { ...page, ...writeRows(page.content, scope, fields) }
}

export function pageOf<Row>(rows: readonly Row[], { page, size = '10' }: Query, firstPage = 0) {
  const no = Number(page ?? firstPage)
  const start = (no - firstPage) * Number(size)
  const content = rows.slice(start, start + Number(size))
  return {
    content,
    totalElements: rows.length,
    totalPages: Math.ceil(rows.length / Number(size)),
    numberOfElements: content.length,
    first: start === 0,
    last: start + content.length >= rows.length,
    page: { no, size: Number(size) },
  }
}

export function select(rule: Rule | null | undefined, scope: Scope): Entity[] {
  const { account, kind, user } = scope
  demand('read', user, kind)
  const isSelected = rule ? testOf(rule, scope) : () => true
  return account.indexed(kind.name).filter((record) => may('read', user, kind, record) && isSelected(record))
}

/** Other leads with the same phone number or e-mail address. */
export function duplicatesOf(lead: Entity, scope: Scope): Entity[] {
  const labels = ['phoneNumbers', 'emails'].map((id) => labelsIn(fieldOf(id, scope), scope))
  const keysIn = (record: Entity) => labels.flatMap((labels) => labels(record))
  const keys = keysIn(lead)
  return select(null, scope).filter(
    (other) => other.id !== lead.id && keysIn(other).some((key) => keys.includes(key)),
  )
}

type Test = (record: Entity) => boolean

export function testOf(rule: Rule, scope: Scope): Test {
  const { condition, rules, field, operator, value } = rule
  if (condition) {
    const tests = (rules ?? []).map((rule) => testOf(rule, scope))
    if (condition === 'OR') return (record) => tests.some((test) => test(record))
    return (record) => tests.every((test) => test(record))
  }
  if (field === 'multi_field') return freeSearch(String(value ?? ''), scope)
  return fieldTest(fieldOf(field, scope), operator ?? '', value, scope)
}

/** Every word must stand somewhere in what people know a record by. */
function freeSearch(typed: string, scope: Scope): Test {
  const words = typed.toLowerCase().split(/\s+/)
  const labels = scope.kind.searchedBy.map((id) => labelsIn(fieldOf(id, scope), scope))
  return (record) => {
    const text = labels.flatMap((labels) => labels(record)).join(' ')
    return words.every((word) => text.includes(word))
  }
}

/** Passed by a record when it is by one of the field's keys. */
const TESTS: Record<string, (key: Key, values: Key[]) => boolean> = {
  equal: (key, values) => values.includes(key),
  in: (key, values) => values.includes(key),
  contains: (key, [part]) => String(key).includes(String(part)),
  begins_with: (key, [start]) => String(key).startsWith(String(start)),
  greater: (key, [value = 0]) => key > value,
  greater_or_equal: (key, [value = 0]) => key >= value,
  less: (key, [value = 0]) => key < value,
  less_or_equal: (key, [value = 0]) => key <= value,
  between: (key, [from = 0, to = 0]) => key >= from && key <= to,
  last_days: (key, [days]) => Number(key) > Date.now() - Number(days) * DAY,
  is_not_empty: () => true,
  is_not_null: () => true,
}
const UNARY = ['is_not_empty', 'is_not_null']
const DAY = 86_400_000

/** Passed by exactly those that fail the other one: also when the field is empty. */
const OPPOSITES: Record<string, string> = {
  not_equal: 'equal',
  not_in: 'in',
  not_contains: 'contains',
  not_between: 'between',
  is_empty: 'is_not_empty',
  is_null: 'is_not_null',
}

function fieldTest(field: Field, operator: string, value: unknown, scope: Scope): Test {
  const opposite = OPPOSITES[operator]
  if (opposite) {
    const test = fieldTest(field, opposite, value, scope)
    return (record) => !test(record)
  }
  const test = TESTS[operator] ?? refuse(400, '000004', `${field.label} can't be searched by "${operator}"`)
  const sent = operator === 'in' && typeof value === 'string' ? value.split(',') : [value].flat()
  const values = UNARY.includes(operator) ? [] : sent.map((one) => toKey(one, field))
  if (values.some(Number.isNaN)) refuse(400, '000004', `${field.label} can't be compared with "${value}"`)
  const fieldScope = { ...scope, field }
  return (record) => {
    const kept = valueIn(record, field, scope)
    return kept !== undefined && keysOf(kept, fieldScope).some((key) => test(key, values))
  }
}

/** Sorted by what people read. Those without a value come last, equal ones in the order of their making. */
export function sorted<Row extends Entity>(
  records: readonly Row[],
  sort = 'updatedAt,desc',
  scope: Scope,
): Row[] {
  const [by, order] = sort.split(',')
  const labels = labelsIn(fieldOf(by, scope), scope)
  const direction = order === 'asc' ? 1 : -1
  return records
    .map((record) => ({ record, label: labels(record)[0] }))
    .sort((one, other) => {
      if (one.label === undefined || other.label === undefined)
        return Number(one.label === undefined) - Number(other.label === undefined)
      return direction * (compare(one.label, other.label) || one.record.id - other.record.id)
    })
    .map(({ record }) => record)
}

const { compare: compareTexts } = new Intl.Collator('en')

const compare = (one: Key, other: Key) =>
  typeof one === 'string' ? compareTexts(one, String(other)) : Number(one) - Number(other)

function labelsIn(field: Field, scope: Scope): (record: Entity) => Key[] {
  const fieldScope = { ...scope, field }
  return (record) => {
    const kept = valueIn(record, field, scope)
    return kept === undefined ? [] : labelsOf(kept, fieldScope)
  }
}

function fieldOf(id: string | null | undefined, { kind }: Scope): Field {
  const name = id?.replace('customFieldValues.', '')
  return (
    kind.fields.find((field) => field.id === name) ?? refuse(400, '000004', `No field "${name}" to search by`)
  )
}
