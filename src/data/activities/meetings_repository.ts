import { replyListOf } from '../../core/utils/models'
import { BaseApiService, encoded } from '../network/base_api_service'
import { pageOf } from '../records/record_values'
import { PAGE_SIZE, type Search } from '../records/records_repository'
import { writeRule } from '../records/search'
import {
  InvitableResponse,
  type Invitee,
  Meeting,
  type MeetingDraft,
  type Rsvp,
  writeMeeting,
} from './meeting'
import { MEETING_COLUMNS } from './meeting_columns'

/** What a user answers to an invitation. */
export interface RsvpUpdate {
  meetingId: number
  /** The user's id. */
  participantId: number
  /** 'undefined' for a message without an answer. */
  rsvp: Rsvp
  notifyOrganiser: boolean
  rsvpMessage: string
}

export class MeetingsRepository extends BaseApiService {
  getColumnsLayout = async () => MEETING_COLUMNS

  /** Pages are counted from 1. */
  search({ jsonRule, page = 1, size = PAGE_SIZE, sortParam }: Omit<Search, 'fields'> = {}) {
    const { by, order } = sortParam ?? { by: 'from', order: 'desc' }
    return this.send('POST', 'meetings/search', {
      query: { size, page, sort: `${by},${order}` },
      body: { jsonRule: jsonRule && writeRule(jsonRule) },
      reply: pageOf(Meeting),
    })
  }

  getDetails(id: number): Promise<Meeting> {
    return this.send('GET', encoded`meetings/${id}`, { reply: Meeting })
  }

  async save(meeting: MeetingDraft): Promise<void> {
    await this.send('POST', 'meetings/', { body: writeMeeting(meeting) })
  }

  async edit(id: number, meeting: MeetingDraft): Promise<void> {
    await this.send('PUT', encoded`meetings/${id}`, { body: writeMeeting(meeting) })
  }

  async cancel(id: number): Promise<void> {
    await this.send('POST', encoded`meetings/${id}/cancel`)
  }

  async delete(id: number): Promise<void> {
    await this.send('DELETE', encoded`meetings/${id}`)
  }

  async updateRsvp({ meetingId, participantId: id, rsvp, ...answer }: RsvpUpdate): Promise<void> {
    const rsvpResponse = rsvp === 'undefined' ? '' : rsvp.toUpperCase()
    await this.send('POST', encoded`meetings/${meetingId}/rsvp`, { body: { rsvpResponse, ...answer, id } })
  }

  /** Users, leads and contacts with this text in their name or address. */
  findInvitees(searched: string): Promise<Invitee[]> {
    const query = { q: `key:${searched}` }
    return this.send('GET', 'search/meeting-invitee/lookup', { query, reply: replyListOf(InvitableResponse) })
  }
}
