import { ActivityInfo, ActivityInfos } from '../../../common/activities/activity_infos'
import { formatDate } from '../../../core/utils/dates'
import type { TaskDetailsResponse } from '../../../data/activities/tasks_repository'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'

// Two pages of a task with nothing but values.

export function GeneralInfo({ task }: { task: TaskDetailsResponse }) {
  const { metaData, description, dueDate, reminder } = task
  const named = (field: 'type' | 'status' | 'priority' | 'assignedTo') => nameOf(metaData, field, task[field])
  return (
    <ActivityInfos
      missing={S.field_label_emptyTextData}
      values={[
        [S.taskDetail_label_description, description],
        [S.taskDetail_label_type, named('type')],
        [S.taskDetail_label_status, named('status')],
        [S.taskDetail_label_priority, named('priority')],
        [S.taskDetail_label_dueDate, formatDate(dueDate, 'dd-MM-yyyy')],
        [S.taskDetail_label_dueTime, formatDate(dueDate, 'hh:mm a')],
        [S.taskDetail_label_reminder, S.taskDetail_reminders[reminder] ?? reminder],
        [S.taskDetail_label_assignedTo, named('assignedTo')],
      ]}
    />
  )
}

export function Internals({ task }: { task: TaskDetailsResponse }) {
  const { metaData, createdAt, updatedAt } = task
  const named = (field: 'createdBy' | 'updatedBy' | 'ownerId') => nameOf(metaData, field, task[field])
  return (
    <ActivityInfos
      missing="_"
      values={[
        [S.editMeeting_internalsTitle_createdBy, named('createdBy')],
        [S.editMeeting_internalsTitle_createdAt, formatDate(createdAt, MINUTE)],
        [S.editMeeting_internalsTitle_updatedBy, named('updatedBy')],
        [S.editMeeting_internalsTitle_updatedAt, formatDate(updatedAt, MINUTE)],
      ]}
    >
      <ActivityInfo label={S.taskDetail_label_owner} value={named('ownerId') ?? ''} />
    </ActivityInfos>
  )
}

const MINUTE = 'yyyy-MM-dd hh:mm a'
