import type { Meeting } from '../../data/activities/meeting'
import { S } from '../../texts/l10n'
import { BottomSheet } from '../custom_widgets/bottom_sheet'
import styles from './invitees_bottom_sheet.module.css'
import { ListItemInvitee } from './list_item_invitee'

/** Who takes part in a meeting, and who has said so. */
export function InviteesBottomSheet({ meeting }: { meeting: Meeting }) {
  const { title, participants } = meeting
  return (
    <BottomSheet title={title}>
      <div className={styles.content}>
        <p>{S.inviteesSheet_label_participants(participants.length)}</p>
        <ul>
          {participants.map((invitee) => (
            <ListItemInvitee
              key={`${invitee.entity} ${invitee.id}`}
              invitee={invitee}
              organiser={S.inviteeItem_label_organizer}
              answer={<Answer {...ANSWER_LOOKS[invitee.rsvp]} />}
            />
          ))}
        </ul>
      </div>
    </BottomSheet>
  )
}

const ANSWER_LOOKS = {
  yes: { text: S.meetingItem_label_rsvpYes, color: 'var(--valid)' },
  no: { text: S.meetingItem_label_rsvpNo, color: 'var(--invalid)' },
  may_be: { text: S.inviteeItem_label_rsvpMaybe, color: 'var(--label)' },
  undefined: { text: S.inviteeItem_label_rsvpPending, color: 'var(--label)' },
}

const Answer = ({ text, color }: { text: string; color: string }) => <em style={{ color }}>{text}</em>
