import * as v from 'valibot'
import type { Moment } from '../../core/utils/dates'
import { int, maybe, text } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'
import { IdStore, type Metadata, nameOf, pageOf } from '../records/record_values'
import { PAGE_SIZE, type RecordKind } from '../records/records_repository'

export type NoteResponse = v.InferOutput<typeof NoteResponse>
export const NoteResponse = v.object({
  id: int,
  description: text,
  /** In milliseconds, and 0 where the service doesn't know. Notes on meetings and calls have a text. */
  createdAt: v.pipe(
    maybe(v.union([int, v.string()])),
    v.transform((moment) => moment || undefined),
  ),
  /** Notes on meetings and calls hold the name, too. */
  createdBy: maybe(v.union([int, IdStore])),
})

/** A note as lists show it. */
export interface NotesListItem {
  id: number
  description: string
  createdAt?: Moment
  /** The name of the user who wrote it. */
  createdBy: string
}

export function toNotesListItem(note: NoteResponse, metaData?: Metadata): NotesListItem {
  const { createdBy } = note
  const name = typeof createdBy === 'object' ? createdBy.name : nameOf(metaData, 'createdBy', createdBy)
  return { ...note, createdBy: name ?? '' }
}

/** A record that notes are written on. */
export interface NotedRecord {
  kind: RecordKind | 'meeting' | 'call'
  id: number
}

/** A record whose notes are asked for by pages. Those on a call come with the call. */
export interface PagedNotesRecord extends NotedRecord {
  kind: Exclude<NotedRecord['kind'], 'call'>
}

interface NoteRequests {
  addNote(record: NotedRecord, description: string): { method?: 'POST' | 'PATCH'; path: string; body: object }
}

interface PagedNoteRequests extends NoteRequests {
  getNotes(
    record: NotedRecord,
    page: number,
    size: number,
  ): { path: string; query: Record<string, string | number> }
}

const onRelation: PagedNoteRequests = {
  getNotes: (record: NotedRecord, page: number, size: number) => ({
    path: 'notes/relation',
    query: { ...targetOf(record), size, page, sort: 'createdAt,desc' },
  }),
  addNote: (record: NotedRecord, description: string) => ({
    path: 'notes/relation',
    body: { sourceEntity: { description }, ...targetOf(record) },
  }),
}

const onMeeting: PagedNoteRequests = {
  // The service counts these pages from 1.
  getNotes: ({ id }, page, size) => ({ path: `meetings/${id}/notes`, query: { size, page: page + 1 } }),
  addNote: ({ id }, description) => ({ path: `meetings/${id}/notes`, body: { description } }),
}

const onCall: NoteRequests = {
  addNote: ({ id }, description) => ({
    method: 'PATCH',
    path: `call-logs/${id}`,
    body: { isManual: true, notes: [{ description }] },
  }),
}

/** The requests for the notes on a record, by its kind. */
const REQUESTS = {
  lead: onRelation,
  contact: onRelation,
  deal: onRelation,
  company: onRelation,
  task: onRelation,
  meeting: onMeeting,
  call: onCall,
} satisfies Record<NotedRecord['kind'], NoteRequests>

export class NotesRepository extends BaseApiService {
  /** The notes on a record, the newest first. Pages are counted from 0. */
  getNotes(record: PagedNotesRecord, { page = 0, size = PAGE_SIZE } = {}) {
    const { path, query } = REQUESTS[record.kind].getNotes(record, page, size)
    return this.send('GET', path, { query, reply: pageOf(NoteResponse) })
  }

  async addNote(record: NotedRecord, description: string): Promise<void> {
    const requests: NoteRequests = REQUESTS[record.kind]
    const { method = 'POST', path, body } = requests.addNote(record, description)
    await this.send(method, path, { body })
  }
}

function targetOf({ kind, id }: NotedRecord) {
  return { targetEntityType: kind.toUpperCase(), targetEntityId: String(id) }
}
