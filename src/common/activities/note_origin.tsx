import { getVerboseDateTimeRepresentation } from '../../core/utils/dates'
import type { NotesListItem } from '../../data/activities/notes_repository'
import { S } from '../../texts/l10n'

/** Says when a note was written and by whom, as far as that is known. */
export function NoteOrigin({ note: { createdAt, createdBy } }: { note: NotesListItem }) {
  return (
    <>
      {createdAt && <small>{S.noteItem_label_createdAt(getVerboseDateTimeRepresentation(createdAt))}</small>}
      {createdBy && <small>{S.noteItem_label_createdBy(createdBy)}</small>}
    </>
  )
}
