import * as v from 'valibot'
import { formatToSpacedString, toDateTime } from '../../core/utils/dates'
import { flag, int, listOf, maybe, memberOf, memberOrOther, text, wholeListOf } from '../../core/utils/models'
import { getTimezoneAwareDateTime } from '../../core/utils/time_zones'
import { ENTITY_TYPES, isSameReference } from '../records/entity_type'
import { EntityLookupResponse, FieldListValueItem, IdStore } from '../records/record_values'
import type { MeetingTime } from './meeting_time'

/** The answers to an invitation. */
export type Rsvp = v.InferOutput<typeof Rsvp>
const Rsvp = memberOf(['yes', 'no', 'may_be', 'undefined'])

/** A person or record that takes part in a meeting. */
export type Invitee = v.InferOutput<typeof Participant> & {
  isOrganiser: boolean
  /** All addresses, of somebody who was just looked up. */
  emails?: readonly FieldListValueItem[]
}
const Participant = v.pipe(
  v.object({
    id: int,
    entity: memberOrOther(ENTITY_TYPES),
    name: text,
    email: text,
    rsvpResponse: Rsvp,
    rsvpMessage: text,
  }),
  v.transform(({ rsvpResponse: rsvp, ...person }) => ({ ...person, rsvp })),
)

/** A person or record that can be invited. */
export const InvitableResponse = v.pipe(
  v.object({ id: int, entity: memberOrOther(ENTITY_TYPES), name: text, emails: listOf(FieldListValueItem) }),
  v.transform((record) => toInvitee(record)),
)

/** Invites a person or record, at the primary address. */
export function toInvitee(
  record: Pick<Invitee, 'id' | 'entity' | 'name'> & { emails: readonly FieldListValueItem[] },
): Invitee {
  const { id, entity, name, emails } = record
  const email = String(emails.find(({ primary }) => primary)?.value ?? '')
  return { id, entity, name, email, emails, rsvp: 'undefined', rsvpMessage: '', isOrganiser: false }
}

const DateTimeText = v.nonOptional(
  v.pipe(
    v.string(),
    v.transform((moment) => toDateTime(moment)),
  ),
)

/** A record that a meeting is about. Lists of meetings name it in one way, a single meeting in another. */
const RelatedRecord = v.union([
  v.object({ ...EntityLookupResponse.entries, targetEntityId: int }),
  v.pipe(
    v.object({ id: int, entity: text, name: maybe(v.string()) }),
    v.transform(
      ({ id, entity, name }): EntityLookupResponse => ({
        targetEntityId: id,
        targetEntityType: entity,
        targetEntityName: name,
      }),
    ),
  ),
])

/** A meeting as the service sends it, in lists and alone. */
export type Meeting = v.InferOutput<typeof Meeting>
export const Meeting = v.pipe(
  v.object({
    id: int,
    title: text,
    status: memberOf(['scheduled', 'cancelled', 'deleted', 'undefined']),
    owner: maybe(IdStore),
    allDay: flag,
    from: DateTimeText,
    to: DateTimeText,
    timezone: v.optional(IdStore, { name: '' }),
    location: maybe(v.string()),
    description: maybe(v.string()),
    participants: wholeListOf(Participant),
    relatedTo: wholeListOf(RelatedRecord),
    /** Only a meeting that was asked for alone has these. */
    createdAt: maybe(v.string()),
    updatedAt: maybe(v.string()),
    createdBy: maybe(IdStore),
    updatedBy: maybe(IdStore),
  }),
  v.transform(({ allDay, from, to, timezone, participants, ...meeting }) => ({
    ...meeting,
    time: {
      start: getTimezoneAwareDateTime(from, timezone.name),
      end: getTimezoneAwareDateTime(to, timezone.name),
      isAllDay: allDay,
      timezone,
    } satisfies MeetingTime,
    participants: participants.map(
      (person): Invitee => ({
        ...person,
        isOrganiser: isSameReference(person, { entity: 'user', id: meeting.owner?.id }),
      }),
    ),
  })),
)

/** The part of a meeting that a form adds or edits. */
export type MeetingDraft = Pick<
  Meeting,
  'title' | 'time' | 'location' | 'description' | 'participants' | 'relatedTo'
>

/** Whether the user owns the meeting. */
export const isOrganiser = ({ owner }: Pick<Meeting, 'owner'>, userId?: number): boolean =>
  owner?.id !== undefined && owner.id === userId

/** The user among the people who are invited. */
export const getInvitee = ({ participants }: Meeting, userId?: number): Invitee | undefined =>
  participants.find((invitee) => isSameReference(invitee, { entity: 'user', id: userId }))

/** Whether the meeting is over. */
export const isConducted = ({ time }: Meeting): boolean => time.end.epochMilliseconds < Date.now()

/** The body that adds or edits a meeting. */
export function writeMeeting({ title, time, location, description, participants, relatedTo }: MeetingDraft) {
  return {
    title,
    allDay: time.isAllDay,
    from: formatToSpacedString(time.start),
    to: formatToSpacedString(time.end),
    ...(time.timezone.id !== undefined && { timezone: writeZone(time.timezone) }),
    participants: participants.map(({ id, entity, name, email }) => ({
      id: String(id),
      entity,
      ...(name && { name }),
      ...(email && { email }),
    })),
    // A key that is undefined would go out as null.
    ...(location !== undefined && { location }),
    ...(description !== undefined && { description }),
    relatedTo: relatedTo.map(({ targetEntityId, targetEntityName: name, targetEntityType }) => ({
      id: String(targetEntityId),
      ...(name && { name }),
      entity: targetEntityType?.toLowerCase(),
    })),
  }
}

const writeZone = ({ id, name }: IdStore) => ({ id, ...(name && { name }) })
