import noMessages from '../../../assets/images/art_blank_slate_list_neutral.svg'
import { Provide, useBloc } from '../../core/bloc/provide'
import { relatedToRule } from '../../data/activities/related_to_rule'
import type { Message } from '../../data/messages/message'
import { MessageRepository } from '../../data/messages/message_repository'
import { S } from '../../texts/l10n'
import { FeedRows } from '../activities/feed_rows'
import type { RowSource } from '../listing/listing'
import { RecordListBloc } from '../listing/listing_bloc'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { ListItemMessage } from './list_item_message'

/** The text and chat messages about the record that this is part of, the newest first. */
export function MessagesTab() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  return (
    <Provide blocs={() => [new RecordListBloc({ ...MESSAGES, alwaysRule: relatedToRule(kind, id) })]}>
      <Messages />
    </Provide>
  )
}

function Messages() {
  const { kind } = useBloc(RecordDetailsBloc)
  return (
    <FeedRows
      kind="message"
      rows={useBloc<RecordListBloc<Message, Message>>(RecordListBloc)}
      label={S.conversations_tab_messages}
      empty={{
        image: noMessages,
        title: S.messagesListing_label_noMessagesFound,
        message: S.messagesListing_label_noMessagesFoundMsg,
      }}
    >
      {(message) => <ListItemMessage key={message.id} message={message} recordKind={kind} />}
    </FeedRows>
  )
}

const MESSAGES: RowSource<Message, Message> = {
  repository: new MessageRepository(),
  firstPage: 1,
  toRow: (message) => message,
}
