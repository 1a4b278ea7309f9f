import { ANSWERS } from '../../../common/activities/answers'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { useWatched } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { useClock } from '../../../core/utils/clock'
import { getInvitee, isConducted, isOrganiser, type Meeting } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'
import styles from './answer_row.module.css'
import { UpdateRsvpSheet } from './update_rsvp_sheet'

/** The user's answer to the invitation. It is there as long as the user may change it. */
export function AnswerRow({ meeting }: { meeting: Meeting }) {
  const user = useWatched(UserBloc)
  const userId = user.getUserId()
  const isOver = useClock(() => isConducted(meeting))
  if (userId === undefined || isOrganiser(meeting, userId) || meeting.status === 'cancelled' || isOver) return
  return (
    <div className={styles.row}>
      <p>
        {S.meetingItem_label_rsvp}
        {ANSWERS[getInvitee(meeting, userId)?.rsvp ?? 'undefined']}
      </p>
      <button
        type="button"
        onClick={() => navigator.push(<UpdateRsvpSheet meeting={meeting} userId={userId} />, 'sheet')}
      >
        {S.meetingDetails_buttonLabel_updateResponse}
      </button>
    </div>
  )
}
