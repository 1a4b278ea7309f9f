import { Bloc } from '../../core/bloc/bloc'
import { same } from '../../core/utils/same'
import type { EntityType } from '../../data/records/entity_type'
import type { FieldType, InfoItemResponse } from '../../data/records/layout'
import type { Entity } from '../../data/records/records_repository'
import { formatOf } from './field_values'

/** Internal fields of these types are read-only. */
const READ_ONLY: readonly FieldType[] = ['TEXT_FIELD', 'NUMBER', 'DATETIME_PICKER', 'TOGGLE', 'LOOK_UP']

/** One field of a form. Its value is observed by its input alone, so that typing draws nothing else again. */
export class Field<Value = unknown> extends Bloc<Value | undefined> {
  readonly #raw: unknown
  readonly #stored: Value | undefined
  readonly #write: (value: Value) => unknown

  constructor(
    readonly item: InfoItemResponse,
    kind: EntityType,
    private readonly record: Entity,
  ) {
    const raw = valueIn(record, item)
    const format = formatOf(item, kind, record)
    const stored = raw === undefined ? undefined : (format.read(raw) as Value)
    super(stored)
    this.#raw = raw
    this.#stored = stored
    this.#write = format.write
  }

  get value(): Value | undefined {
    return this.state
  }

  set value(value: Value | undefined) {
    this.emit(value)
  }

  get isChanged(): boolean {
    return !same(this.value, this.#stored)
  }

  get isEnabled(): boolean {
    if (this.item.internalName === 'actualClosureDate') return isClosed(this.record)
    return this.item.active && !(this.item.internal && READ_ONLY.includes(this.item.type))
  }

  getFieldLabel(label = this.item.displayName): string {
    return label.trim() + (this.item.required ? '*' : '')
  }

  /** The value for the service. One that the user has left alone goes back as it came. */
  getEntityValue(): unknown {
    if (!this.isChanged) return this.#raw
    return this.value === undefined ? undefined : this.#write(this.value)
  }
}

/** Standard fields stand in the record itself, the account's own ones in a part of it. */
function valueIn(record: Entity, { internalName, standard }: InfoItemResponse): unknown {
  const custom = record.customFieldValues as Entity | undefined
  return (standard ? record : (custom ?? record))[internalName]
}

const isClosed = ({ forecastingType = 'OPEN' }: Entity) => forecastingType !== 'OPEN'
