import { PagedBloc } from '../../core/bloc/paged_bloc'
import { Provide, useBloc, useWatched } from '../../core/bloc/provide'
import { type Task, TasksRepository, toTask } from '../../data/activities/tasks_repository'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { OptionsMenu } from '../custom_widgets/options_menu'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { FilterIcon } from '../res/icons'
import { FeedRows } from './feed_rows'
import { TaskCard } from './task_card'
import { mayEditFeedTasks } from './task_rights'
import styles from './tasks_tab.module.css'

/** The filters for the tasks of a record, in the order of the menu. */
const FILTERS = {
  all: S.taskFilter_label_all,
  overdue: S.taskFilter_label_overdue,
  pending: S.taskFilter_label_pending,
  completed: S.taskFilter_label_completed,
}

type Status = keyof typeof FILTERS

export interface TasksTabProps {
  /** Selects the tasks. */
  status: Status
}

/** The tasks of the record that this is part of. */
export function TasksTab({ status }: TasksTabProps) {
  const { kind, id } = useBloc(RecordDetailsBloc)
  return (
    <Provide per={status} blocs={() => [new TasksBloc({ kind, id, status })]}>
      <Tasks title={S.tasksListing_label_selectedFilterTitle(FILTERS[status])} />
    </Provide>
  )
}

function Tasks({ title }: { title: string }) {
  const permissions = useWatched(PermissionsBloc)
  useWatched(UserBloc)
  const isEditable = mayEditFeedTasks(useBloc(RecordDetailsBloc), permissions)
  return (
    <div className={styles.tab}>
      <h3>{title}</h3>
      <FeedRows
        kind="task"
        rows={useBloc(TasksBloc)}
        label={title}
        empty={{ title: S.tasksListing_label_noTasksFound }}
      >
        {(task) => <TaskCard key={task.id} task={task} isEditable={isEditable} look="feed" />}
      </FeedRows>
    </div>
  )
}

interface FilterProps extends TasksTabProps {
  onChosen: (status: Status) => void
}

export function TaskFilter({ status, onChosen }: FilterProps) {
  const statuses = Object.keys(FILTERS) as Status[]
  return (
    <OptionsMenu
      label={S.homeScreen_filters_filter}
      icon={FilterIcon}
      options={statuses.map((one) => ({
        text: FILTERS[one],
        isChosen: one === status,
        onChosen: () => onChosen(one),
      }))}
    />
  )
}

class TasksBloc extends PagedBloc<Task> {
  protected readonly pageSize = 20
  readonly #repository = new TasksRepository()

  constructor(private readonly related: Parameters<TasksRepository['getRelatedTasks']>[0]) {
    super()
  }

  protected async fetchPage(page: number, size: number) {
    const { content, metaData, last, totalElements } = await this.#repository.getRelatedTasks({
      ...this.related,
      page,
      size,
    })
    return { rows: content.map((task) => toTask(task, metaData)), isLast: last, total: totalElements }
  }
}
