import { RequestBloc } from '../../core/bloc/request_bloc'
import type { Tenant } from '../../data/account/account_models'
import { UserApiService } from '../../data/account/user_api_service'

/** The company whose account the user works in. */
export class TenantBloc extends RequestBloc<Tenant> {
  readonly #service = new UserApiService()

  override start(): void {
    this.getTenantDetails()
  }

  getTenantDetails(): Promise<void> {
    return this.requestOnce(() => this.#service.getTenantDetails())
  }
}
