import type { ReactNode } from 'react'
import { type Find, Provide } from '../../core/bloc/provide'
import type { RecordKind } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import { SharedColumnsBloc } from '../blocs/entity_columns_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { RecordDetailsBloc } from './record_details_bloc'

/** What opens a record. */
export interface RecordProps {
  id: number
  /** As a list shows it: it is there before the record is. */
  name?: string
  /** Also from the list: a name of several words doesn't tell which of them begins the last name. */
  initials?: string
}

interface Props extends RecordProps {
  kind: RecordKind
  children: ReactNode
}

/** Loads a record for the components below, with the columns of its kind. */
export function RecordProvider({ kind, children, ...record }: Props) {
  return (
    <Provide
      blocs={(find) => [
        makeRecordDetails(kind, record, find),
        find(SharedColumnsBloc).getColumnsOf(kind, repositoryOf(kind)),
      ]}
    >
      {children}
    </Provide>
  )
}

/** For pages that do without the columns. */
export function makeRecordDetails(
  kind: RecordKind,
  { id, ...listed }: RecordProps,
  find: Find,
): RecordDetailsBloc {
  const sources = {
    changes: find(RecordChangesBloc),
    permissions: find(PermissionsBloc),
    user: find(UserBloc),
  }
  return new RecordDetailsBloc(kind, id, sources, listed)
}
