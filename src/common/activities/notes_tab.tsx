import { useState } from 'react'
import { Provide, useBloc, useWatched } from '../../core/bloc/provide'
import { same } from '../../core/utils/same'
import type { PagedNotesRecord } from '../../data/activities/notes_repository'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { FeedRows } from './feed_rows'
import { ListItemNote } from './list_item_note'
import { NotesBloc } from './notes_bloc'

/** The notes on a record, for a page of `DetailTabsLayout`. */
export function NotesTab({ record: { kind, id } }: { record: PagedNotesRecord }) {
  return (
    <Provide blocs={() => [new NotesBloc({ kind, id })]}>
      <Notes kind={kind} id={id} />
    </Provide>
  )
}

function Notes(record: PagedNotesRecord) {
  const labels = useWatched(EntityLabelsBloc)
  const label = labels.getLabel(record.kind).toLowerCase()
  /** The list draws only the rows near the view: these come back as the user has left them. */
  const [unfolded] = useState(() => new Set<number>())
  return (
    <FeedRows
      kind="note"
      rows={useBloc(NotesBloc)}
      comesFirst={({ addedTo }) => same(addedTo, record)}
      label={S.activityFeedTab_label_notes}
      empty={{
        title: S.notesListing_label_noNotesFound,
        message: S.notesListing_label_noNotesMessage(label),
      }}
    >
      {(note) => <ListItemNote key={note.id} note={note} unfolded={unfolded} />}
    </FeedRows>
  )
}
