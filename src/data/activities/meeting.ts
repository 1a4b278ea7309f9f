import { type DateTime, toDateTime } from '../../core/utils/dates'
import { getTimezoneAwareDateTime } from '../../core/utils/time_zones'
import { isSameReference } from '../records/entity_type'
import type { MeetingResponse, ParticipantResponse } from './meetings_repository'

/** A meeting as lists show it. An all-day one has the days of its own zone, any other those of the phone's. */
export interface Meeting extends Pick<MeetingResponse, 'id' | 'title' | 'owner' | 'status' | 'allDay'> {
  from?: DateTime
  to?: DateTime
  /** Whether it ends on another day than it begins. */
  isMultiDay: boolean
  /** Whether the signed-in user owns it. */
  isOrganiser: boolean
  invitees: readonly Invitee[]
}

export interface Invitee extends Omit<ParticipantResponse, 'rsvpResponse'> {
  /** The answer to the invitation. */
  rsvp: ParticipantResponse['rsvpResponse']
  isOrganiser: boolean
}

export function toMeeting(meeting: MeetingResponse, userId?: number): Meeting {
  const { id, title, owner, status, allDay, timezone, participants } = meeting
  const [from, to] = [meeting.from, meeting.to].map((moment) => {
    const dateTime = toDateTime(moment)
    return dateTime && allDay ? getTimezoneAwareDateTime(dateTime, timezone?.name) : dateTime
  })
  return {
    id,
    title,
    owner,
    status,
    allDay,
    from,
    to,
    isMultiDay: from !== undefined && to !== undefined && !isOnOneDay(from, to),
    isOrganiser: owner?.id !== undefined && owner.id === userId,
    invitees: participants.map(({ rsvpResponse, ...person }) => ({
      ...person,
      rsvp: rsvpResponse,
      isOrganiser: isSameReference(person, { entity: 'user', id: owner?.id }),
    })),
  }
}

/** An end at midnight belongs to the day before. */
function isOnOneDay(from: DateTime, to: DateTime): boolean {
  const lastMoment = to.subtract({ milliseconds: 1 })
  return to.equals(from) || lastMoment.toPlainDate().equals(from.toPlainDate())
}

/** Whether the meeting is over. */
export function isConducted({ allDay, from, to }: Meeting): boolean {
  const end = to ?? (allDay ? from?.add({ days: 1 }).startOfDay() : undefined)
  return end !== undefined && end.epochMilliseconds < Date.now()
}

/** The user among the people who are invited. */
export const getInvitee = ({ invitees }: Meeting, userId?: number): Invitee | undefined =>
  invitees.find((invitee) => isSameReference(invitee, { entity: 'user', id: userId }))
