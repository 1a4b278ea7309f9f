import type { ReactNode } from 'react'
import { Provide, useBloc, useWatched } from '../../core/bloc/provide'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { PendingActivitiesBloc } from './pending_activities_bloc'
import { RecentNotesBloc } from './recent_notes_bloc'

/**
 * Asks for the tasks and notes of a record together with the record, where the user may read those of its kind.
 * `ActivityBlocks` shows them only if the record grants it, too.
 */
export function ActivitiesProvider({ children }: { children: ReactNode }) {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const permissions = useWatched(PermissionsBloc)
  // The page of a company shows neither.
  const mayReadTasks = kind !== 'company' && permissions.canAccessTaskAndReadThem(kind)
  const mayReadNotes = kind !== 'company' && permissions.canAccessNoteAndReadThem(kind)
  return (
    <Provide
      per={`${mayReadTasks} ${mayReadNotes}`}
      blocs={(find) => [
        ...(mayReadTasks ? [new PendingActivitiesBloc({ kind, id }, find(RecordChangesBloc))] : []),
        ...(mayReadNotes ? [new RecentNotesBloc({ kind, id }, find(RecordChangesBloc))] : []),
      ]}
    >
      {children}
    </Provide>
  )
}
