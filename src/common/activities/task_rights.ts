import type { PermissionsBloc } from '../blocs/permissions_bloc'
import type { RecordDetailsBloc } from '../record/record_details_bloc'

/** Whether the user may change the tasks in the feed of a record. Those of a deal say no themselves, if they have to. */
export function mayEditFeedTasks(record: RecordDetailsBloc, permissions: PermissionsBloc): boolean {
  if (record.kind === 'deal') return true
  return record.kind === 'lead' && !record.isOwned()
    ? permissions.hasUpdateAllAccess('task')
    : permissions.hasUpdateAccess('task')
}

/** Whether the user may change the pending tasks on a record's page. */
export function mayEditPendingTasks(record: RecordDetailsBloc, permissions: PermissionsBloc): boolean {
  const mayEdit =
    record.kind === 'deal' ? permissions.hasUpdateAccess('task') : mayEditFeedTasks(record, permissions)
  return mayEdit && record.getRights().hasTaskAccess()
}
