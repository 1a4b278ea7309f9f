import { RequestBloc } from '../../core/bloc/request_bloc'
import {
  type NotesListItem,
  NotesRepository,
  type PagedNotesRecord,
  toNotesListItem,
} from '../../data/activities/notes_repository'
import type { RecordChangesBloc } from '../blocs/record_changes_bloc'

/** The four newest notes on a record. */
export class RecentNotesBloc extends RequestBloc<NotesListItem[]> {
  readonly #repository = new NotesRepository()

  constructor(
    private readonly record: PagedNotesRecord,
    private readonly changes: RecordChangesBloc,
  ) {
    super()
  }

  override start(): void {
    this.follow(this.changes, (change) => {
      if (this.state.kind === 'Default' || change?.kind === 'note') this.getRecentNotes()
    })
  }

  getRecentNotes(): Promise<void> {
    return this.refresh(async () => {
      const { content, metaData } = await this.#repository.getNotes(this.record, { size: 4 })
      return content.map((note) => toNotesListItem(note, metaData))
    })
  }
}
