import { navigator } from '../../core/navigation/navigator'
import { formatDate } from '../../core/utils/dates'
import type { Task } from '../../data/activities/tasks_repository'
import { S } from '../../texts/l10n'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { OptionsMenu } from '../custom_widgets/options_menu'
import styles from './task_card.module.css'
import { getPriorityColor, isCompleted, TaskStatusIcon, useDueColor } from './task_parts'
import { useTaskCompletion } from './use_task_completion'

interface Props {
  task: Task
  /** Whether the user may edit and complete it from here. */
  isEditable: boolean
  /** One of a list, or one of the cards that a record's page shows side by side. */
  look: 'feed' | 'card'
}

/** A task as the page of a record shows it. */
export function TaskCard({ task, isEditable, look }: Props) {
  const { id, name, type, priority, assignedTo, dueByTime } = task
  const dueColor = useDueColor(task)
  return (
    <article aria-label={name || `#${id}`} className={styles.card} data-look={look}>
      <button type="button" onClick={() => navigator.open('home/task_details', { id, name })}>
        <TaskStatusIcon task={task} />
        <span className={styles.lines}>
          <span className={styles.head} data-menu={isEditable}>
            <small>{S.task_item_label_type(type)}</small>
            {priority && (
              <small className={styles.priority} style={{ color: getPriorityColor(task) }}>
                {S.task_item_label_priority(priority)}
              </small>
            )}
          </span>
          <strong>{name}</strong>
          <small>{S.task_item_label_assigned_to(assignedTo)}</small>
          <small style={{ color: dueColor }}>
            {S.task_item_label_due_date(formatDate(dueByTime, 'dd MMM, hh:mm a'))}
          </small>
        </span>
      </button>
      {isEditable && <TaskOptions task={task} look={look} />}
    </article>
  )
}

function TaskOptions({ task, look }: Pick<Props, 'task' | 'look'>) {
  const { id } = task
  const { isCompleting, complete } = useTaskCompletion(
    id,
    look === 'card' ? S.task_message_completed : undefined,
  )
  const edit = {
    text: S.task_item_menuItem_edit,
    onChosen: () => navigator.open('home/entity_form', { kind: 'task', id }),
  }
  const markAsCompleted = { text: S.task_item_button_mark_as_completed, onChosen: complete }
  return (
    <div className={styles.options}>
      {isCompleting ? (
        <CircularProgress size={24} />
      ) : (
        <OptionsMenu
          label={S.task_item_button_options}
          options={isCompleted(task) ? [edit] : [edit, markAsCompleted]}
        />
      )}
    </div>
  )
}
