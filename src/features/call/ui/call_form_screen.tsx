/*
 * Shows the form in which a call is logged or edited; the presence of an id decides which. The
 * screen provides two blocs: the form with the draft, and the saving that gets its requests from
 * that form. Form hands the loading to LoadedForm, and Fields then draws the inputs for the kind
 * of the record and tells in a toast how the saving went.
 */
import { useEffect } from 'react'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import type { CalledPeopleBloc } from '../../../common/conversations/called_people_bloc'
import { DraftFields } from '../../../common/form/draft_fields'
import { enterField } from '../../../common/form/form_focus'
import { FormScreen, LoadedForm } from '../../../common/form/form_screen'
import { SaveEntityBloc } from '../../../common/form/save_entity_bloc'
import { Provide, useBloc, useWatched } from '../../../core/bloc/provide'
import { ToastUtils } from '../../../core/utils/toasts'
import { S } from '../../../texts/l10n'
import { CallFormBloc } from '../blocs/call_form_bloc'
import { requestsOf, type SavedCall } from '../blocs/call_requests'
import { getCallFields } from './call_fields'

export const entrance = 'form'

interface Props {
  /** Who can have been called, and the record on whose page the form was opened. */
  people: CalledPeopleBloc
  /** Of the call to edit; without one, the form logs a new call. */
  id?: number
  /** Whether the user begins with the deals that the call was about. */
  isAssociating?: boolean
}

/** Logs or edits a call. */
export default function CallFormScreen({ people, id, isAssociating = false }: Props) {
  return (
    <Provide
      blocs={(find) => {
        const call = { kind: 'call', id } as const
        // Made before the list of blocs, because the requests of the saving are built on this very
        // form.
        const form = new CallFormBloc(call, people)
        const { kind, id: recordId } = people.record
        // Only a new call is added to a record, the one on whose page the form was opened. An
        // edited call leaves this undefined.
        const addedTo = id === undefined ? { kind, id: recordId } : undefined
        return [
          form,
          new SaveEntityBloc(requestsOf(form, find(UserBloc)), { ...call, addedTo }, find(RecordChangesBloc)),
        ]
      }}
    >
      <Form isAssociating={isAssociating} />
    </Provide>
  )
}

function Form({ isAssociating }: { isAssociating: boolean }) {
  const form = useWatched(CallFormBloc)
  const isNew = form.record.id === undefined
  return (
    <FormScreen title={isNew ? S.logCallFormScreen_label_logCall : S.editCallLogForm_title}>
      <LoadedForm source={form} record={form.record} onLoadAgain={() => form.getCall()}>
        {() => <Fields isNew={isNew} isAssociating={isAssociating} />}
      </LoadedForm>
    </FormScreen>
  )
}

function Fields({ isNew, isAssociating }: { isNew: boolean; isAssociating: boolean }) {
  const form = useBloc(CallFormBloc)
  const saving = useBloc<SaveEntityBloc<SavedCall>>(SaveEntityBloc)
  const texts = isNew ? NEW : EDITED
  // This sits in Fields and not further up because the field can take the focus only once it is
  // rendered, which is after the call has loaded. The name is that of an entry in the field table,
  // and getCallFields gives that entry only for a contact.
  useEffect(() => {
    if (isAssociating) enterField('deals')
  }, [isAssociating])

  function tell() {
    // A call can be saved although its recording was not. That still counts as saved, but the user
    // gets another text, without the look of a success and for longer. If the saving has no data,
    // the call counts as whole.
    const isWhole = !(saving.data as SavedCall | undefined)?.isWithoutRecording
    ToastUtils.showCustomToast(
      isWhole
        ? { message: texts.saved, toastStatus: 'VALID' }
        : { message: texts.savedAlone, isShort: false },
    )
  }

  return (
    <DraftFields
      form={form}
      sections={[{ fields: getCallFields(form.people.record.kind) }]}
      // In a call that wasn't logged by hand, all that is checked is read-only: an error could not be mended.
      getError={({ check }, draft) => (draft.isManual ? check?.(draft) : undefined)}
      label={texts.button}
      onSaved={tell}
    />
  )
}

/**
 * This and the next set must have the same keys, since Fields takes one of them as a whole.
 */
const NEW = {
  button: S.logCallFormScreen_label_logCallButton,
  saved: S.logCallFormScreen_label_successToast,
  savedAlone: S.logCallForm_message_callRecordingUploadFail,
}
const EDITED = {
  button: S.editCallLogForm_label_save,
  saved: S.editCallLogForm_message_successEdit,
  savedAlone: S.editCallLogForm_message_callRecordingUploadFail,
}
