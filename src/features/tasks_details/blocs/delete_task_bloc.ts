import type { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { TasksRepository } from '../../../data/activities/tasks_repository'
import { unlessGone } from '../../../data/network/exceptions'

/** Deletes a task, and tells all that show it. */
export class DeleteTaskBloc extends RequestBloc<void> {
  readonly #repository = new TasksRepository()

  constructor(private readonly changes: RecordChangesBloc) {
    super()
  }

  deleteTask(id: number): Promise<void> {
    return this.request(async () => {
      await this.#repository.deleteTask(id).catch(unlessGone)
      this.changes.announce({ kind: 'task', id, event: 'deleted' })
    })
  }
}
