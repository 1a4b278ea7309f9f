import { RequestBloc } from '../../core/bloc/request_bloc'
import type { ColumnResponse, FieldType } from '../../data/records/layout'

/** Fields whose values are no use in a filter. */
const NOT_FILTERABLE: readonly FieldType[] = [
  'TIME_PICKER',
  'CHECKBOX',
  'RADIO_BUTTON',
  'PARAGRAPH_TEXT',
  'RICH_TEXT',
  'PHONE',
  'EMAIL',
  'UNDEFINED',
]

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

  getColumn(id: string): ColumnResponse | undefined {
    return this.data?.find((column) => column.id === id)
  }

  getColumnHeader(id: string): string {
    return this.getColumn(id)?.header ?? ''
  }

  getFilterableColumns(): ColumnResponse[] {
    return (this.data ?? []).filter(
      ({ isFilterable, fieldType }) => isFilterable && !NOT_FILTERABLE.includes(fieldType),
    )
  }

  getSortableColumns(): ColumnResponse[] {
    return (this.data ?? []).filter(({ isSortable }) => isSortable)
  }
}
