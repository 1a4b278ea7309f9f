import { RequestBloc } from '../../core/bloc/request_bloc'
import type { RecordChange, RecordChangesBloc } from './record_changes_bloc'

/** Data that changes of records make out of date. */
export abstract class FollowedDataBloc<Data> extends RequestBloc<Data> {
  /** The last change before this was stopped. */
  #heard?: RecordChange

  constructor(protected readonly changes: RecordChangesBloc) {
    super()
  }

  /** Loads at once, but on return from another pane only if there were changes meanwhile. Then hands on each new change. */
  protected followChanges(load: () => void, onChange: (change: RecordChange) => void): void {
    const last = this.changes.state
    if (this.state.kind === 'Default' || last !== this.#heard) load()
    this.follow(this.changes, (change) => change && change !== last && onChange(change))
  }

  override stop(): void {
    this.#heard = this.changes.state
    super.stop()
  }
}
