import type { UserBloc } from '../../../common/blocs/user_bloc'
import { getUserId } from '../../../common/form/record_requests'
import { formatToUtcString } from '../../../core/utils/dates'
import { getNextAbsolute30Minutes } from '../../../core/utils/half_hours'
import { toEntityLookup } from '../../../data/records/record_values'
import type { Entity, RecordKind, RecordReference } from '../../../data/records/records_repository'

/** Where new records name the user who adds them, unless the user picks somebody else. */
const USER_FIELDS: Partial<Record<RecordKind, string>> = {
  lead: 'ownerId',
  contact: 'ownerId',
  task: 'assignedTo',
}

/** The values that a new record starts with. */
export async function getPreset(kind: RecordKind, user: UserBloc, relatedTo?: RecordReference) {
  const field = USER_FIELDS[kind]
  if (!field) return {}
  const id = await getUserId(user)
  return {
    [field]: id,
    ...(kind === 'task' && getTaskPreset(relatedTo)),
    metaData: { idNameStore: { [field]: { [id]: user.getFullName() } } },
  }
}

function getTaskPreset(relatedTo?: RecordReference): Entity {
  return {
    reminder: 'ONE_HOUR',
    dueDate: formatToUtcString(getNextAbsolute30Minutes(Temporal.Now.zonedDateTimeISO())),
    ...(relatedTo && { relation: [toEntityLookup(relatedTo)] }),
  }
}
