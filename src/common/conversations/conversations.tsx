import { useState } from 'react'
import { Provide, useBloc, useWatched } from '../../core/bloc/provide'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { type DetailTab, DetailTabsLayout } from '../custom_widgets/tab_bar/detail_tabs_layout'
import { ApplyFiltersBloc } from '../listing/query_blocs'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { TabsPane } from '../record/tabs_pane'
import { useAddedActivity } from '../record/use_added_activity'
import { CallIcon, MessageIcon } from '../res/icons'
import { getCallColumns } from './call_columns'
import { CallFilter } from './call_filter'
import { CallsTab } from './calls_tab'
import { MessagesTab } from './messages_tab'
import { getPersonLabel } from './person_label'

/** The pane with the conversations about a record: a tab for each way of talking that the user may use. */
export default function Conversations() {
  const { kind } = useBloc(RecordDetailsBloc)
  const labels = useBloc(EntityLabelsBloc)
  const callColumns = { getColumnsLayout: async () => getCallColumns(getPersonLabel(labels, kind)) }
  return (
    <Provide blocs={() => [new ApplyFiltersBloc(), new EntityColumnsBloc(callColumns)]}>
      <TabsPane title={S.entityDetailsScreen_label_conversationsButton}>
        <ConversationTabs />
      </TabsPane>
    </Provide>
  )
}

type ConversationKind = 'call' | 'message'

function ConversationTabs() {
  const record = useWatched(RecordDetailsBloc)
  useWatched(PermissionsBloc)
  const filters = useBloc(ApplyFiltersBloc)
  const [selected, select] = useState<ConversationKind>('call')
  useAddedActivity((kind) => {
    if (kind !== 'call') return
    // A filter could hide the new call.
    filters.applyFilters([])
    select(kind)
  })

  const rights = record.getRights()
  const tabs: (DetailTab<ConversationKind> & { isAllowed: boolean })[] = [
    {
      kind: 'call',
      label: S.conversations_tab_calls,
      icon: CallIcon,
      isAllowed: rights.hasCallAccess(),
      page: <CallsTab />,
      menu: <CallFilter />,
    },
    {
      kind: 'message',
      label: S.conversations_tab_messages,
      icon: MessageIcon,
      isAllowed: rights.hasSMSAccess(),
      page: <MessagesTab />,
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
