import { Bloc } from '../../core/bloc/bloc'
import { RequestBloc } from '../../core/bloc/request_bloc'
import type { EntityType } from '../../data/records/entity_type'
import type { ColumnResponse } from '../../data/records/layout'

interface Source {
  getColumnsLayout(): Promise<ColumnResponse[]>
}

/** The fields of one record kind, by their ids. */
export class EntityColumnsBloc extends RequestBloc<ColumnResponse[]> {
  constructor(private readonly repository: Source) {
    super()
  }

  override start(): void {
    this.requestOnce(() => this.repository.getColumnsLayout())
  }

  /** Loads the columns anew. The old ones stay if that fails. */
  getColumns(): Promise<void> {
    return this.refresh(() => this.repository.getColumnsLayout())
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

/** Lends each kind's columns to its list and to the pages of its records, so that they are asked for once. */
export class SharedColumnsBloc extends Bloc<undefined> {
  readonly #byKind = new Map<EntityType, EntityColumnsBloc>()

  constructor() {
    super(undefined)
  }

  getColumnsOf(kind: EntityType, repository: Source): EntityColumnsBloc {
    const columns = this.#byKind.get(kind) ?? new EntityColumnsBloc(repository)
    this.#byKind.set(kind, columns)
    return columns
  }
}
