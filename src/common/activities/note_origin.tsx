import { useClock } from '../../core/utils/clock'
import { getVerboseDateTimeRepresentation } from '../../core/utils/dates'
import type { NotesListItem } from '../../data/activities/notes_repository'
import { S } from '../../texts/l10n'

/** Says when a note was written and by whom, as far as that is known. */
export function NoteOrigin({ note: { createdAt, createdBy } }: { note: NotesListItem }) {
  // "Today" becomes "Yesterday" while the note is looked at.
  const createdOn = useClock(() => getVerboseDateTimeRepresentation(createdAt))
  return (
    <>
      {createdAt && <small>{S.noteItem_label_createdAt(createdOn)}</small>}
      {createdBy && <small>{S.noteItem_label_createdBy(createdBy)}</small>}
    </>
  )
}
