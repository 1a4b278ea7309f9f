import { type Page, PagedBloc } from '../../core/bloc/paged_bloc'
import {
  type NotesListItem,
  NotesRepository,
  type PagedNotesRecord,
  toNotesListItem,
} from '../../data/activities/notes_repository'
import { PAGE_SIZE } from '../../data/records/records_repository'

/** The notes on a record, the newest first. */
export class NotesBloc extends PagedBloc<NotesListItem> {
  protected readonly pageSize = PAGE_SIZE
  readonly #repository = new NotesRepository()

  constructor(private readonly record: PagedNotesRecord) {
    super()
  }

  protected async fetchPage(page: number, size: number): Promise<Page<NotesListItem>> {
    const { content, last, metaData } = await this.#repository.getNotes(this.record, { page, size })
    return { rows: content.map((note) => toNotesListItem(note, metaData)), isLast: last }
  }
}
