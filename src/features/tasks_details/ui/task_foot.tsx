import { AddNoteBar } from '../../../common/activities/add_note_bar'
import { isCompleted } from '../../../common/activities/task_parts'
import { useTaskCompletion } from '../../../common/activities/use_task_completion'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { AddButton } from '../../../common/custom_widgets/add_button'
import foot from '../../../common/custom_widgets/foot.module.css'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { ChosenIcon } from '../../../common/res/icons'
import { useBloc, useWatched } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'

interface Props {
  status: string
  /** Whether the task's notes are on show. */
  isAtNotes: boolean
}

/** Adds a note and completes the task. Who may not write notes on tasks has neither. */
export function TaskFoot({ status, isAtNotes }: Props) {
  const route = useRoute()
  const task = useBloc(RecordDetailsBloc)
  useWatched(PermissionsBloc)
  const { isCompleting, complete } = useTaskCompletion(task.id, S.task_message_completed)
  const rights = task.getRights()
  if (!rights.mayAddNotes()) return

  async function completeAndClose() {
    if (await complete()) route.close()
  }

  return (
    <footer className={foot.foot}>
      {isAtNotes ? <AddNoteBar subject={task.getReference()} /> : <div />}
      {!isCompleted({ status }) && rights.hasUpdateAccess() && (
        <AddButton
          icon={ChosenIcon}
          label={S.task_item_button_mark_as_completed}
          hasBar={isAtNotes}
          isBusy={isCompleting}
          onPressed={completeAndClose}
        />
      )}
    </footer>
  )
}
