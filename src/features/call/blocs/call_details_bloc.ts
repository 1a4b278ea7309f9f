import type { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { DetailsBloc } from '../../../common/record/details_bloc'
import type { Call } from '../../../data/calls/call'
import { CallRepository } from '../../../data/calls/call_repository'
import type { RecordKind } from '../../../data/records/records_repository'

/** One call, for its page. */
export class CallDetailsBloc extends DetailsBloc<Call> {
  readonly kind = 'call'
  readonly #repository = new CallRepository()

  constructor(
    readonly id: number,
    private readonly relatedToType: RecordKind,
    changes: RecordChangesBloc,
  ) {
    super(changes)
  }

  protected load(): Promise<Call> {
    return this.#repository.getDetails(this.id, this.relatedToType)
  }
}
