import { RequestBloc } from '../../core/bloc/request_bloc'
import { MeetingsRepository } from '../../data/activities/meetings_repository'
import { unlessGone } from '../../data/network/exceptions'
import type { RecordChangesBloc } from '../blocs/record_changes_bloc'

/**
 * Cancels or deletes a meeting, and tells all that show it. After a failure, too: the reply alone may be lost, or somebody
 * else was faster.
 */
export class UpdateMeetingBloc extends RequestBloc<void> {
  readonly #repository = new MeetingsRepository()

  constructor(private readonly changes: RecordChangesBloc) {
    super()
  }

  cancelMeeting(id: number): Promise<void> {
    const announce = () => this.changes.announce({ kind: 'meeting', id })
    return this.request(() => this.#repository.cancel(id).finally(announce))
  }

  deleteMeeting(id: number): Promise<void> {
    return this.request(async () => {
      try {
        await this.#repository.delete(id).catch(unlessGone)
        this.changes.announce({ kind: 'meeting', id, event: 'deleted' })
      } catch (error) {
        this.changes.announce({ kind: 'meeting', id })
        throw error
      }
    })
  }
}
