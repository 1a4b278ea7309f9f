import type { EntityType } from '../../data/records/entity_type'
import type { InfoItemResponse } from '../../data/records/layout'
import type { Entity } from '../../data/records/records_repository'
import { Field } from './field'

/** Holds the moment when a task is due. A newly picked one has to lie ahead, but may pass while the form is open. */
export class DueDateField extends Field<string> {
  readonly isNew: boolean
  #pickedAt = 0

  constructor(item: InfoItemResponse, kind: EntityType, record: Entity) {
    super(item, kind, record)
    this.isNew = record.id === undefined
  }

  override get value(): string | undefined {
    return super.value
  }

  override set value(value: string | undefined) {
    this.#pickedAt = Date.now()
    super.value = value
  }

  get isPickedInPast(): boolean {
    return this.value !== undefined && Date.parse(this.value) < this.#pickedAt
  }
}
