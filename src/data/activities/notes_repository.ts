import * as v from 'valibot'
import type { Moment } from '../../core/utils/dates'
import { int, text } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'
import { IdStore, type Metadata, nameOf, pageOf } from '../records/record_values'
import { PAGE_SIZE, type RecordKind } from '../records/records_repository'

export type NoteResponse = v.InferOutput<typeof NoteResponse>
const NoteResponse = v.object({
  id: int,
  description: text,
  /** In milliseconds, and 0 where the service doesn't know. Notes on meetings have a text. */
  createdAt: v.pipe(
    v.optional(v.union([int, v.string()])),
    v.transform((moment) => moment || undefined),
  ),
  /** Notes on meetings hold the name, too. */
  createdBy: v.optional(v.union([int, IdStore])),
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
  kind: RecordKind | 'meeting'
  id: number
}

interface NoteRequests {
  getNotes(
    record: NotedRecord,
    page: number,
    size: number,
  ): { path: string; query: Record<string, string | number> }
  addNote(record: NotedRecord, description: string): { path: string; body: object }
}

const onRelation: NoteRequests = {
  getNotes: (record: NotedRecord, page: number, size: number) => ({
    path: 'notes/relation',
    query: { ...targetOf(record), size, page, sort: 'createdAt,desc' },
  }),
  addNote: (record: NotedRecord, description: string) => ({
    path: 'notes/relation',
    body: { sourceEntity: { description }, ...targetOf(record) },
  }),
}

const onMeeting: NoteRequests = {
  // The service counts these pages from 1.
  getNotes: ({ id }, page, size) => ({ path: `meetings/${id}/notes`, query: { size, page: page + 1 } }),
  addNote: ({ id }, description) => ({ path: `meetings/${id}/notes`, body: { description } }),
}

/** The requests for the notes on a record, by its kind. */
const REQUESTS: Record<NotedRecord['kind'], NoteRequests> = {
  lead: onRelation,
  contact: onRelation,
  deal: onRelation,
  company: onRelation,
  task: onRelation,
  meeting: onMeeting,
}

export class NotesRepository extends BaseApiService {
  /** The notes on a record, the newest first. Pages are counted from 0. */
  getNotes(record: NotedRecord, { page = 0, size = PAGE_SIZE } = {}) {
    const { path, query } = REQUESTS[record.kind].getNotes(record, page, size)
    return this.send('GET', path, { query, reply: pageOf(NoteResponse) })
  }

  async addNote(record: NotedRecord, description: string): Promise<void> {
    const { path, body } = REQUESTS[record.kind].addNote(record, description)
    await this.send('POST', path, { body })
  }
}

function targetOf({ kind, id }: NotedRecord) {
  return { targetEntityType: kind.toUpperCase(), targetEntityId: String(id) }
}
