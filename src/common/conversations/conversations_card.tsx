import { useWatched } from '../../core/bloc/provide'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { EntityInfoButton } from '../record/entity_info_button'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { ConversationsIcon } from '../res/icons'
import { conversations } from './conversations_pane'

/** The card that leads to the calls and messages about a record, for users who may call or text on it. */
export function ConversationsCard() {
  const record = useWatched(RecordDetailsBloc)
  useWatched(PermissionsBloc)
  if (!record.getRights().hasConversationAccess()) return
  return (
    <EntityInfoButton
      icon={ConversationsIcon}
      title={S.entityDetailsScreen_label_conversationsButton}
      pane={conversations}
    />
  )
}
