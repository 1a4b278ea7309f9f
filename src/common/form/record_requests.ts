import { toDateTime } from '../../core/utils/dates'
import { ApiException } from '../../data/network/exceptions'
import { isSameReference } from '../../data/records/entity_type'
import { type EntityLookupResponse, referenceOf } from '../../data/records/record_values'
import type { Entity, RecordKind } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import type { UserBloc } from '../blocs/user_bloc'

/** Saves a record of any kind, and finds a new one again when its save got no answer. */
export function requestsOf(kind: RecordKind, id: number | undefined, user: UserBloc) {
  const repository = repositoryOf(kind)
  if (id !== undefined) return { save: (entity: Entity) => repository.edit(id, entity) }
  const former = new FormerRecords(() => repository.getNewest())
  return {
    async save(entity: Entity) {
      await former.know()
      return repository.save(entity)
    },
    recovery: {
      prepare: () => former.ask(),
      edit: (id: number, entity: Entity) => repository.edit(id, entity),
      async find(sent: Entity): Promise<number | undefined> {
        const [userId, newest] = await Promise.all([getUserId(user), repository.getNewest().catch(noneToSee)])
        const newcomers = newest.filter(({ id }) => !former.has(id))
        const records = await Promise.all(
          newcomers.map(({ id }) => repository.getDetails(id).catch(noneOfTheUser)),
        )
        const found = records.find(
          (record) =>
            record &&
            !former.isOlder(record.createdAt) &&
            (isBlank(record.createdBy) || holds(record.createdBy, { id: userId })) &&
            holds(record, sent),
        )
        return found?.id as number | undefined
      },
    },
  }
}

/** How long the first save waits for the former records, in milliseconds. */
const FORMER_PATIENCE = 3_000
const MINUTE = 60_000

/**
 * The records that were there before a form: none of them can be the one that it makes, however much they have in common.
 * If they can't be told, the time of their making may rule them out.
 */
export class FormerRecords {
  #ids?: ReadonlySet<unknown>
  #asked?: Promise<void>
  /** A list that comes after a save may hold the new record. */
  #isTooLate = false
  readonly #openedAt = Date.now()

  constructor(private readonly search: () => Promise<readonly { id?: unknown }[]>) {}

  ask(): Promise<void> {
    this.#asked = this.search().then(
      (records) => {
        if (!this.#isTooLate) this.#ids = new Set(records.map(({ id }) => id))
      },
      () => {},
    )
    return this.#asked
  }

  /** Called before each save: the first one waits a little for the answer. */
  async know(): Promise<void> {
    if (this.#isTooLate) return
    await Promise.race([
      this.#askTwice(),
      new Promise<void>((resolve) => setTimeout(resolve, FORMER_PATIENCE)),
    ])
    this.#isTooLate = true
  }

  has(id: unknown): boolean {
    return this.#ids?.has(id) ?? false
  }

  /** Whether a record was made before the form. The phone's clock may be a little fast. */
  isOlder(createdAt: unknown): boolean {
    const madeAt = toDateTime(String(createdAt))?.epochMilliseconds
    return !this.#ids && madeAt !== undefined && madeAt < this.#openedAt - 5 * MINUTE
  }

  /** Asks once more if the first try has failed. */
  async #askTwice(): Promise<void> {
    await this.#asked
    if (!this.#ids) await this.ask()
  }
}

/** Who may not see any records may still add one. */
function noneToSee(error: unknown): [] {
  if (error instanceof ApiException && error.status === 403) return []
  throw error
}

/** A newcomer that the user may not see, or that is gone already, was added by somebody else. */
function noneOfTheUser(error: unknown): undefined {
  if (!(error instanceof ApiException && [403, 404].includes(error.status))) throw error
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
  if (typeof sent !== 'object') return isSameValue(idOf(kept), sent)
  if ('targetEntityId' in (sent as Entity))
    return isSameReference(referenceOf(Object(kept)), referenceOf(sent as EntityLookupResponse))
  const { id, ...rest } = sent as Entity
  if (id !== undefined)
    return isSameValue(idOf(kept), id) && (!rest.stage || holds((kept as Entity).stage, rest.stage))
  return Object.entries(sent as Entity).every(([key, value]) =>
    holds((kept as Entity | undefined)?.[key], value),
  )
}

const idOf = (kept: unknown) => (typeof kept === 'object' ? (kept as Entity | null)?.id : kept)

/** The service may write an id as a text, and a moment in another way than it was sent. */
const isSameValue = (kept: unknown, sent: unknown) =>
  String(kept) === String(sent) || (typeof sent === 'string' && isSameMoment(kept, sent))

function isSameMoment(kept: unknown, sent: string): boolean {
  const moment = toDateTime(sent)?.epochMilliseconds
  const keptMoment = typeof kept === 'number' ? kept : toDateTime(String(kept))?.epochMilliseconds
  return moment !== undefined && moment === keptMoment
}

const isBlank = (value: unknown) =>
  value === undefined || value === '' || value === false || (Array.isArray(value) && !value.length)
