import { Bloc } from '../../core/bloc/bloc'
import { RequestBloc } from '../../core/bloc/request_bloc'
import { EntityRepository } from '../../data/records/entity_repository'
import type { EntityType } from '../../data/records/entity_type'
import {
  defaultSortParam,
  type JsonRule,
  type SmartFilterResponse,
  type SortParam,
} from '../../data/records/search'
import { getSavedRules } from './json_rules'

// What a listing asks for, one thing in each holder. The listing follows them all.

/** The saved searches of a record kind. */
export class SmartFiltersBloc extends RequestBloc<SmartFilterResponse[]> {
  readonly #repository = new EntityRepository()

  constructor(private readonly kind: EntityType) {
    super()
  }

  getSmartFiltersList(): Promise<void> {
    return this.request(() => this.#repository.getSmartLists(this.kind))
  }
}

export interface AppliedFilters {
  /** The saved search that they come from. */
  name: string
  rules: readonly JsonRule[]
}

/** How long the first records wait for the preferred smart list, in milliseconds. */
const PREFERRED_PATIENCE = 5_000

/** The filters that are applied. A kind with saved searches begins with the user's preferred one; nothing until it is known. */
export class ApplyFiltersBloc extends Bloc<AppliedFilters | undefined> {
  constructor(private readonly kindWithSmartLists?: EntityType) {
    super(kindWithSmartLists ? undefined : { name: '', rules: [] })
  }

  override start(): void {
    if (this.kindWithSmartLists) this.#beginWithPreferred(this.kindWithSmartLists)
  }

  selectSmartFilter({ name, searchRequest }: SmartFilterResponse): void {
    this.emit({ name, rules: getSavedRules(searchRequest?.jsonRule) })
  }

  /** Changed filters keep the name that they come from. Without any, all records are there, whatever the name says. */
  applyFilters(rules: readonly JsonRule[]): void {
    this.emit({ name: (rules.length && this.state?.name) || '', rules })
  }

  /** Without an answer, the listing shows all records rather than nothing. */
  async #beginWithPreferred(kind: EntityType): Promise<void> {
    const all = { name: '' }
    const preferred = await Promise.race([
      new EntityRepository().getPreferredFilter(kind).catch(() => all),
      new Promise<typeof all>((resolve) => setTimeout(resolve, PREFERRED_PATIENCE, all)),
    ])
    if (!this.state) this.selectSmartFilter(preferred)
  }
}

export class ApplySortBloc extends Bloc<SortParam> {
  constructor(readonly initSortParam = defaultSortParam) {
    super(initSortParam)
  }

  applySort(sort: SortParam): void {
    this.emit(sort)
  }
}

/** What is searched for in all fields; empty when nothing is. */
export class ApplySearchBloc extends Bloc<string> {
  constructor() {
    super('')
  }

  search(text: string): void {
    this.emit(text.trim())
  }

  clearSearch(): void {
    this.emit('')
  }
}
