import { useTaskCompletion } from '../../../common/activities/use_task_completion'
import { DeletionBloc } from '../../../common/blocs/deletion_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { OptionsMenu } from '../../../common/custom_widgets/options_menu'
import { useDeletion } from '../../../common/custom_widgets/use_deletion'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { Provide, useBloc, useWatched } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { TasksRepository } from '../../../data/activities/tasks_repository'
import { S } from '../../../texts/l10n'

/** Edits or deletes the task, as far as the user may. */
export function TaskMenu() {
  return (
    <Provide blocs={(find) => [new DeletionBloc('task', new TasksRepository(), find(RecordChangesBloc))]}>
      <Menu />
    </Provide>
  )
}

function Menu() {
  const task = useBloc(RecordDetailsBloc)
  const rights = useRights(task)
  const remove = useDeletion(QUESTION, S.taskDetail_message_deleted)
  const { isCompleting } = useTaskCompletion(task.id)

  async function edit() {
    if (await navigator.open('home/entity_form', { kind: 'task', id: task.id })) task.mayBeGone = true
  }

  const options = [
    { text: S.taskDetail_menuOption_edit_task, onChosen: edit, isOffered: rights.mayEdit },
    { text: S.formField_menuItem_delete, onChosen: () => remove(task.id), isOffered: rights.mayDelete },
  ]
  // A form that opens now would hold the old status, and send it.
  return !isCompleting && <OptionsMenu label={S.task_item_button_options} options={options} />
}

const QUESTION = {
  title: S.formField_menuItem_delete,
  message: S.taskDetail_deleteAlert_message,
  positiveButtonLabel: S.updateMeetingAlert_buttonLabel_delete,
  positiveButtonColor: 'var(--invalid)',
  negativeButtonLabel: S.updateMeetingAlert_buttonLabel_cancel,
}

/**
 * Editing needs the task's own consent, except where the user may edit everybody's tasks and this is somebody else's.
 * Deleting never needs it.
 */
function useRights(task: RecordDetailsBloc) {
  const permissions = useWatched(PermissionsBloc)
  useWatched(UserBloc)
  const isOwned = task.isOwned()
  return {
    mayEdit: task.getRights().hasUpdateAccess() || (!isOwned && permissions.updateAllAccess('task')),
    mayDelete: permissions.mayDelete('task', isOwned),
  }
}
