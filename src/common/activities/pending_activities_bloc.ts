import { RequestBloc } from '../../core/bloc/request_bloc'
import { type Task, TasksRepository, toTask } from '../../data/activities/tasks_repository'
import type { EntityType } from '../../data/records/entity_type'
import type { RecordChangesBloc } from '../blocs/record_changes_bloc'

/** The tasks of a record that are not completed yet: the first 20, the soonest due first. */
export class PendingActivitiesBloc extends RequestBloc<Task[]> {
  readonly #repository = new TasksRepository()

  constructor(
    private readonly record: { kind: EntityType; id: number },
    private readonly changes: RecordChangesBloc,
  ) {
    super()
  }

  override start(): void {
    this.follow(this.changes, (change) => {
      if (this.state.kind === 'Default' || change?.kind === 'task') this.getPendingTasks()
    })
    this.follow(this.changes.found, (change) => change?.kind === 'task' && this.getPendingTasks())
  }

  getPendingTasks(): Promise<void> {
    return this.refresh(async () => {
      const { content, metaData } = await this.#repository.getRelatedTasks({
        ...this.record,
        status: 'pending',
      })
      return content
        .filter(({ id }) => !this.changes.getEvent('task', id))
        .map((task) => toTask(task, metaData))
    })
  }
}
