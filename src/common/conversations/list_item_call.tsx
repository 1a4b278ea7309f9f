import { useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { toHMSFormat } from '../../core/utils/durations'
import type { Call } from '../../data/calls/call'
import { toEntityType } from '../../data/records/entity_type'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { Icon } from '../custom_widgets/icon'
import { RowOpener } from '../custom_widgets/row_opener'
import { ContactsIcon, DealsIcon, NoteIcon, PlayIcon } from '../res/icons'
import { CallTypeIcon, getOutcomeText, OutcomeMark } from './call_looks'
import { CallMenu } from './call_menu'
import type { CalledPeopleBloc } from './called_people_bloc'
import { getConversationTime } from './conversation_time'
import { CountChip, CountChips } from './count_chip'
import styles from './list_item_call.module.css'
import { openRecording } from './open_recording'

interface Props {
  call: Call
  people: CalledPeopleBloc
}

/** A call as a row of a list. A tap opens its page. */
export function ListItemCall({ call, people }: Props) {
  const { id, outcome, callType, startTime, createdBy } = call
  const title = getOutcomeText(outcome) || `#${id}`
  const time = getConversationTime(startTime)
  return (
    <article aria-label={[title, time].filter(Boolean).join(', ')} className={styles.row}>
      <OutcomeMark outcome={outcome} />
      <div className={styles.lines}>
        <RowOpener onTap={() => navigator.open('home/call_details', { id, people })}>{title}</RowOpener>
        <p className={styles.time}>
          <CallTypeIcon callType={callType} outcome={outcome} />
          <time>{time}</time>
        </p>
        <Counts call={call} people={people} />
        {call.callRecording && <Recording call={call} />}
        {createdBy?.name && <p>{createdBy.name}</p>}
      </div>
      <div className={styles.menu}>
        <CallMenu call={call} people={people} />
      </div>
    </article>
  )
}

/** How many notes the call has, and how many other records it is about. */
function Counts({ call: { notesCount, relatedTo }, people }: Props) {
  const labels = useWatched(EntityLabelsBloc)
  const { kind } = people.record
  const count = (other: string) => relatedTo.filter(({ entity }) => toEntityType(entity) === other).length
  const [deals, contacts] = [count('deal'), count('contact')]
  return (
    <CountChips>
      {notesCount > 0 && (
        <CountChip
          icon={NoteIcon}
          text={(notesCount === 1 ? S.callItem_label_noteAdded : S.callItem_label_notesAdded)(notesCount)}
        />
      )}
      {kind === 'contact' && deals > 0 && (
        <CountChip
          icon={DealsIcon}
          text={(deals === 1 ? S.callItem_label_associatedDeal : S.callItem_label_associatedDeals)(deals)}
        />
      )}
      {kind === 'deal' && contacts > 0 && (
        <CountChip
          icon={ContactsIcon}
          text={
            contacts === 1
              ? S.callItem_label_associatedContact(contacts, labels.getLabel('contact'))
              : S.callItem_label_associatedContacts(contacts, labels.getLabelPlural('contact'))
          }
        />
      )}
    </CountChips>
  )
}

function Recording({ call }: { call: Call }) {
  return (
    <button type="button" className={styles.recording} onClick={() => openRecording(call)}>
      <span>
        <Icon shape={PlayIcon} size={16} color="var(--primary)" />
        {S.callItem_button_recording}
        <b>{toHMSFormat(call.duration ?? 0)}</b>
      </span>
    </button>
  )
}
