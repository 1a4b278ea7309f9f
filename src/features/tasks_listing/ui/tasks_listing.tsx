import type { ReactNode } from 'react'
import {
  getPriorityColor,
  isCompleted,
  TaskStatusIcon,
  useDueColor,
} from '../../../common/activities/task_parts'
import { useTaskCompletion } from '../../../common/activities/use_task_completion'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { useWatched } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { useClock } from '../../../core/utils/clock'
import { formatDate, toDateTime } from '../../../core/utils/dates'
import { getDuration } from '../../../core/utils/durations'
import {
  type Task,
  type TaskResponse,
  TasksRepository,
  toTask,
} from '../../../data/activities/tasks_repository'
import { S } from '../../../texts/l10n'
import styles from './tasks_listing.module.css'

export default function TasksListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={TASKS} menu={menu} />
}

const TASKS: Listing<TaskResponse, Task> = {
  kind: 'task',
  repository: new TasksRepository(),
  hasSmartLists: false,
  firstSort: { by: 'dueDate', order: 'asc' },
  toRow: toTask,
  getRowName: ({ id, name }) => name || `#${id}`,
  lines: 2,
  drawRow: (task) => <TaskLines task={task} />,
  Mark: CompletionMark,
  screen: 'home/task_details',
  add: () => navigator.open('home/entity_form', { kind: 'task' }),
}

function TaskLines({ task }: { task: Task }) {
  const { name, priority, assignedTo, dueByTime } = task
  const dueText = useClock(() => getDueText(dueByTime))
  const dueColor = useDueColor(task)
  return (
    <span className={styles.lines}>
      <span>
        <strong data-completed={isCompleted(task)}>{name}</strong>
        {priority && (
          <small className={styles.priority} style={{ color: getPriorityColor(task) }}>
            <span role="img" aria-label={S.task_item_label_priority(priority)} />
            {priority.toLowerCase() === 'high' && priority.toUpperCase()}
          </small>
        )}
      </span>
      <span>
        <small className={styles.assignee}>{assignedTo}</small>
        <small style={{ color: dueColor }}>{dueText}</small>
      </span>
    </span>
  )
}

/** Later today, the time that is left; on any other day, the date. */
function getDueText(dueByTime?: number): string {
  const due = toDateTime(dueByTime)
  const now = Temporal.Now.zonedDateTimeISO()
  const isLaterToday = due?.toPlainDate().equals(now.toPlainDate()) && dueByTime && dueByTime >= Date.now()
  return due && isLaterToday
    ? S.task_item_label_due_in(getDuration(now, due))
    : formatDate(due, 'dd MMM yyyy, hh:mm a')
}

/** Says how far a task has come. A tap completes it. */
function CompletionMark({ row: task }: { row: Task }) {
  const permissions = useWatched(PermissionsBloc)
  const { isCompleting, complete } = useTaskCompletion(task.id, S.task_item_message_completed)
  if (!permissions.hasUpdateAccess('task') || !task.recordActions?.update)
    return <span className={styles.mark} />
  const isInert = isCompleting || isCompleted(task)
  return (
    // Stays a button, or the focus would go with it.
    <button
      type="button"
      className={styles.mark}
      aria-label={isInert ? undefined : S.task_item_button_mark_as_completed}
      aria-disabled={isInert}
      onClick={isInert ? undefined : complete}
    >
      {isCompleting ? <CircularProgress size={24} /> : <TaskStatusIcon task={task} />}
    </button>
  )
}
