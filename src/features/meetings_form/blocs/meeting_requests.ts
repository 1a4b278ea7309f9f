import type { UserBloc } from '../../../common/blocs/user_bloc'
import { getUserId } from '../../../common/form/record_requests'
import { fieldRule, getJsonRule } from '../../../common/listing/json_rules'
import { type DateTime, formatToUtcString } from '../../../core/utils/dates'
import { same } from '../../../core/utils/same'
import type { MeetingDraft } from '../../../data/activities/meeting'
import { MeetingsRepository } from '../../../data/activities/meetings_repository'
import { type Reference, toEntityType } from '../../../data/records/entity_type'
import { referenceOf } from '../../../data/records/record_values'

/** Saves a meeting, and finds a new one again when its save got no answer. */
export function requestsOf(id: number | undefined, user: UserBloc) {
  const repository = new MeetingsRepository()
  if (id !== undefined) return { save: (meeting: MeetingDraft) => repository.edit(id, meeting) }
  return {
    save: (meeting: MeetingDraft) => repository.save(meeting),
    recovery: {
      edit: (id: number, meeting: MeetingDraft) => repository.edit(id, meeting),
      async find(sent: MeetingDraft): Promise<number | undefined> {
        const userId = await getUserId(user)
        const jsonRule = beginsAt(sent.time.start)
        for (let page = 1; ; page++) {
          const { content, last } = await repository.search({ jsonRule, page, size: 100 })
          const found = content.find(
            (meeting) =>
              meeting.status === 'scheduled' &&
              [undefined, userId].includes(meeting.owner?.id) &&
              same(valuesOf(meeting, userId), valuesOf(sent, userId)),
          )
          if (found || last) return found?.id
        }
      },
    },
  }
}

/** Selects the meetings that begin at this moment, give or take a minute. */
function beginsAt(start: DateTime) {
  const ends = [-1, 1].map((minutes) => formatToUtcString(start.add({ minutes })))
  return getJsonRule([fieldRule('from', 'date', 'between', ends)], '')
}

/** What tells one meeting from another. The service may add the owner to those who are invited. */
function valuesOf(
  { title, time, location, description, participants, relatedTo }: MeetingDraft,
  userId: number,
) {
  const owner = keyOf({ entity: 'user', id: userId })
  return {
    time: [time.isAllDay, time.start.epochMilliseconds, time.end.epochMilliseconds],
    texts: [title, location, description].map((text = '') => text.trim()),
    invited: participants
      .map(keyOf)
      .filter((key) => key !== owner)
      .sort(),
    relatedTo: relatedTo.map((entity) => keyOf(referenceOf(entity))).sort(),
  }
}

const keyOf = ({ entity, id }: Reference) => `${toEntityType(entity)} ${id}`
