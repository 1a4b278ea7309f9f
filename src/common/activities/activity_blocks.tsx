import caughtUp from '../../../assets/images/art_blank_slate_pending_activities.svg'
import { useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import type { NotesListItem } from '../../data/activities/notes_repository'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { CardStrip } from '../custom_widgets/card_strip'
import { Icon } from '../custom_widgets/icon'
import { EntityDetailsNavigationBloc } from '../record/entity_details_navigation_bloc'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { NoteIcon } from '../res/icons'
import styles from './activity_blocks.module.css'
import { ActivityFeedCard } from './activity_feed_card'
import { pendingTasks, recentNotes } from './activity_feed_panes'
import { NoteOrigin } from './note_origin'
import { PendingActivitiesBloc } from './pending_activities_bloc'
import { RecentNotesBloc } from './recent_notes_bloc'
import { TaskCard } from './task_card'
import card from './task_card.module.css'
import { mayEditPendingTasks } from './task_rights'

/** What is to be done for a record, what was last written on it, and the way to the rest, as far as the user may see that. */
export function ActivityBlocks() {
  const record = useWatched(RecordDetailsBloc)
  const permissions = useWatched(PermissionsBloc)
  useWatched(UserBloc)
  const rights = record.getRights()
  return (
    <>
      {rights.mayReadTasks() && <PendingActivities isEditable={mayEditPendingTasks(record, permissions)} />}
      {rights.mayReadNotes() && <RecentNotes />}
      <ActivityFeedCard />
    </>
  )
}

function PendingActivities({ isEditable }: { isEditable: boolean }) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const tasks = useBloc(PendingActivitiesBloc)
  return (
    <CardStrip
      title={S.lead_details_label_pending_activities}
      outcome={useBlocState(tasks)}
      onRetry={() => tasks.getPendingTasks()}
      onViewAll={() => navigation.select(pendingTasks)}
      empty={<NothingThere message={S.pending_activities_blank_slate_msg} />}
    >
      {(task) => <TaskCard task={task} isEditable={isEditable} look="card" />}
    </CardStrip>
  )
}

function RecentNotes() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const { kind } = useBloc(RecordDetailsBloc)
  const notes = useBloc(RecentNotesBloc)
  const labels = useWatched(EntityLabelsBloc)
  const label = labels.getLabel(kind).toLowerCase()
  return (
    <CardStrip
      title={S.entityDetailsScreen_label_recentNotes}
      outcome={useBlocState(notes)}
      onRetry={() => notes.getRecentNotes()}
      onViewAll={() => navigation.select(recentNotes)}
      empty={<NothingThere message={S.notesListing_label_noNotesMessage(label)} />}
    >
      {(note) => <NoteCard note={note} />}
    </CardStrip>
  )
}

function NoteCard({ note }: { note: NotesListItem }) {
  return (
    <article className={`${card.card} ${styles.note}`} data-look="card">
      <Icon shape={NoteIcon} color="var(--label)" />
      <div>
        <p>{note.description}</p>
        <NoteOrigin note={note} />
      </div>
    </article>
  )
}

function NothingThere({ message }: { message: string }) {
  return (
    <>
      <img src={caughtUp} alt="" />
      {message}
    </>
  )
}
