import type { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { MeetingsRepository, type RsvpUpdate } from '../../../data/activities/meetings_repository'

/** Answers an invitation. While that is on its way, and after it was done, another answer does nothing. */
export class UpdateRsvpBloc extends RequestBloc<void> {
  readonly #repository = new MeetingsRepository()

  constructor(private readonly changes: RecordChangesBloc) {
    super()
  }

  updateRsvp(update: RsvpUpdate): Promise<void> {
    // After a failure, too: the reply alone may be lost.
    const announce = () => this.changes.announce({ kind: 'meeting', id: update.meetingId })
    return this.requestOnce(() => this.#repository.updateRsvp(update).finally(announce))
  }
}
