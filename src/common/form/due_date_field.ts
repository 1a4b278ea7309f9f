import { Field } from './field'

/** Holds the moment when a task is due. A newly picked one has to lie ahead, but may pass while the form is open. */
export class DueDateField extends Field<string> {
  #pickedAt = 0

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
