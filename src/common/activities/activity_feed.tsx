import { useState } from 'react'
import { useWatched } from '../../core/bloc/provide'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { type DetailTab, DetailTabsLayout } from '../custom_widgets/tab_bar/detail_tabs_layout'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { TabsPane } from '../record/tabs_pane'
import { useAddedActivity } from '../record/use_added_activity'
import { MeetingsIcon, NoteIcon, TasksIcon } from '../res/icons'
import { MeetingsTab } from './meetings_tab'
import { NotesTab } from './notes_tab'
import { TaskFilter, TasksTab, type TasksTabProps } from './tasks_tab'

// The panes that `activity_feed_panes.ts` opens.

export const AllActivities = () => <FeedPane first="note" status="all" />
export const PendingTasks = () => <FeedPane first="task" status="pending" />
export const Meetings = () => <FeedPane first="meeting" status="all" />

function FeedPane(props: Props) {
  return (
    <TabsPane title={S.leadDetailsScreen_button_activityFeeds}>
      <ActivityFeed {...props} />
    </TabsPane>
  )
}

type FeedKind = 'note' | 'task' | 'meeting'

interface Props extends TasksTabProps {
  /** The tab that opens first, if the user may see it. */
  first: FeedKind
}

/** The notes, tasks and meetings of the record that this is part of. */
export function ActivityFeed({ first, ...props }: Props) {
  const record = useWatched(RecordDetailsBloc)
  useWatched(PermissionsBloc)
  const [selected, select] = useState(first)
  const [status, setStatus] = useState(props.status)
  useAddedActivity((kind) => {
    if (kind === 'note' || kind === 'task' || kind === 'meeting') select(kind)
  })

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
