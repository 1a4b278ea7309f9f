import { Bloc } from '../../core/bloc/bloc'
import { same } from '../../core/utils/same'
import type { EntityType } from '../../data/records/entity_type'
import type { FieldType, InfoItemResponse } from '../../data/records/layout'
import type { IdStore } from '../../data/records/record_values'
import type { Entity } from '../../data/records/records_repository'
import { formatOf } from './field_values'

interface FieldState<Value> {
  value?: Value
  isEnabled: boolean
}

/** The lead that becomes the record of a form. */
export interface SourceLead {
  products: readonly IdStore[]
}

/** Internal fields of these types are read-only. */
const READ_ONLY: readonly FieldType[] = ['TEXT_FIELD', 'NUMBER', 'DATETIME_PICKER', 'TOGGLE', 'LOOK_UP']

/**
 * One field of a form. Its state is observed by its input alone, so that typing draws nothing else again. The value is
 * held as the input shows it: a text that is no number yet is kept, too.
 */
export class Field<Value = unknown> extends Bloc<FieldState<Value>> {
  /** The value before the user touched it. */
  readonly stored: Value | undefined
  /** The record is yet to be made. */
  readonly isNew: boolean
  readonly #raw: unknown
  readonly #write: (value: Value, stored?: Value) => unknown

  constructor(
    readonly item: InfoItemResponse,
    readonly kind: EntityType,
    record: Entity,
    readonly lead?: SourceLead,
  ) {
    const raw = valueIn(record, item)
    const format = formatOf(item, kind, record, lead !== undefined)
    const value = raw === undefined ? undefined : (format.read(raw) as Value)
    super({ value, isEnabled: canBeChanged(item, record) })
    this.stored = value
    this.isNew = record.id === undefined
    this.#raw = raw
    this.#write = format.write
  }

  get value(): Value | undefined {
    return this.state.value
  }

  set value(value: Value | undefined) {
    this.emit({ ...this.state, value })
  }

  get isEnabled(): boolean {
    return this.state.isEnabled
  }

  get isReadOnly(): boolean {
    return isReadOnly(this.item)
  }

  disable(): void {
    this.emit({ ...this.state, isEnabled: false })
  }

  get isChanged(): boolean {
    return !same(this.value, this.stored)
  }

  getFieldLabel(label = this.item.displayName): string {
    return label.trim() + (this.item.required ? '*' : '')
  }

  /** The value for the service. One that the user has left alone goes back as it came, unless it came from a lead. */
  getEntityValue(): unknown {
    if (!this.isChanged && !this.lead) return this.#raw
    return this.value === undefined ? undefined : this.#write(this.value, this.stored)
  }

  /** Resolves when the value is complete: a field may have to ask the service for a part of it. */
  async settle(): Promise<void> {}
}

/** Standard fields stand in the record itself, the account's own ones in a part of it. */
export function valueIn(record: Entity, { internalName, standard }: InfoItemResponse): unknown {
  const custom = record.customFieldValues as Entity | undefined
  return (standard ? record : (custom ?? record))[internalName]
}

function canBeChanged(item: InfoItemResponse, record: Entity): boolean {
  const isOpen = String(record.forecastingType ?? 'OPEN').toUpperCase() === 'OPEN'
  return item.active && !isReadOnly(item) && !(isClosureDate(item) && isOpen)
}

const isReadOnly = (item: InfoItemResponse) =>
  item.internal && READ_ONLY.includes(item.type) && !isClosureDate(item)

/** When the record was closed: there is none as long as it is open. */
export const isClosureDate = ({ internalName }: InfoItemResponse) => internalName === 'actualClosureDate'
