import * as v from 'valibot'
import { SEARCH_DELAY } from '../../core/bloc/paged_bloc'
import { RequestBloc } from '../../core/bloc/request_bloc'
import { same } from '../../core/utils/same'
import { ApiException, NoConnectionException, NotSentException } from '../../data/network/exceptions'
import { PhonesAndEmails } from '../../data/records/record_values'
import type { Entity } from '../../data/records/records_repository'
import type { RecordChange, RecordChangesBloc } from '../blocs/record_changes_bloc'

interface Requests<Saved> {
  save(entity: Entity): Promise<Saved>
  /** For new records, which must not be saved twice. An edit is simply sent again. */
  recovery?: Recovery
  /** Sends what can only follow once the record is there, such as a file. The record is saved even if this fails. */
  follow?(saved: Outcome<Saved>, entity: Entity): Promise<Outcome<Saved>>
}

interface Recovery {
  /** Called when the form opens, so that the first save needn't wait for it. */
  prepare?(): Promise<unknown>
  /** Gives the id of the record that holds these values, if there is one. */
  find(sent: Entity): Promise<number | undefined>
  edit(id: number, entity: Entity): Promise<unknown>
}

/** The connection broke before the answer came. The record may have been saved all the same. */
export class UnansweredException extends Error {}

/** What a save gives. Of a record that was found again, only the id is known. */
type Outcome<Saved> = Saved | { id: number }

/** Sends a form, whatever it is for. However often and whenever the user saves, no record is there twice. */
export class SaveEntityBloc<Saved> extends RequestBloc<Outcome<Saved>> {
  /** The values that were sent without an answer, the last ones first: one new record may hold any of them. */
  readonly #unanswered: Entity[] = []
  #mayBeSaved = false

  constructor(
    private readonly requests: Requests<Saved>,
    private readonly change: RecordChange,
    private readonly changes: RecordChangesBloc,
  ) {
    super()
  }

  override start(): void {
    this.requests.recovery?.prepare?.()
  }

  /** Whether the form was sent, and nobody knows yet what came of it. */
  get mayBeSaved(): boolean {
    return this.#mayBeSaved
  }

  /** While a save is on its way, and after it was done, another one does nothing. */
  saveForm(getEntity: () => Promise<Entity>): Promise<void> {
    return this.requestOnce(() => this.#save(getEntity))
  }

  /** The user leaves a form that may have been saved: what it would have changed is out of date. */
  override stop(): void {
    if (this.#mayBeSaved) this.changes.announce(this.change)
    super.stop()
  }

  async #save(getEntity: () => Promise<Entity>): Promise<Outcome<Saved>> {
    if (!navigator.onLine) throw new NoConnectionException()
    const entity = await getEntity()
    const saved = await this.#send(entity).catch((error) => {
      if (!isUnanswered(error)) throw error
      this.#mayBeSaved = true
      throw new UnansweredException()
    })
    const outcome = (await this.requests.follow?.(saved, entity)) ?? saved
    this.changes.announce({ ...this.change, saved: v.parse(PhonesAndEmails, entity) })
    return outcome
  }

  async #send(entity: Entity): Promise<Outcome<Saved>> {
    const { save, recovery } = this.requests
    const found = recovery && this.#unanswered.length && (await lookPatiently(() => this.#find(recovery)))
    this.#mayBeSaved = false
    if (found) this.changes.announce(this.change)
    // Of several that were sent, the record may hold more than the one that it is found by.
    if (found && this.#unanswered.length === 1 && same(found.entity, entity)) return { id: found.id }
    this.#unanswered.unshift(entity)
    try {
      if (!found) return await save(entity)
      await recovery.edit(found.id, withEmptied(this.#unanswered, entity))
      return { id: found.id }
    } catch (error) {
      if (!isUnanswered(error)) this.#unanswered.shift()
      throw error
    }
  }

  async #find({ find }: Recovery) {
    for (const entity of this.#unanswered) {
      const id = await find(entity)
      if (id !== undefined) return { id, entity }
    }
  }
}

/** Looks again and again for a record that isn't found, as long as searches may be behind. */
export async function lookPatiently<Found>(
  find: () => Promise<Found | undefined>,
): Promise<Found | undefined> {
  for (let waited = 0; ; waited += PAUSE) {
    const found = await find()
    if (found !== undefined || waited >= SEARCH_DELAY) return found
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
  }
}

const PAUSE = 1_000

/** Behind a gateway, the service may have done its work before the gateway gave up. */
export const isUnanswered = (error: unknown) =>
  (error instanceof NoConnectionException && !(error instanceof NotSentException)) ||
  (error instanceof ApiException && [502, 504].includes(error.status))

/** A value that was sent once and is gone from the form has to be emptied in the record. */
function withEmptied(sent: readonly Entity[], entity: Entity): Entity {
  const emptied = (values: Entity) => Object.fromEntries(Object.keys(values).map((key) => [key, undefined]))
  const customOf = ({ customFieldValues }: Entity) => customFieldValues as Entity | undefined
  const customFieldValues = Object.assign({}, ...sent.map((former) => emptied(customOf(former) ?? {})))
  return {
    ...Object.assign({}, ...sent.map(emptied)),
    ...entity,
    customFieldValues: { ...customFieldValues, ...customOf(entity) },
  }
}
