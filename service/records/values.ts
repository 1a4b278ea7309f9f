import * as v from 'valibot'
import type { IdStore } from '../currencies'
import { refuse } from '../refuse'
import type { User } from '../users'
import { type Account, firstStage, nameOf, type Pipeline } from './account'
import type { Field, FieldType, RecordKind, Referable } from './fields'
import { maySee } from './rights'

/** Who asks for records of which kind. */
export interface Scope {
  account: Account
  user: User
  kind: RecordKind
}

interface FieldScope extends Scope {
  field: Field
}

/** Compared by filters. Texts are in lower case. */
export type Key = string | number | boolean

interface ValueType {
  /** Completes "… must be" for whoever sends something else. */
  expected: string
  /** Sent value to kept value; undefined for one that doesn't fit. */
  read(sent: unknown, scope: FieldScope): unknown
  /** Several for a list. */
  keys(kept: unknown, scope: FieldScope): Key[]
  /** Filter value to key. */
  toKey(sent: unknown): Key
  /** The records or options behind the ids, where ids are kept. */
  findAll?(kept: unknown, scope: FieldScope): Found[]
  /** Where replies hold more than is kept. */
  write?(kept: unknown, scope: FieldScope): unknown
}

interface Found extends IdStore {
  /** The internal name of an option. */
  code?: string
}

export function readValue(sent: unknown, scope: FieldScope): unknown {
  const { expected, read } = TYPES[scope.field.type]
  return read(sent, scope) ?? refuse(400, '000003', `${scope.field.label} must be ${expected}`)
}

/** How a value stands in replies. */
export function writeValue(kept: unknown, scope: FieldScope): unknown {
  const { field, kind, account } = scope
  const { write } = TYPES[field.type]
  if (write) return write(kept, scope)
  const found = findAll(kept, scope)
  if (!found || field.referredBy) return kept
  const references = found.map(({ id, name }) => ({ id, name }))
  if (field.type === 'PIPELINE') return references[0] && { ...references[0], stage: account.stageName(kept) }
  if (field.isMulti) return references
  if (!kind.holdsIds) return references[0]
  return field.isInternal ? found[0]?.code : found[0]?.id
}

/** The records or options that a value refers to; undefined if it refers to none. */
export const findAll = (kept: unknown, scope: FieldScope) => TYPES[scope.field.type].findAll?.(kept, scope)

export const keysOf = (kept: unknown, scope: FieldScope) => TYPES[scope.field.type].keys(kept, scope)

export const toKey = (sent: unknown, { type }: Field) => TYPES[type].toKey(sent)

/** The words that people read in a value: for references, their names. */
export const labelsOf = (kept: unknown, scope: FieldScope): Key[] =>
  findAll(kept, scope)?.map(({ name }) => lowerCase(name)) ?? keysOf(kept, scope)

const lowerCase = (value: unknown) => String(value).toLowerCase()

const text = (length: number) =>
  plain(`a text of no more than ${length} characters`, v.pipe(v.string(), v.maxLength(length)), lowerCase)

const flag = plain('on or off', v.boolean(), (kept) => kept, Boolean)

const date = plain('a date', v.pipe(v.string(), v.isoTimestamp()), Date.parse, (sent) =>
  typeof sent === 'number' ? sent : Date.parse(String(sent)),
)

const FiniteNumber = v.pipe(v.number(), v.finite())
export const Money = v.object({
  currencyId: v.pipe(v.number(), v.safeInteger()),
  value: v.optional(FiniteNumber),
})
const Phone = v.object({
  type: v.optional(v.string()),
  value: v.pipe(v.string(), v.regex(/^[\d\s()./-]{3,20}$/)),
  primary: v.optional(v.boolean()),
  code: v.optional(v.string()),
  dialCode: v.optional(v.string()),
})
const Email = v.object({ ...Phone.entries, value: v.pipe(v.string(), v.email()) })

/** The records that a task or a note belongs to. */
const Relation = v.array(
  v.object({
    targetEntityType: v.pipe(v.string(), v.toUpperCase()),
    targetEntityId: v.pipe(v.union([v.number(), v.string()]), v.transform(Number)),
  }),
)
type Related = v.InferOutput<typeof Relation>[number]

const relatedKey = ({ targetEntityType, targetEntityId }: Partial<Related>) =>
  targetEntityId && `${targetEntityType} ${targetEntityId}`

/** The people and records that a meeting names. */
const namedKey = ({ id, entity }: { id?: unknown; entity?: unknown }) => `${lowerCase(entity)} ${id}`

