import { useClock } from '../../core/utils/clock'
import type { Task } from '../../data/activities/tasks_repository'
import { toTaskStatus } from '../../data/activities/tasks_repository'
import { Icon } from '../custom_widgets/icon'
import { CompletedTaskIcon, OpenTaskIcon, TaskInProgressIcon } from '../res/icons'

// What the rows and cards of tasks share.

const RED = '#e15554'
const ORANGE = '#f79824'
const GREY = 'var(--label)'

const PRIORITY_COLORS: Partial<Record<string, string>> = { high: RED, medium: ORANGE, normal: ORANGE }

export const getPriorityColor = ({ priority }: Task): string =>
  PRIORITY_COLORS[priority.toLowerCase()] ?? GREY

export const isCompleted = ({ status }: Pick<Task, 'status'>): boolean => toTaskStatus(status) === 'completed'

const STATUS_ICONS = {
  open: { shape: OpenTaskIcon, color: GREY },
  completed: { shape: CompletedTaskIcon, color: 'var(--valid)' },
}
const IN_PROGRESS = { shape: TaskInProgressIcon, color: ORANGE }

export function TaskStatusIcon({ task }: { task: Task }) {
  const status = toTaskStatus(task.status)
  const icon = status === 'open' || status === 'completed' ? STATUS_ICONS[status] : IN_PROGRESS
  return <Icon {...icon} size={24} label={task.status} />
}

/** Turns red when the time has come, also while it is looked at. */
export const useDueColor = ({ dueByTime = 0 }: Task): string =>
  useClock(() => (dueByTime <= Date.now() ? RED : GREY))
