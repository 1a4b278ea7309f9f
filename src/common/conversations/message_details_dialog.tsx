import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { RequestBloc } from '../../core/bloc/request_bloc'
import { getSender, type Message } from '../../data/messages/message'
import { MessageRepository } from '../../data/messages/message_repository'
import type { RecordKind } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { ActivityInfos } from '../activities/activity_infos'
import { Late } from '../custom_widgets/late'
import { LoadAgain } from '../custom_widgets/load_again'
import { TitledDialog } from '../custom_widgets/titled_dialog'
import { EntityInfoLoader } from '../info/info_section'
import { Attachments } from './attachments'
import { getConversationTime } from './conversation_time'
import styles from './message_details_dialog.module.css'

interface Props {
  /** As the list shows it. */
  message: Message
  /** Of the record on whose page the message is shown. */
  recordKind: RecordKind
}

/** All that is known of a message, and its files. A tap beside the dialog doesn't close it. */
export function MessageDetailsDialog({ message, recordKind }: Props) {
  return (
    <div className={styles.place}>
      <TitledDialog
        title={getSender(message, recordKind) || S.message_label_missing}
        subtitle={getConversationTime(message.sentAt)}
      >
        <Provide blocs={() => [new MessageDetailsBloc(message.id, recordKind)]}>
          <Details listed={message} />
        </Provide>
      </TitledDialog>
    </div>
  )
}

function Details({ listed }: { listed: Message }) {
  const details = useBloc(MessageDetailsBloc)
  const outcome = useBlocState(details)
  if (outcome.kind === 'Error')
    return <LoadAgain error={outcome.error} onPressed={() => details.getMessageDetails()} />
  if (outcome.kind !== 'Success')
    return (
      <div className={styles.loading}>
        <Late>
          <EntityInfoLoader />
        </Late>
        {/* Hidden, it keeps the room that the details will take. */}
        <MessageInfos message={listed} />
      </div>
    )
  return <MessageInfos message={outcome.data} />
}

function MessageInfos({ message }: { message: Message }) {
  const { id, medium, recipientNumber, status, content, attachments } = message
  return (
    <section className={styles.details}>
      <h3>{S.messageDetails_title_general}</h3>
      <ActivityInfos
        missing={S.message_label_missing}
        values={[
          [S.messageDetails_label_medium, medium],
          [S.messageDetails_label_recipient, recipientNumber],
          [S.messageDetails_label_status, status],
          [S.messageDetails_label_content, content],
        ]}
      />
      {attachments.length > 0 && <Attachments messageId={id} attachments={attachments} />}
    </section>
  )
}

class MessageDetailsBloc extends RequestBloc<Message> {
  readonly #repository = new MessageRepository()

  constructor(
    private readonly id: number,
    private readonly recordKind: RecordKind,
  ) {
    super()
  }

  override start(): void {
    this.getMessageDetails()
  }

  getMessageDetails(): Promise<void> {
    return this.request(() => this.#repository.getDetails(this.id, this.recordKind))
  }
}