const TYPES: Record<FieldType, ValueType> = {
  TEXT_FIELD: text(255),
  RADIO_BUTTON: text(255),
  FORECASTING_TYPE: text(255),
  PARAGRAPH_TEXT: text(10_000),
  RICH_TEXT: text(10_000),
  URL: plain(
    'a web address with https://',
    v.pipe(v.string(), v.url(), v.regex(/^(https?|ftp):/i)),
    lowerCase,
  ),
  NUMBER: plain('a number', FiniteNumber, (kept) => kept, Number),
  MONEY: plain('an amount with its currency', Money, ({ value }) => value ?? [], Number),
  TOGGLE: flag,
  CHECKBOX: flag,
  DATE_PICKER: date,
  DATETIME_PICKER: date,
  TIME_PICKER: date,
  PHONE: plain('a list of phone numbers', v.array(Phone), (kept) =>
    kept.map(({ dialCode = '', value }) => dialCode + value.replace(/\D/g, '')),
  ),
  EMAIL: plain('a list of e-mail addresses', v.array(Email), (kept) =>
    kept.map(({ value }) => lowerCase(value)),
  ),
  ENTITY_LOOKUP: {
    expected: 'a list of records that exist',
    read(sent, { field, account }) {
      const { success, output } = v.safeParse(Relation, sent)
      const isKnown = ({ targetEntityType, targetEntityId }: Related) =>
        field.options?.some(({ name }) => name === targetEntityType.toLowerCase()) &&
        account.find(targetEntityType.toLowerCase() as Referable, targetEntityId)
      return success && output.every(isKnown) ? output : undefined
    },
    write: (kept, { account }) =>
      (kept as Partial<Related>[] | undefined)?.map((related) => {
        const entity = account.find(
          related.targetEntityType?.toLowerCase() as Referable,
          related.targetEntityId,
        )
        return entity ? { ...related, targetEntityName: nameOf(entity) } : related
      }),
    keys: (kept) => (kept as Partial<Related>[]).flatMap((related) => relatedKey(related) ?? []),
    toKey: (sent) => String(relatedKey(Object(sent))),
  },
  PARTICIPANT_LOOKUP: {
    expected: 'a list of people',
    read: () => undefined,
    keys: (kept) => (kept as object[]).map(namedKey),
    toKey: (sent) => namedKey(Object(sent)),
  },
  PICK_LIST: {
    ...reference((id, { field }) => {
      const option = field.options?.find((option) => option.id === id)
      return option && { id: option.id, name: option.displayName, code: option.name }
    }),
    expected: 'one of the options on offer',
    read(sent, { field }) {
      const picked = idIn(sent)
      const option = field.options?.find(
        ({ id, name }) => picked === id || (field.isInternal && picked === name),
      )
      return option?.isRetired ? undefined : option?.id
    },
  },
  LOOK_UP: {
    ...reference((id, { field, account }) => {
      const entity = account.find(field.refersTo as Referable, id)
      return entity && { id: entity.id, name: nameOf(entity) }
    }),
    expected: 'something that exists',
    read(sent, { field, account, user }) {
      const type = field.refersTo as Referable
      const found = [sent].flat().map((one) => account.find(type, idIn(one)))
      if (!found.every((entity) => entity && maySee(user, type, entity))) return undefined
      const ids = found.map((entity) => entity?.id)
      return field.isMulti ? ids : ids[0]
    },
  },
  PIPELINE: {
    ...reference((stageId, { account }) => account.stage(stageId)?.pipeline),
    expected: 'a pipeline with one of its stages',
    read(sent, { account, kind }) {
      const { id, stage } = sent as { id?: number; stage?: IdStore }
      const pipeline = account.find('pipeline', id) as Pipeline | undefined
      if (pipeline?.entityType !== kind.name.toUpperCase()) return undefined
      return stage ? pipeline.stages.find(({ id }) => id === stage.id)?.id : firstStage(pipeline).id
    },
  },
  PIPELINE_STAGE: {
    ...reference((stageId, { account }) => account.stage(stageId)?.stage),
    expected: 'a stage',
    read: () => undefined,
  },
}

function plain<Kept>(
  expected: string,
  schema: v.GenericSchema<unknown, Kept>,
  keys: (kept: Kept) => Key | Key[],
  toKey: ValueType['toKey'] = lowerCase,
): ValueType {
  return {
    expected,
    read(sent) {
      const { success, output } = v.safeParse(schema, withoutNulls(sent))
      return success ? output : undefined
    },
    keys: (kept) => [keys(kept as Kept)].flat(),
    toKey,
  }
}

/** Filters name what is referred to by its id, or an option by its internal name. */
function reference(find: (id: unknown, scope: FieldScope) => Found | undefined) {
  const findAll = (kept: unknown, scope: FieldScope) => [kept].flat().flatMap((id) => find(id, scope) ?? [])
  return {
    findAll,
    keys: (kept: unknown, scope: FieldScope) =>
      findAll(kept, scope).flatMap(({ id, code }) => [String(id), ...(code ? [lowerCase(code)] : [])]),
    toKey: lowerCase,
  }
}

/** A reference is sent as an id, or as an object with an id. */
const idIn = (sent: unknown) => (typeof sent === 'object' ? (sent as Partial<IdStore> | null)?.id : sent)

/** A key that is sent as null counts as missing. */
const withoutNulls = (sent: unknown): unknown =>
  JSON.parse(JSON.stringify(sent), (_key, value) => value ?? undefined)
