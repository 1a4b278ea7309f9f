import { RequestBloc } from '../../core/bloc/request_bloc'
import { DealsRepository, type EstimatedValueResponse } from '../../data/records/deals_repository'
import type { MoneyResponse } from '../../data/records/record_values'
import { isTouchedBy, type RecordChangesBloc } from '../blocs/record_changes_bloc'
import type { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'
import type { UserBloc } from '../blocs/user_bloc'

interface DealsOf {
  entityType: 'contact' | 'company'
  entityId: number
  dealsWithoutPipeline: boolean
}

/** The app-wide holders that the totals depend on. */
interface Sources {
  changes: RecordChangesBloc
  picklists: StandardPicklistsBloc
  user: UserBloc
}

interface Total {
  numberOfDeals: number
  value: MoneyResponse
}

/** How many deals a contact or company has, and what they are worth together in the user's currency. */
export class EstimatedValuesBloc extends RequestBloc<EstimatedValueResponse[]> {
  readonly #repository = new DealsRepository()

  constructor(
    private readonly deals: DealsOf,
    private readonly sources: Sources,
  ) {
    super()
  }

  override start(): void {
    this.follow(this.sources.changes, (change) => {
      if (this.state.kind === 'Default' || isTouchedBy('deal', change)) this.getEstimatedValues()
    })
  }

  getEstimatedValues(): Promise<void> {
    return this.refresh(async () => {
      const { user, picklists } = this.sources
      await Promise.all([user.getUserData(), picklists.getStandardPicklists()])
      for (const { state } of [user, picklists]) if (state.kind === 'Error') throw state.error
      return this.#repository.getEstimatedValues(
        { ...this.deals, baseCurrencyId: this.#getCurrencyId() },
        this.deals,
      )
    })
  }

  /** Undefined until the total of these forecasting types is known. */
  getTotal(forecastingTypes: readonly string[]): Total | undefined {
    if (!this.data) return
    const total = { numberOfDeals: 0, value: { currencyId: this.#getCurrencyId(), value: 0 } }
    for (const { groupId, numberOfDeals, totalEstimatedValue } of this.data) {
      if (!forecastingTypes.includes(groupId)) continue
      total.numberOfDeals += numberOfDeals
      total.value.value += totalEstimatedValue?.value ?? 0
      // Without the user's currency, the service has chosen another one.
      total.value.currencyId ??= totalEstimatedValue?.currencyId
    }
    return total
  }

  #getCurrencyId(): number | undefined {
    return this.sources.picklists.getCurrencyId(this.sources.user.getCurrencyName())
  }
}
