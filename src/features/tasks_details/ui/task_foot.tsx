import { useTaskCompletion } from '../../../common/activities/task_completion'
import { isCompleted } from '../../../common/activities/task_parts'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { AddButton } from '../../../common/custom_widgets/add_button'
import { openNoteEditor } from '../../../common/custom_widgets/create_note/open_note_editor'
import { Icon } from '../../../common/custom_widgets/icon'
import foot from '../../../common/details/details_foot.module.css'
import { RecordDetailsBloc } from '../../../common/details/record_details_bloc'
import { AddIcon, ChosenIcon } from '../../../common/res/icons'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import styles from './task_foot.module.css'

interface Props {
  status: string
  /** Whether the task's notes are on show. */
  isAtNotes: boolean
}

/** Adds a note and completes the task. Who may not write notes on tasks has neither. */
export function TaskFoot({ status, isAtNotes }: Props) {
  const route = useRoute()
  const task = useBloc(RecordDetailsBloc)
  useBlocState(useBloc(PermissionsBloc))
  const { isCompleting, complete } = useTaskCompletion(task.id, S.task_message_completed)
  const rights = task.getRights()
  if (!rights.mayAddNotes()) return

  async function completeAndClose() {
    if (await complete()) route.close()
  }

  return (
    <footer className={foot.foot}>
      {isAtNotes ? (
        <div className={foot.bar}>
          <button type="button" onClick={() => openNoteEditor(task.getReference())}>
            <span className={styles.addNote}>
              <Icon shape={AddIcon} size={12} />
              {S.taskDetail_label_addNewNote}
            </span>
          </button>
        </div>
      ) : (
        <div />
      )}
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
