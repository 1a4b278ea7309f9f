import { formatToUtcString } from '../../core/utils/dates'
import { getNextAbsolute30Minutes } from '../../core/utils/half_hours'
import { ApiException } from '../../data/network/exceptions'
import { isSameReference } from '../../data/records/entity_type'
import { type EntityLookupResponse, referenceOf, toEntityLookup } from '../../data/records/record_values'
import type { Entity, RecordKind, RecordReference } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import type { UserBloc } from '../blocs/user_bloc'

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

/** Saves a record of any kind, and finds a new one again when its save got no answer. */
export function requestsOf(kind: RecordKind, id: number | undefined, user: UserBloc) {
  const repository = repositoryOf(kind)
  if (id !== undefined) return { save: (entity: Entity) => repository.edit(id, entity) }
  // What was there before the form can't be the record that it makes, however much they have in common.
  let former: Promise<Set<unknown> | undefined> | undefined
  async function askFormer(): Promise<void> {
    const ids = repository.getNewest().then((newest) => new Set<unknown>(newest.map(({ id }) => id)))
    former = ids.catch(() => undefined)
    await former
  }
  return {
    async save(entity: Entity) {
      // If they still can't be told, none is ruled out.
      if (!(await former)) await askFormer()
      return repository.save(entity)
    },
    recovery: {
      prepare: askFormer,
      edit: (id: number, entity: Entity) => repository.edit(id, entity),
      async find(sent: Entity): Promise<number | undefined> {
        const [ids, userId, newest] = await Promise.all([
          former,
          getUserId(user),
          repository.getNewest(Object.keys(sent)).catch(noneToSee),
        ])
        const found = newest.find(
          (record) => !ids?.has(record.id) && holds(record.createdBy, { id: userId }) && holds(record, sent),
        )
        return found?.id as number | undefined
      },
    },
  }
}

/** Who may not see any records may still add one. */
function noneToSee(error: unknown): Entity[] {
  if (error instanceof ApiException && error.status === 403) return []
  throw error
}

/** Waits for the profile, and asks for it again if it has failed before. */
export async function getUserId(user: UserBloc): Promise<number> {
  await user.getUserData()
  if (user.state.kind === 'Error') throw user.state.error
  return user.getUserId() as number
}

/** Whether the service keeps a value that was sent: of what is referred to, the id alone has to be the same. */
function holds(kept: unknown, sent: unknown): boolean {
  if (isBlank(sent)) return isBlank(kept)
  if (Array.isArray(sent))
    return (
      Array.isArray(kept) &&
      kept.length === sent.length &&
      sent.every((one) => kept.some((other) => holds(other, one)))
    )
  if (typeof sent !== 'object') return idOf(kept) === sent
  if ('targetEntityId' in (sent as Entity))
    return isSameReference(referenceOf(Object(kept)), referenceOf(sent as EntityLookupResponse))
  const { id, ...rest } = sent as Entity
  if (id !== undefined) return idOf(kept) === id && (!rest.stage || holds((kept as Entity).stage, rest.stage))
  return Object.entries(sent as Entity).every(([key, value]) =>
    holds((kept as Entity | undefined)?.[key], value),
  )
}

const idOf = (kept: unknown) => (typeof kept === 'object' ? (kept as Entity | null)?.id : kept)

const isBlank = (value: unknown) =>
  value === undefined || value === '' || value === false || (Array.isArray(value) && !value.length)
