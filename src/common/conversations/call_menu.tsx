import { Provide, useBlocState, useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import type { Call } from '../../data/calls/call'
import { CallRepository } from '../../data/calls/call_repository'
import { findPhoneEntry } from '../../data/calls/phone_entries'
import { S } from '../../texts/l10n'
import { openNoteEditor } from '../activities/open_note_editor'
import { DeletionBloc } from '../blocs/deletion_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { OptionsMenu } from '../custom_widgets/options_menu'
import { useDeletion } from '../custom_widgets/use_deletion'
import type { CalledPeopleBloc } from './called_people_bloc'

interface Props {
  call: Call
  people: CalledPeopleBloc
  /** Whether notes can be added from here. */
  hasNotes?: boolean
}

/** Edits or deletes a call, as far as the user may. */
export function CallMenu(props: Props) {
  return (
    <Provide blocs={(find) => [new DeletionBloc('call', new CallRepository(), find(RecordChangesBloc))]}>
      <Menu {...props} />
    </Provide>
  )
}

function Menu({ call, people, hasNotes = false }: Props) {
  const { id } = call
  useBlocState(people)
  const hasKnownNumber = findPhoneEntry(people.getPhoneNumbersOf(call), call.phoneNumber) !== undefined
  const mayDelete = useMayDelete(call)
  const remove = useDeletion(QUESTION, S.editCallLogForm_message_successDelete)

  const options = [
    {
      text: S.callMenu_menuOption_edit,
      onChosen: () => navigator.open('home/call_form', { people, id }),
      isOffered: hasKnownNumber,
    },
    {
      text: S.callMenu_menuOption_associateWithDeal,
      onChosen: () => navigator.open('home/call_form', { people, id, isAssociating: true }),
      isOffered: hasKnownNumber && people.record.kind === 'contact',
    },
    {
      text: S.callMenu_menuOption_addNote,
      onChosen: () => openNoteEditor({ kind: 'call', id }),
      isOffered: hasKnownNumber && hasNotes,
    },
    { text: S.callMenu_menuOption_delete, onChosen: () => remove(id), isOffered: mayDelete },
  ]
  return <OptionsMenu label={S.callMenu_button_options} options={options} />
}

const QUESTION = {
  title: S.alertDialog_title,
  message: S.alertDialog_message,
  positiveButtonLabel: S.alertDialog_label_delete,
  positiveButtonColor: 'var(--invalid)',
  negativeButtonLabel: S.alertDialog_label_cancel,
}

function useMayDelete({ owner, createdBy }: Call): boolean {
  const permissions = useWatched(PermissionsBloc)
  const user = useWatched(UserBloc)
  const userId = user.getUserId()
  const isOwned = userId !== undefined && [owner?.id, createdBy?.id].includes(userId)
  return permissions.mayDelete('call', isOwned)
}
