import { RequestBloc } from '../../core/bloc/request_bloc'
import type { StandardPicklists } from '../../data/account/account_models'
import { UserApiService } from '../../data/account/user_api_service'

/** The currencies and time zones of the account. The start does without them: whoever needs them first asks for them. */
export class StandardPicklistsBloc extends RequestBloc<StandardPicklists> {
  readonly #service = new UserApiService()

  getStandardPicklists(): Promise<void> {
    return this.requestOnce(() => this.#service.getStandardPicklists())
  }

  /** Empty for a currency that the account has given up. */
  getCurrencyName(id?: number): string {
    return this.data?.CURRENCY.find((currency) => currency.id === id)?.name ?? ''
  }

  /** Undefined for a currency that the account doesn't have. */
  getCurrencyId(name: string): number | undefined {
    return this.data?.CURRENCY.find((currency) => currency.name === name)?.id
  }
}
