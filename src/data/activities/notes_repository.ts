import * as v from 'valibot'
import { int, text } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'
import { type Metadata, nameOf, pageOf } from '../records/record_values'
import { PAGE_SIZE, type RecordKind } from '../records/records_repository'

export type NoteResponse = v.InferOutput<typeof NoteResponse>
const NoteResponse = v.object({
  id: int,
  description: text,
  /** In milliseconds, and 0 where the service doesn't know. */
  createdAt: v.pipe(
    v.optional(int),
    v.transform((milliseconds) => milliseconds || undefined),
  ),
  createdBy: v.optional(int),
})

/** A note as lists show it. */
export interface NotesListItem {
  id: number
  description: string
  createdAt?: number
  /** The name of the user who wrote it. */
  createdBy: string
}

export function toNotesListItem(note: NoteResponse, metaData?: Metadata): NotesListItem {
  return { ...note, createdBy: nameOf(metaData, 'createdBy', note.createdBy) ?? '' }
}

/** A record that notes are written on. */
export interface NotedRecord {
  kind: RecordKind
  id: number
}

/** Where a note is sent. */
const NEW_NOTES: Record<NotedRecord['kind'], typeof onRelation> = {
  lead: onRelation,
  contact: onRelation,
  deal: onRelation,
  company: onRelation,
  task: onRelation,
}

function onRelation(record: NotedRecord, description: string) {
  return { path: 'notes/relation', body: { sourceEntity: { description }, ...targetOf(record) } }
}

export class NotesRepository extends BaseApiService {
  /** The notes on a record, the newest first. Pages are counted from 0. */
  getNotes(record: NotedRecord, { page = 0, size = PAGE_SIZE } = {}) {
    return this.send('GET', 'notes/relation', {
      query: { ...targetOf(record), size, page, sort: 'createdAt,desc' },
      reply: pageOf(NoteResponse),
    })
  }

  async addNote(record: NotedRecord, description: string): Promise<void> {
    const { path, body } = NEW_NOTES[record.kind](record, description)
    await this.send('POST', path, { body })
  }
}

function targetOf({ kind, id }: NotedRecord) {
  return { targetEntityType: kind.toUpperCase(), targetEntityId: String(id) }
}
