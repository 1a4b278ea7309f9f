import type { ComponentType, ReactNode } from 'react'
import type { RecordKind } from '../../data/records/records_repository'
import type { PermissionsBloc } from '../blocs/permissions_bloc'
import type { RecordDetailsBloc } from '../record/record_details_bloc'

/** What is different on the pages of each record kind. */
export interface RecordPage {
  kind: RecordKind
  /** Stands in the header in place of the plain name. */
  getTitle?: (record: RecordDetailsBloc) => string
  /** Whether the record's number stands below the name. */
  hasNumber?: boolean
  /** Stand below the name, each after the header of its column. Empty ones are left out. */
  getLines: (record: RecordDetailsBloc) => readonly { column: string; value: ReactNode }[]
  /** Stands in place of the initials. */
  Picture?: ComponentType
  /** Stands beside the number while there is room for all lines. */
  Badge?: ComponentType
  hasPipeline: boolean
  /** Whether the foot offers to chat with, call and write to a person, beside the round button. */
  hasBottomBar: boolean
  /** Whether the round button is there, if it has anything to offer. */
  mayAct: (record: RecordDetailsBloc, permissions: PermissionsBloc) => boolean
  /** The cards that lead to the other panes. */
  Home: ComponentType
}
