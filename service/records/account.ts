import type { IdStore } from '../currencies'
import type { Kind } from '../users'
import type { Referable } from './fields'
import type { SmartList } from './smart_lists'

/** A record as it is kept: its standard and custom fields side by side, and of what it refers to the id alone. */
export interface Entity {
  id: number
  [field: string]: unknown
}

type ForecastingType = 'OPEN' | 'CLOSED_WON' | 'CLOSED_LOST' | 'CLOSED_UNQUALIFIED'

export interface Stage extends IdStore {
  position: number
  forecastingType: ForecastingType
  description?: string
}

export interface Pipeline extends Entity {
  name: string
  /** The records that go through it. */
  entityType: 'LEAD' | 'DEAL'
  lostReasons: readonly string[]
  unqualifiedReasons: readonly string[]
  /** The open ones first. */
  stages: Stage[]
}

export interface StageOfPipeline {
  stage: Stage
  pipeline: Pipeline
}

/** The types of entities in an account. */
export type Kept = Referable | 'message' | 'emailThread'

/** Everything that the company holds in its account. */
export class Account {
  readonly #entities = new Map<string, Map<number, Entity>>()
  readonly #stages = new Map<number, StageOfPipeline>()
  readonly #later = new Map<Kept, () => void>()
  /** The entities before each of the last changes, the oldest first. */
  readonly #former = new Set<Map<string, Entity[]>>()
  #lastId = 10_000

  constructor(readonly smartLists: readonly SmartList[]) {}

  /** No two records have the same id, of whatever kind they are: what mixes up kinds shows. */
  nextId(): number {
    return ++this.#lastId
  }

  add<Added extends Entity>(type: Kept, entity: Added): Added {
    this.#all(type).set(entity.id, entity)
    return entity
  }

  /** `make` adds the records of these types when one of them is first asked for. */
  addLater(types: readonly Kept[], make: () => void): void {
    for (const type of types) this.#later.set(type, make)
  }

  remove(type: Kept, { id }: Entity): void {
    this.#all(type).delete(id)
  }

  addPipeline(pipeline: Pipeline): Pipeline {
    for (const stage of pipeline.stages) this.#stages.set(stage.id, { stage, pipeline })
    return this.add('pipeline', pipeline)
  }

  all(type: Kept): Entity[] {
    return [...this.#all(type).values()]
  }

  /** As searches find them: the latest changes may be missing. */
  indexed(type: Kept): Entity[] {
    const [former] = this.#former
    return former?.get(type) ?? this.all(type)
  }

  /** Hides from searches for some milliseconds whatever changes from now on. */
  delaySearches(delay: number): void {
    const types = [...this.#entities.keys(), ...this.#later.keys()] as Kept[]
    const former = new Map(types.map((type) => [type, this.all(type).map((entity) => ({ ...entity }))]))
    this.#former.add(former)
    setTimeout(() => this.#former.delete(former), delay)
  }

  find(type: Kept, id: unknown): Entity | undefined {
    return this.#all(type).get(id as number)
  }

  stage(id: unknown) {
    return this.#stages.get(id as number)
  }

  stageName(id: unknown): IdStore | undefined {
    const found = this.#stages.get(id as number)
    return found && { id: found.stage.id, name: found.stage.name }
  }

  #all(type: Kept): Map<number, Entity> {
    const make = this.#later.get(type)
    if (make) {
      for (const [other, makeOther] of this.#later) if (makeOther === make) this.#later.delete(other)
      make()
    }
    const known = this.#entities.get(type) ?? new Map<number, Entity>()
    this.#entities.set(type, known)
    return known
  }
}

/** The name that people know a record by. */
export function nameOf({ name, firstName, lastName }: Entity): string {
  return String(name ?? [firstName, lastName].filter(Boolean).join(' '))
}

export const userWith = (id: number, account: Account) => {
  return { id, name: nameOf(account.find('user', id) as Entity) }
}

/** Without a stage, a lead counts as open, a deal as neither open nor closed. */
export function forecastingTypeAt(stage: Stage | undefined, kind: Kind): ForecastingType | undefined {
  return stage?.forecastingType ?? (kind === 'lead' ? 'OPEN' : undefined)
}

/** Where a record begins that is put into the pipeline. */
export const firstStage = ({ stages }: Pipeline) => stages[0] as Stage
