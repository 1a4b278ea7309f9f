import * as v from 'valibot'
import { flag, int, listOf, memberOf, text } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'
import { ENTITY_TYPES, type EntityType } from '../records/entity_type'
import { IdStore, pageOf } from '../records/record_values'
import { PAGE_SIZE, type Search } from '../records/records_repository'
import { type JsonRule, writeRule } from '../records/search'

export type ParticipantResponse = v.InferOutput<typeof ParticipantResponse>
const ParticipantResponse = v.object({
  id: v.optional(int),
  entity: memberOf(ENTITY_TYPES),
  name: text,
  email: text,
  rsvpResponse: memberOf(['yes', 'no', 'may_be', 'undefined']),
})

export type MeetingResponse = v.InferOutput<typeof MeetingResponse>
const MeetingResponse = v.object({
  id: int,
  title: text,
  owner: v.optional(IdStore),
  status: memberOf(['scheduled', 'cancelled', 'deleted', 'undefined']),
  allDay: flag,
  from: v.optional(v.string()),
  to: v.optional(v.string()),
  timezone: v.optional(IdStore),
  participants: listOf(ParticipantResponse),
})

export class MeetingsRepository extends BaseApiService {
  /** Pages are counted from 1. */
  search({ jsonRule, page = 1, size = PAGE_SIZE, sortParam }: Omit<Search, 'fields'> = {}) {
    const { by, order } = sortParam ?? { by: 'from', order: 'desc' }
    return this.send('POST', 'meetings/search', {
      query: { size, page, sort: `${by},${order}` },
      body: { jsonRule: jsonRule && writeRule(jsonRule) },
      reply: pageOf(MeetingResponse),
    })
  }
}

/** Selects the meetings about a record. */
export function relatedToRule(kind: EntityType, id: number): JsonRule {
  const value = { id: String(id), entity: kind }
  return { id: 'related_to', field: 'related_to', type: 'related_lookup', operator: 'equal', value }
}
