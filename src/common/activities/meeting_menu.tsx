import { useEffect } from 'react'
import { Provide, useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { capitalize } from '../../core/utils/strings'
import { isOrganiser, type Meeting } from '../../data/activities/meeting'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { useFailureToast } from '../common_error_handler'
import { confirm } from '../custom_widgets/confirmation_alert'
import { OptionsMenu } from '../custom_widgets/options_menu'
import { useProgressDialog } from '../custom_widgets/progress_dialog'
import { UpdateMeetingBloc } from './update_meeting_bloc'

interface Props {
  meeting: Meeting
  /** Called when the meeting was cancelled from this menu. */
  onCancelled?: () => void
}

/** Edits, cancels or deletes a meeting, as far as the user may. */
export function MeetingMenu(props: Props) {
  return (
    <Provide blocs={(find) => [new UpdateMeetingBloc(find(RecordChangesBloc))]}>
      <Menu {...props} />
    </Provide>
  )
}

function Menu({ meeting, onCancelled }: Props) {
  const { id, title } = meeting
  const { mayEdit, mayDelete } = useRights(meeting)
  const update = useBloc(UpdateMeetingBloc)
  const outcome = useBlocState(update)
  useFailureToast(outcome)
  useProgressDialog(outcome)

  const edit = () => navigator.open('home/meeting_form', { id })

  async function cancel() {
    if (!(await confirm({ message: S.cancelMeetingAlert_message_cancel(title) }))) return
    await update.cancelMeeting(id)
    if (update.state.kind === 'Success') onCancelled?.()
  }

  async function remove() {
    if (await confirm({ ...DELETION, message: S.deleteMeetingAlert_message_delete(title) })) update.delete(id)
  }

  const options = [
    { text: S.editMeeting_menuOption_edit, onChosen: edit, isOffered: mayEdit },
    { text: S.editMeeting_menuOption_reschedule, onChosen: edit, isOffered: mayEdit },
    { text: S.editMeeting_menuOption_cancel, onChosen: cancel, isOffered: mayEdit },
    { text: S.editMeeting_menuOption_delete, onChosen: remove, isOffered: mayDelete },
  ]
  return <OptionsMenu label={S.meetingItem_button_options} options={options} />
}

const DELETION = {
  title: capitalize(S.editMeeting_menuOption_delete),
  positiveButtonLabel: S.updateMeetingAlert_buttonLabel_delete,
  positiveButtonColor: 'var(--invalid)',
  negativeButtonLabel: S.updateMeetingAlert_buttonLabel_cancel,
}

function useRights(meeting: Meeting) {
  const permissions = useWatched(PermissionsBloc)
  const user = useWatched(UserBloc)
  useEffect(() => {
    // The start may have failed to load the profile.
    user.getUserData()
  }, [user])
  const isOwned = isOrganiser(meeting, user.getUserId())
  return {
    mayEdit: isOwned && meeting.status !== 'cancelled',
    mayDelete: permissions.mayDelete('meeting', isOwned),
  }
}
