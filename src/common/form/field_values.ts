import { readNumber, writeNumber } from '../../core/utils/numbers'
import type { EntityType } from '../../data/records/entity_type'
import {
  type FieldType,
  findOption,
  type InfoItemResponse,
  type PickListValue,
} from '../../data/records/layout'
import type { LookupContent } from '../../data/records/lookup_repository'
import { textOf } from '../../data/records/phone_texts'
import {
  type Metadata,
  type MoneyResponse,
  nameOrId,
  readMoney,
  readPhonesOrEmails,
  readPipeline,
  readRelation,
} from '../../data/records/record_values'
import type { Entity } from '../../data/records/records_repository'
import { type Communication, isStored } from '../custom_widgets/email_phone/communication'
import { withoutLeadingZero } from '../custom_widgets/email_phone/phone_numbers'
import type { TypedMoney } from '../custom_widgets/fields/money'

/** Turns the value of a record into the one that its input holds, and back. */
interface Format {
  read(raw: unknown): unknown
  /** `stored` is the value before the user touched it, as `read` gave it. */
  write(value: unknown, stored?: unknown): unknown
}

/** The types whose inputs hold another value than the record. Dates don't: `DateTimeField` takes the service's format. */
const FORMATS: Partial<Record<FieldType, typeof formatOf>> = {
  TEXT_FIELD: () => TEXT,
  PARAGRAPH_TEXT: () => TEXT,
  URL: () => ({ read: String, write: (text) => String(text).trim() || undefined }),
  NUMBER: () => ({ read: (raw) => writeNumber(raw as number), write: (text) => toNumber(text as string) }),
  MONEY: money,
  PICK_LIST: pickList,
  LOOK_UP: lookUp,
  PIPELINE: () => ({ ...AS_IT_IS, read: readPipeline }),
  ENTITY_LOOKUP: () => ({ ...AS_IT_IS, read: readRelation }),
  PHONE: () => communications(withoutLeadingZero),
  EMAIL: () => communications(),
}

const AS_IT_IS: Format = { read: (raw) => raw, write: (value) => value }
const TEXT: Format = { read: String, write: (text) => String(text).trim() }

export function formatOf(
  item: InfoItemResponse,
  kind: EntityType,
  record: Entity,
  isConversion: boolean,
): Format {
  return FORMATS[item.type]?.(item, kind, record, isConversion) ?? AS_IT_IS
}

function money(): Format {
  return {
    read(raw): TypedMoney {
      const { currencyId, value } = readMoney(raw) ?? {}
      return { currencyId, amount: value === undefined ? '' : writeNumber(value) }
    },
    write({ currencyId, amount }: TypedMoney): MoneyResponse | undefined {
      const value = toNumber(amount)
      return value === undefined ? undefined : { currencyId, value }
    },
  }
}

function toNumber(typed: string): number | undefined {
  const number = readNumber(typed)
  return number === undefined ? undefined : Number(number)
}

/** Leads, contacts and tasks refer by id, and the record names the ids; the others hold id and name together. */
export const refersById = (kind: EntityType) => ['lead', 'contact', 'task'].includes(kind)

/** A conversion takes the options of standard fields in a shape of its own. */
const CONVERTED: Partial<Record<EntityType, (option: PickListValue) => PickListValue>> = {
  deal: ({ id, name, displayName }) => ({ id, name: displayName ?? name }),
  company: ({ id }) => ({ id }),
}

function pickList(item: InfoItemResponse, kind: EntityType, record: Entity, isConversion: boolean): Format {
  const key = item.internal && refersById(kind) ? 'name' : 'id'
  return {
    read(raw): PickListValue {
      const held: PickListValue = isObject(raw) ? raw : { [key]: raw }
      const id = held.id ?? held.name
      // An option that was retired is offered no more, but records still hold it.
      return (
        findOption(item, { ...held, id }) ?? {
          ...held,
          displayName: held.displayName || (isObject(raw) && held.name) || nameIn(record, item, id),
        }
      )
    },
    write: refersById(kind)
      ? (option: PickListValue) => option[key]
      : (isConversion && item.standard && CONVERTED[kind]) || AS_IT_IS.write,
  }
}

function lookUp(item: InfoItemResponse, kind: EntityType, record: Entity): Format {
  /** By id, as they came: those that the user leaves alone go back without a name that was made up for them. */
  const stored = new Map<unknown, unknown>()
  function read(raw: unknown) {
    const held: { id?: unknown; name?: string } = isObject(raw) ? raw : { id: raw }
    stored.set(held.id, held)
    return { ...held, name: held.name || nameIn(record, item, held.id) }
  }
  if (item.multiValue)
    return {
      read: (raw) => [raw].flat().map(read),
      write: (options: LookupContent[]) => options.map((option) => stored.get(option.id) ?? option),
    }
  return { read, write: (option: LookupContent) => (refersById(kind) ? option.id : option) }
}

/** Numbers and addresses that the user leaves alone go back as they came. */
function communications(finish = (entry: Communication) => entry): Format {
  return {
    read: readPhonesOrEmails,
    write: (entries: Communication[], stored: Communication[]) =>
      entries.map((entry) =>
        isStored(entry, stored) ? entry : finish({ ...entry, value: textOf(entry).trim() }),
      ),
  }
}

function nameIn({ metaData }: Entity, { internalName }: InfoItemResponse, id: unknown): string {
  return nameOrId(metaData as Metadata | undefined, internalName, id)
}

const isObject = (raw: unknown): raw is { id?: number; name?: string } =>
  typeof raw === 'object' && raw !== null
