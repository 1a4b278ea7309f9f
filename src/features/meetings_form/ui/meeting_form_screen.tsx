import { UpdateMeetingBloc } from '../../../common/activities/update_meeting_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { StandardPicklistsBloc } from '../../../common/blocs/standard_picklists_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { type DraftField, DraftFields } from '../../../common/form/draft_fields'
import { FormScreen, LoadedForm } from '../../../common/form/form_screen'
import { SaveEntityBloc } from '../../../common/form/save_entity_bloc'
import { Provide, useBloc, useWatched } from '../../../core/bloc/provide'
import { capitalize } from '../../../core/utils/strings'
import { ToastUtils } from '../../../core/utils/toasts'
import type { MeetingDraft } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'
import { type InvitedRecord, MeetingFormBloc } from '../blocs/meeting_form_bloc'
import { requestsOf } from '../blocs/meeting_requests'
import { CancelMeetingButton } from './cancel_meeting_button'
import { InternalsButton } from './internals_button'
import { SECTIONS } from './meeting_fields'

export const entrance = 'form'

interface Props {
  /** Of the meeting to edit; without one, the form adds a new meeting. */
  id?: number
  /** Who is invited to a new meeting, which is about them. */
  relatedTo?: InvitedRecord
}

/** Adds, edits or reschedules a meeting. */
export default function MeetingFormScreen({ id, relatedTo }: Props) {
  return (
    <Provide
      blocs={(find) => {
        const meeting = { kind: 'meeting', id } as const
        const addedTo = relatedTo && { kind: relatedTo.kind, id: relatedTo.id }
        const changes = find(RecordChangesBloc)
        return [
          new MeetingFormBloc(meeting, find(StandardPicklistsBloc), relatedTo),
          new SaveEntityBloc(requestsOf(id, find(UserBloc)), { ...meeting, addedTo }, changes),
          new UpdateMeetingBloc(changes),
        ]
      }}
    >
      <Form />
    </Provide>
  )
}

function Form() {
  const form = useWatched(MeetingFormBloc)
  const { record, meeting } = form
  const isNew = record.id === undefined
  return (
    <FormScreen
      title={isNew ? S.meetingFormScreen_label_addMeeting : capitalize(S.editMeeting_menuOption_edit)}
      buttons={meeting && <InternalsButton meeting={meeting} />}
    >
      <LoadedForm source={form} record={record} onLoadAgain={() => form.getMeeting()}>
        {() => <Fields />}
      </LoadedForm>
    </FormScreen>
  )
}

function Fields() {
  const form = useBloc(MeetingFormBloc)
  const labels = useBloc(EntityLabelsBloc)

  /** The listing may show a new one far below. */
  function tell() {
    const message = S.taskForm_label_successMessage(labels.getLabel('meeting'))
    if (!form.meeting) ToastUtils.showCustomToast({ message, toastStatus: 'VALID' })
  }

  function getError({ name, check, isCheckedAtOnce }: DraftField<MeetingDraft>, draft: MeetingDraft) {
    if (name === 'timezone' && form.awaitsTimezone()) return
    // An edit that leaves the time alone may save one that is past.
    if (!isCheckedAtOnce || form.isMoved()) return check?.(draft)
  }

  return (
    <DraftFields
      form={form}
      sections={SECTIONS}
      getError={getError}
      getDraft={() => form.getDraft()}
      onSaved={tell}
      leading={form.meeting && <CancelMeetingButton meeting={form.meeting} />}
    />
  )
}
