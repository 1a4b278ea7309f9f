import type { ReactNode } from 'react'
import { useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { useClock } from '../../core/utils/clock'
import { formatDate } from '../../core/utils/dates'
import { getInitials } from '../../core/utils/strings'
import { getInvitee, isConducted, isOrganiser, type Meeting } from '../../data/activities/meeting'
import { isMultiDay, toShownTime } from '../../data/activities/meeting_time'
import { S } from '../../texts/l10n'
import { UserBloc } from '../blocs/user_bloc'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import { RowOpener } from '../custom_widgets/row_opener'
import { ANSWERS } from './answers'
import { InviteesBottomSheet } from './invitees_bottom_sheet'
import styles from './list_item_meeting.module.css'

interface Props {
  meeting: Meeting
  /** Stands beside the title. */
  menu?: ReactNode
}

/** A meeting as a row of a list. A tap opens its page. */
export function ListItemMeeting({ meeting, menu }: Props) {
  const { id, title, owner } = meeting
  const name = title || `#${id}`
  return (
    <article aria-label={name} className={styles.row}>
      <CircularBoxedText text={getInitials(owner?.name ?? '')} />
      <div className={styles.lines}>
        <div className={styles.head}>
          <RowOpener onTap={() => navigator.open('home/meeting_details', { id, name: title })}>
            {name}
          </RowOpener>
          {menu && <div className={styles.menu}>{menu}</div>}
        </div>
        <Participants meeting={meeting} />
        <AnswerAndState meeting={meeting} />
        <Timing meeting={meeting} />
      </div>
    </article>
  )
}

function Participants({ meeting }: { meeting: Meeting }) {
  const [first, ...others] = meeting.participants
  if (!first) return
  const { name } = first
  const texts = [name, S.meetingItem_label_twoInvitees(name)]
  return (
    <button
      type="button"
      className={styles.participants}
      onClick={() => navigator.push(<InviteesBottomSheet meeting={meeting} />, 'sheet')}
    >
      {texts[others.length] ?? S.meetingItem_label_invitees(name, others.length)}
    </button>
  )
}

/** The user's answer to the invitation, and whether the meeting is over or cancelled. */
function AnswerAndState({ meeting }: { meeting: Meeting }) {
  const user = useWatched(UserBloc)
  const isOwn = isOrganiser(meeting, user.getUserId())
  const isOver = useClock(() => isConducted(meeting))
  const isCancelled = meeting.status === 'cancelled'
  const state = isCancelled
    ? S.meetingItem_label_statusCancelled
    : isOver && S.meetingItem_label_statusConducted
  if (isOwn && !state) return
  return (
    <p className={styles.bubble}>
      {!isOwn && (
        <>
          <b>{S.meetingItem_label_rsvp}</b>
          {ANSWERS[getInvitee(meeting, user.getUserId())?.rsvp ?? 'undefined']}
        </>
      )}
      {state && <strong data-cancelled={isCancelled}>{state}</strong>}
    </p>
  )
}

function Timing({ meeting }: { meeting: Meeting }) {
  const time = toShownTime(meeting.time)
  const range = (pattern: string) =>
    [time.start, time.end].map((moment) => formatDate(moment, pattern)).join(' - ')
  if (isMultiDay(time)) return <time>{range('dd MMM yyyy (hh:mm a)')}</time>
  return (
    <time>
      {formatDate(time.start, 'dd MMM yyyy ')}
      <b>{time.isAllDay ? S.meetingItem_label_timeFullDayEvent : `(${range('hh:mm a')})`}</b>
    </time>
  )
}
