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

// A listing follows these holders: each holds one part of its request.

/** The smart lists of a record kind. */
export class SmartFiltersBloc extends RequestBloc<SmartFilterResponse[]> {
  readonly #repository = new EntityRepository()

  constructor(private readonly kind: EntityType) {
    super()
  }

  getSmartFiltersList(): Promise<void> {
    return this.request(() => this.#repository.getSmartLists(this.kind))
  }
}

interface AppliedFilters {
  /** The one that the rules come from, also when they have been edited since. */
  smartList?: SmartFilterResponse
  rules: readonly JsonRule[]
}

/** How long the first records wait for the preferred smart list, in milliseconds. */
const PREFERRED_PATIENCE = 5_000

/** The filters that are applied. A kind with smart lists begins with the user's preferred one: undefined until that is known. */
export class ApplyFiltersBloc extends Bloc<AppliedFilters | undefined> {
  constructor(private readonly kindWithSmartLists?: EntityType) {
    super(kindWithSmartLists ? undefined : { rules: [] })
  }

  override start(): void {
    if (this.kindWithSmartLists) this.#beginWithPreferred(this.kindWithSmartLists)
  }

  selectSmartFilter(smartList: SmartFilterResponse): void {
    this.emit({ smartList, rules: getSavedRules(smartList.searchRequest?.jsonRule) })
  }

  /** Edited filters keep the name of the smart list that they were made from; it goes when no rule is left. */
  applyFilters(rules: readonly JsonRule[]): void {
    this.emit({ smartList: rules.length ? this.state?.smartList : undefined, rules })
  }

  /** Without an answer, the listing shows all records rather than nothing. */
  async #beginWithPreferred(kind: EntityType): Promise<void> {
    const preferred = await Promise.race([
      new EntityRepository().getPreferredFilter(kind).catch(() => undefined),
      new Promise<undefined>((resolve) => setTimeout(resolve, PREFERRED_PATIENCE)),
    ])
    if (this.state) return
    if (preferred) this.selectSmartFilter(preferred)
    else this.applyFilters([])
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

/** The text that is searched for in all fields; empty without a search. */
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
