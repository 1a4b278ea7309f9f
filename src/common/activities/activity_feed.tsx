import { useEffect, useEffectEvent, useState } from 'react'
import { useBloc, useBlocState } from '../../core/bloc/provide'
import { same } from '../../core/utils/same'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { type DetailTab, DetailTabsLayout } from '../custom_widgets/tab_bar/detail_tabs_layout'
import { EntityDetailsNavigationBloc } from '../details/entity_details_navigation_bloc'
import { RecordDetailsBloc } from '../details/record_details_bloc'
import { TitledPane } from '../details/titled_pane'
import { MeetingsIcon, NoteIcon, TasksIcon } from '../res/icons'
import styles from './activity_feed.module.css'
import { MeetingsTab } from './meetings_tab'
import { NotesTab } from './notes_tab'
import { TaskFilter, TasksTab, type TasksTabProps } from './tasks_tab'

// The panes that `activity_feed_panes.ts` opens.

export const AllActivities = () => <FeedPane first="note" status="all" />
export const PendingTasks = () => <FeedPane first="task" status="pending" />
export const Meetings = () => <FeedPane first="meeting" status="all" />

function FeedPane(props: Props) {
  const { kind } = useBloc(RecordDetailsBloc)
  const navigation = useBloc(EntityDetailsNavigationBloc)
  return (
    <TitledPane title={S.leadDetailsScreen_button_activityFeeds} onBack={() => navigation.selectHome()}>
      <div className={styles.pane} data-kind={kind}>
        <ActivityFeed {...props} />
      </div>
    </TitledPane>
  )
}

type FeedKind = 'note' | 'task' | 'meeting'

interface Props extends TasksTabProps {
  /** The tab that opens first, if the user may see it. */
  first: FeedKind
}

/** The notes, tasks and meetings of the record that this is part of. `--pages` sets their height. */
export function ActivityFeed({ first, ...props }: Props) {
  const record = useBloc(RecordDetailsBloc)
  useBlocState(record)
  useBlocState(useBloc(PermissionsBloc))
  const [selected, select] = useState(first)
  const [status, setStatus] = useState(props.status)
  useNewActivity(record, select)

  const rights = record.getRights()
  const tabs: (DetailTab<FeedKind> & { isAllowed: boolean })[] = [
    {
      kind: 'note',
      label: S.activityFeedTab_label_notes,
      icon: NoteIcon,
      isAllowed: rights.mayReadNotes(),
      page: <NotesTab record={record} />,
    },
    {
      kind: 'task',
      label: S.activityFeedTab_label_tasks,
      icon: TasksIcon,
      isAllowed: rights.mayReadTasks(),
      page: <TasksTab status={status} />,
      menu: <TaskFilter status={status} onChosen={setStatus} />,
    },
    {
      kind: 'meeting',
      label: S.activityFeedTab_label_meetings,
      icon: MeetingsIcon,
      isAllowed: rights.hasMeetingAccess(),
      page: <MeetingsTab />,
    },
  ]
  return (
    <DetailTabsLayout
      tabs={tabs.filter(({ isAllowed }) => isAllowed)}
      selected={selected}
      onSelected={select}
    />
  )
}

/** Tells of a new note or meeting on the record. */
function useNewActivity({ kind, id }: RecordDetailsBloc, onAdded: (activity: FeedKind) => void): void {
  const changes = useBloc(RecordChangesBloc)
  const added = useEffectEvent(onAdded)
  useEffect(
    () =>
      changes.listen((change) => {
        if (same(change?.addedTo, { kind, id })) added(change?.kind === 'meeting' ? 'meeting' : 'note')
      }),
    [changes, kind, id],
  )
}
