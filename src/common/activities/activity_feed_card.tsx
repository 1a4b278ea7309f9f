import { useWatched } from '../../core/bloc/provide'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { EntityInfoButton } from '../record/entity_info_button'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { ActivityFeedIcon } from '../res/icons'
import { activityFeed } from './activity_feed_panes'

/** The card that leads to the notes, tasks and meetings of a record, for users who may see some of them. */
export function ActivityFeedCard() {
  const record = useWatched(RecordDetailsBloc)
  useWatched(PermissionsBloc)
  if (!record.getRights().hasActivityFeedsAccess()) return
  return (
    <EntityInfoButton
      icon={ActivityFeedIcon}
      title={S.leadDetailsScreen_button_activityFeeds}
      pane={activityFeed}
    />
  )
}
