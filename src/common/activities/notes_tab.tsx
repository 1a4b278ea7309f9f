import { useRef, useState } from 'react'
import allDone from '../../../assets/images/art_blank_slate_pending_activities.svg'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { getVerboseDateTimeRepresentation } from '../../core/utils/dates'
import { same } from '../../core/utils/same'
import type { NotedRecord, NotesListItem } from '../../data/activities/notes_repository'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { BlankSlate } from '../custom_widgets/blank_slate'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { Icon } from '../custom_widgets/icon'
import { PagedList } from '../custom_widgets/paged_list'
import { ReadMoreText } from '../custom_widgets/read_more_text/read_more_text'
import { useFollowChanges } from '../listing/follow_changes'
import { NoteIcon } from '../res/icons'
import { NotesBloc } from './notes_bloc'
import styles from './notes_tab.module.css'

/** The notes on a record, for a page of `DetailTabsLayout`. */
export function NotesTab({ record: { kind, id } }: { record: NotedRecord }) {
  return (
    <Provide blocs={() => [new NotesBloc({ kind, id })]}>
      <Notes kind={kind} id={id} />
    </Provide>
  )
}

function Notes({ kind, id }: NotedRecord) {
  const notes = useBloc(NotesBloc)
  const scroller = useRef<HTMLDivElement>(null)
  /** The list draws only the rows near the view: these come back as the user has left them. */
  const [unfolded] = useState(() => new Set<number>())

  useFollowChanges({
    kind: 'note',
    rows: notes,
    refresh(change) {
      if (!same(change?.notedOn, { kind, id })) return notes.refreshInPlace()
      scroller.current?.scrollTo({ top: 0 })
      return notes.refresh()
    },
  })

  return (
    <div className={styles.notes}>
      <PagedList
        bloc={notes}
        label={S.activityFeedTab_label_notes}
        scroller={scroller}
        loader={<CircularProgress />}
        empty={<NoNotes kind={kind} />}
      >
        {(note) => <ListItemNote key={note.id} note={note} unfolded={unfolded} />}
      </PagedList>
    </div>
  )
}

function ListItemNote({ note, unfolded }: { note: NotesListItem; unfolded: Set<number> }) {
  const { id, description, createdAt, createdBy } = note
  return (
    <article className={styles.note}>
      <Icon shape={NoteIcon} size={16} color="var(--label)" />
      <div className={styles.lines}>
        <ReadMoreText
          text={description}
          wasUnfolded={unfolded.has(id)}
          onFolded={(isUnfolded) => (isUnfolded ? unfolded.add(id) : unfolded.delete(id))}
        />
        {createdAt && (
          <small>{S.noteItem_label_createdAt(getVerboseDateTimeRepresentation(createdAt))}</small>
        )}
        {createdBy && <small>{S.noteItem_label_createdBy(createdBy)}</small>}
      </div>
    </article>
  )
}

function NoNotes({ kind }: Pick<NotedRecord, 'kind'>) {
  const labels = useBloc(EntityLabelsBloc)
  useBlocState(labels)
  return (
    <BlankSlate
      image={allDone}
      title={S.notesListing_label_noNotesFound}
      message={S.notesListing_label_noNotesMessage(labels.getLabel(kind).toLowerCase())}
    />
  )
}
