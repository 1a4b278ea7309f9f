import type { ReactNode } from 'react'
import type { EntityType } from '../../data/records/entity_type'
import type { ColumnResponse } from '../../data/records/layout'
import type { Metadata } from '../../data/records/record_values'
import type { JsonRule, SortParam } from '../../data/records/search'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'

interface Records<Content> {
  content: readonly Content[]
  last: boolean
  totalElements: number
  metaData?: Metadata
}

/** What makes a listing of one record kind. Everything else is the same for all. */
export interface Listing<Content, Row extends { id: number }> {
  kind: EntityType
  repository: {
    getColumnsLayout(): Promise<ColumnResponse[]>
    search(query: { jsonRule?: JsonRule; page: number; sortParam: SortParam }): Promise<Records<Content>>
  }
  hasSmartLists: boolean
  /** What is asked for in the search sheet; left out where the kind can't be searched. */
  searchHint?: string
  firstSort?: SortParam
  firstPage?: number
  /** Holds whatever the user filters by. */
  alwaysRule?: JsonRule
  toRow(record: Content, metaData?: Metadata): Row
  /** The content of a row. */
  drawRow(row: Row, columns: EntityColumnsBloc): ReactNode
  /** Both answer with true when the list is no longer right. */
  open(row: Row): Promise<unknown>
  add(): Promise<unknown>
}
