/*
 * Lists the notes on a call and lets those with the permission delete them. Every note gets a
 * DeleteNoteBloc of its own, so the progress or failure of one deletion leaves the other notes
 * alone. CallNote follows that bloc: a spinner takes the place of the menu while the deletion
 * runs, a failure is told in a toast, and success takes the note off the page without loading the
 * call again.
 */
import { ListItemNote } from '../../../common/activities/list_item_note'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { useFailureToast } from '../../../common/common_error_handler'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { OptionsMenu } from '../../../common/custom_widgets/options_menu'
import { InfoSection } from '../../../common/info/info_section'
import { NoteIcon } from '../../../common/res/icons'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { type NotesListItem, toNotesListItem } from '../../../data/activities/notes_repository'
import type { Call } from '../../../data/calls/call'
import { S } from '../../../texts/l10n'
import { DeleteNoteBloc } from '../blocs/delete_note_bloc'
import styles from './call_notes.module.css'

/** The notes on a call. Whoever may delete notes has a menu on each. */
export function CallNotes({ call: { id, notes } }: { call: Call }) {
  const permissions = useWatched(PermissionsBloc)
  const mayDelete = permissions.hasDeletePermission('note')
  // Without notes, the heading is left out too. The return has to stay below the hook, which must
  // run on every render.
  if (!notes.length) return
  return (
    <InfoSection heading={S.sectionHeader_label_notesAdded} icon={NoteIcon}>
      <div className={styles.notes}>
        {notes.map((note) => (
          <Provide key={note.id} blocs={(find) => [new DeleteNoteBloc(id, note.id, find(RecordChangesBloc))]}>
            <CallNote note={toNotesListItem(note)} mayDelete={mayDelete} />
          </Provide>
        ))}
      </div>
    </InfoSection>
  )
}

/** Each follows its own deletion. */
function CallNote({ note, mayDelete }: { note: NotesListItem; mayDelete: boolean }) {
  const deletion = useBloc(DeleteNoteBloc)
  const outcome = useBlocState(deletion)
  useFailureToast(outcome)
  // The call may need some time to load without it.
  if (outcome.kind === 'Success') return
  // After a failure the outcome is no longer Progress, so the menu comes back and the deletion can
  // be tried again.
  const menu =
    outcome.kind === 'Progress' ? (
      <CircularProgress size={24} />
    ) : (
      <OptionsMenu
        label={S.callNoteMenu_button_options}
        options={[{ text: S.formField_menuItem_delete, onChosen: () => deletion.deleteNote() }]}
      />
    )
  return <ListItemNote note={note} menu={mayDelete && menu} />
}
