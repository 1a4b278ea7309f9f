import { RequestBloc } from '../../core/bloc/request_bloc'
import type { ColumnResponse } from '../../data/records/layout'

/** The fields of the record kind that a screen shows, by their ids. */
export class EntityColumnsBloc extends RequestBloc<ColumnResponse[]> {
  constructor(private readonly repository: { getColumnsLayout(): Promise<ColumnResponse[]> }) {
    super()
  }

  override start(): void {
    this.getColumns()
  }

  getColumns(): Promise<void> {
    return this.refresh(() => this.repository.getColumnsLayout())
  }

  /** Asks again for columns that could not be loaded. */
  getMissingColumns(): void {
    if (this.state.kind === 'Error') this.getColumns()
  }

  getColumn(id: string): ColumnResponse | undefined {
    return this.data?.find((column) => column.id === id)
  }

  getColumnHeader(id: string): string {
    return this.getColumn(id)?.header ?? ''
  }

  getSortableColumns(): ColumnResponse[] {
    return (this.data ?? []).filter(({ isSortable }) => isSortable)
  }
}
