import {
  type NotesListItem,
  NotesRepository,
  type PagedNotesRecord,
  toNotesListItem,
} from '../../data/activities/notes_repository'
import { FollowedDataBloc } from '../blocs/followed_data_bloc'
import type { RecordChangesBloc } from '../blocs/record_changes_bloc'

/** The four newest notes on a record. */
export class RecentNotesBloc extends FollowedDataBloc<NotesListItem[]> {
  readonly #repository = new NotesRepository()

  constructor(
    private readonly record: PagedNotesRecord,
    changes: RecordChangesBloc,
  ) {
    super(changes)
  }

  override start(): void {
    this.followChanges(
      () => this.getRecentNotes(),
      ({ kind }) => kind === 'note' && this.getRecentNotes(),
    )
  }

  getRecentNotes(): Promise<void> {
    return this.refresh(async () => {
      const { content, metaData } = await this.#repository.getNotes(this.record, { size: 4 })
      return content.map((note) => toNotesListItem(note, metaData))
    })
  }
}
