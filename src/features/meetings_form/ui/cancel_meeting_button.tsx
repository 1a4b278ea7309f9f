import { useEffect } from 'react'
import { UpdateMeetingBloc } from '../../../common/activities/update_meeting_bloc'
import { useFailureToast } from '../../../common/common_error_handler'
import { Button } from '../../../common/custom_widgets/button'
import { confirm } from '../../../common/custom_widgets/confirmation_alert'
import { useProgressDialog } from '../../../common/custom_widgets/progress_dialog'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import type { Meeting } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'

/** Cancels the meeting and closes its form. What was typed there is not saved. */
export function CancelMeetingButton({ meeting: { id, title } }: { meeting: Meeting }) {
  const route = useRoute()
  const update = useBloc(UpdateMeetingBloc)
  const outcome = useBlocState(update)
  useFailureToast(outcome)
  useProgressDialog(outcome)
  useEffect(() => {
    if (outcome.kind === 'Success') route.close(true)
  }, [outcome, route])

  async function cancel() {
    if (await confirm({ message: S.cancelMeetingAlert_message_cancel(title) })) update.cancelMeeting(id)
  }

  return (
    <Button
      look="stroked"
      color="var(--invalid)"
      label={S.editMeeting_menuOption_cancel}
      onPressed={cancel}
    />
  )
}
