import type { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { DetailsBloc } from '../../../common/record/details_bloc'
import type { Meeting } from '../../../data/activities/meeting'
import { MeetingsRepository } from '../../../data/activities/meetings_repository'

/** One meeting, for its page. */
export class MeetingDetailsBloc extends DetailsBloc<Meeting> {
  readonly kind = 'meeting'
  readonly #repository = new MeetingsRepository()

  constructor(
    readonly id: number,
    changes: RecordChangesBloc,
  ) {
    super(changes)
  }

  protected load(): Promise<Meeting> {
    return this.#repository.getDetails(this.id)
  }
}
