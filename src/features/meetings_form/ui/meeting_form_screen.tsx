import { useDeferredValue, useState } from 'react'
import { UpdateMeetingBloc } from '../../../common/activities/update_meeting_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { StandardPicklistsBloc } from '../../../common/blocs/standard_picklists_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { FieldPlace } from '../../../common/form/form_field'
import { enterField } from '../../../common/form/form_focus'
import { FormFields, FormScreen, FormSection, LoadedForm } from '../../../common/form/form_screen'
import { SaveEntityBloc } from '../../../common/form/save_entity_bloc'
import { SavingFooter } from '../../../common/form/saving_footer'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { capitalize } from '../../../core/utils/strings'
import { ToastUtils } from '../../../core/utils/toasts'
import type { MeetingDraft } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'
import { type InvitedRecord, MeetingFormBloc } from '../blocs/meeting_form_bloc'
import { requestsOf } from '../blocs/meeting_requests'
import { CancelMeetingButton } from './cancel_meeting_button'
import { InternalsButton } from './internals_button'
import { type MeetingField, SECTIONS } from './meeting_fields'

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
  const form = useBloc(MeetingFormBloc)
  useBlocState(form)
  const { record, meeting } = form
  const isNew = record.id === undefined
  return (
    <FormScreen
      title={isNew ? S.meetingFormScreen_label_addMeeting : capitalize(S.editMeeting_menuOption_edit)}
      buttons={meeting && <InternalsButton meeting={meeting} />}
    >
      <LoadedForm source={form} record={record} onLoadAgain={() => form.getMeeting()}>
        {(draft) => <Fields draft={draft} />}
      </LoadedForm>
    </FormScreen>
  )
}

function Fields({ draft }: { draft: MeetingDraft }) {
  const form = useBloc(MeetingFormBloc)
  const saving = useBloc(SaveEntityBloc)
  const labels = useBloc(EntityLabelsBloc)
  const [saves, setSaves] = useState(0)
  const isChecked = saves > 0
  // The first section can be used while the other is still drawn.
  const isWhole = useDeferredValue(true, false)
  const wrong = getWrong(form)

  function save() {
    // Draws the form again, even if nothing but the clock has changed since the last try.
    setSaves(saves + 1)
    if (!getWrong(form).length) saving.saveForm(() => form.getDraft())
  }

  /** The listing may show a new one far below. */
  function tell() {
    const message = S.taskForm_label_successMessage(labels.getLabel('meeting'))
    if (!form.meeting) ToastUtils.showCustomToast({ message, toastStatus: 'VALID' })
  }

  return (
    <FormFields
      footer={
        <SavingFooter
          hasChanged={form.hasChanged}
          errors={isChecked ? wrong : []}
          onErrorPicked={({ name }) => enterField(name)}
          onSave={save}
          onSaved={tell}
          leading={form.meeting && <CancelMeetingButton meeting={form.meeting} />}
        />
      }
    >
      {SECTIONS.slice(0, isWhole ? undefined : 1).map(({ heading, fields }) => (
        <FormSection key={heading} heading={heading}>
          {fields.map((field) => (
            <FieldPlace key={field.name} name={field.name}>
              {(isLeft) => (
                <field.Input
                  draft={draft}
                  onChanged={(values) => form.change(values)}
                  error={isChecked || isLeft || field.isTiming ? getError(field, form) : undefined}
                />
              )}
            </FieldPlace>
          ))}
        </FormSection>
      ))}
    </FormFields>
  )
}

const getWrong = (form: MeetingFormBloc) =>
  SECTIONS.flatMap(({ fields }) => fields).filter((field) => getError(field, form) !== undefined)

function getError({ name, check, isTiming }: MeetingField, form: MeetingFormBloc): string | undefined {
  if (name === 'timezone' && form.awaitsTimezone()) return
  return form.data && (!isTiming || form.isMoved()) ? check?.(form.data) : undefined
}
