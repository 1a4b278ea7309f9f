import type { ComponentType, ReactNode } from 'react'
import type { Screens } from '../../core/navigation/navigator'
import type { EntityType } from '../../data/records/entity_type'
import type { ColumnResponse } from '../../data/records/layout'
import type { Metadata } from '../../data/records/record_values'
import type { JsonRule, SortParam } from '../../data/records/search'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'

interface Query {
  jsonRule?: JsonRule
  page: number
  size: number
  sortParam: SortParam
}

interface Records<Content> {
  content: readonly Content[]
  last: boolean
  totalElements: number
  metaData?: Metadata
}

/** Where a list's rows come from. */
export interface RowSource<Content, Row extends { id: number }> {
  repository: { search(query: Query): Promise<Records<Content>> }
  firstSort?: SortParam
  firstPage?: number
  /** Always added to the user's filters. */
  alwaysRule?: JsonRule | readonly JsonRule[]
  toRow(record: Content, metaData?: Metadata): Row
}

/** One record kind's own part of a list. Everything else is the same for all kinds. */
export interface RecordList<Content, Row extends { id: number }> extends RowSource<Content, Row> {
  kind: EntityType
  repository: RowSource<Content, Row>['repository'] & { getColumnsLayout(): Promise<ColumnResponse[]> }
  /** Names the row for screen readers. */
  getRowName(row: Row): string
  /** For people: their page shows the same ones from the start. */
  getInitials?(row: Row): string
  /** The content of the row's button, which begins with the name. */
  drawRow?(row: Row, columns: EntityColumnsBloc): ReactNode
  /** How many lines of text are as high as a usual row, if not as many as for most kinds. */
  lines?: number
  /** Draws the whole row instead, as an `article` with buttons of its own. */
  drawItem?(row: Row): ReactNode
  /** Stands beside the row's button, for what can be done without opening the record. */
  Mark?: ComponentType<{ row: Row }>
  /** Opened by a tap on a row. */
  screen: Extract<keyof Screens, `home/${string}_details` | 'home/quick_contact'>
}

/** A list of its own, in which the user searches, filters, sorts and adds records. */
export interface Listing<Content, Row extends { id: number }> extends RecordList<Content, Row> {
  hasSmartLists: boolean
  /** Tells in the search sheet which fields are searched. Without it, the kind can't be searched. */
  searchHint?: string
  add(): void
}
