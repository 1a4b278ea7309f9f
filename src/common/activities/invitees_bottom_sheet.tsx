import { useBloc, useBlocState } from '../../core/bloc/provide'
import { getInitials } from '../../core/utils/strings'
import type { Invitee, Meeting } from '../../data/activities/meeting'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { BottomSheet } from '../custom_widgets/bottom_sheet'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import styles from './invitees_bottom_sheet.module.css'

/** Who takes part in a meeting, and who has said so. */
export function InviteesBottomSheet({ meeting }: { meeting: Meeting }) {
  const { title, participants } = meeting
  return (
    <BottomSheet title={title}>
      <div className={styles.content}>
        <p>{S.inviteesSheet_label_participants(participants.length)}</p>
        <ul>
          {participants.map((invitee) => (
            <ListItemInvitee key={`${invitee.entity} ${invitee.id}`} invitee={invitee} />
          ))}
        </ul>
      </div>
    </BottomSheet>
  )
}

const ANSWERS = {
  yes: { text: S.meetingItem_label_rsvpYes, color: 'var(--valid)' },
  no: { text: S.meetingItem_label_rsvpNo, color: 'var(--invalid)' },
  may_be: { text: S.inviteeItem_label_rsvpMaybe, color: 'var(--label)' },
  undefined: { text: S.inviteeItem_label_rsvpPending, color: 'var(--label)' },
}

function ListItemInvitee({ invitee }: { invitee: Invitee }) {
  const { name, email, entity, isOrganiser, rsvp } = invitee
  const labels = useBloc(EntityLabelsBloc)
  useBlocState(labels)
  const { text, color } = ANSWERS[rsvp]
  return (
    <li className={styles.invitee}>
      <CircularBoxedText text={getInitials(name)} isLarge />
      <div className={styles.lines}>
        <strong>{name}</strong>
        {email && <small>{email}</small>}
        <span>{isOrganiser ? S.inviteeItem_label_organizer : labels.getLabel(entity)}</span>
      </div>
      {!isOrganiser && <em style={{ color }}>{text}</em>}
    </li>
  )
}
