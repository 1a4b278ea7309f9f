import type { Find } from '../../core/bloc/provide'
import { RequestBloc } from '../../core/bloc/request_bloc'
import type { EstimatedValueResponse } from '../../data/records/deals_repository'
import type { MoneyResponse } from '../../data/records/record_values'
import { isTouchedBy, RecordChangesBloc } from '../blocs/record_changes_bloc'
import { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'
import { UserBloc } from '../blocs/user_bloc'

interface Total {
  numberOfDeals: number
  value: MoneyResponse
}

/** How many deals a contact or company has, and what they are worth together in the user's currency. */
export class EstimatedValuesBloc extends RequestBloc<EstimatedValueResponse[]> {
  readonly #changes
  readonly #picklists
  readonly #user

  constructor(
    find: Find,
    /** Without a currency, the service chooses one. */
    private readonly fetchValues: (baseCurrencyId?: number) => Promise<EstimatedValueResponse[]>,
  ) {
    super()
    this.#changes = find(RecordChangesBloc)
    this.#picklists = find(StandardPicklistsBloc)
    this.#user = find(UserBloc)
  }

  override start(): void {
    this.follow(this.#changes, (change) => {
      if (this.state.kind === 'Default' || isTouchedBy('deal', change)) this.getEstimatedValues()
    })
    this.follow(this.#changes.found, (change) => isTouchedBy('deal', change) && this.getEstimatedValues())
  }

  getEstimatedValues(): Promise<void> {
    return this.refresh(async () => {
      await Promise.all([this.#user.getUserData(), this.#picklists.getStandardPicklists()])
      for (const { state } of [this.#user, this.#picklists]) if (state.kind === 'Error') throw state.error
      return this.fetchValues(this.#getCurrencyId())
    })
  }

  /** Of the deals of these forecasting types, or of all that were asked for. Undefined until that is known. */
  getTotal(forecastingTypes?: readonly string[]): Total | undefined {
    if (!this.data) return
    const total = { numberOfDeals: 0, value: { currencyId: this.#getCurrencyId(), value: 0 } }
    for (const { groupId, numberOfDeals, totalEstimatedValue } of this.data) {
      if (forecastingTypes && !forecastingTypes.includes(groupId)) continue
      total.numberOfDeals += numberOfDeals
      total.value.value += totalEstimatedValue?.value ?? 0
      // Without the user's currency, the service has chosen another one.
      total.value.currencyId ??= totalEstimatedValue?.currencyId
    }
    return total
  }

  #getCurrencyId(): number | undefined {
    return this.#picklists.getCurrencyId(this.#user.getCurrencyName())
  }
}
