import { RequestBloc } from '../../core/bloc/request_bloc'
import { UiState } from '../../core/bloc/states_events'
import { ContentNotFoundException } from '../../data/network/exceptions'
import type { EntityType } from '../../data/records/entity_type'
import { isTouchedBy, type RecordChangesBloc } from '../blocs/record_changes_bloc'

/** One record or activity, for its page. It loads again when it was changed. */
export abstract class DetailsBloc<Data> extends RequestBloc<Data> {
  abstract readonly kind: EntityType
  abstract readonly id: number
  /** The user may have deleted it or made somebody else its owner: whoever can't see it any more then has not lost it. */
  mayBeGone = false

  constructor(private readonly changes: RecordChangesBloc) {
    super()
  }

  protected abstract load(): Promise<Data>

  override start(): void {
    this.follow(this.changes, (change) => {
      const isOther = change?.kind === this.kind && change.id !== this.id
      const isTouched = (isTouchedBy(this.kind, change) && !isOther) || change?.event === 'completed'
      if (this.state.kind === 'Default') this.getDetails()
      else if (change?.kind === this.kind && !isOther && change.event === 'deleted') this.#giveUp()
      else if (isTouched) this.getDetails()
    })
  }

  #giveUp(): void {
    this.mayBeGone = true
    this.emit(UiState.Error(new ContentNotFoundException(404)))
  }

  /** The old values stay on show until the new ones are there, and if these don't come. */
  getDetails(): Promise<void> {
    return this.refresh(async () => {
      try {
        return await this.load()
      } catch (error) {
        // Nothing can be done with a record that is gone.
        if (error instanceof ContentNotFoundException) this.emit(UiState.Error(error))
        throw error
      }
    })
  }
}
