import { RequestBloc } from '../../core/bloc/request_bloc'
import { ActionsApiService, type EntityAction } from '../../data/account/actions_api_service'

/** What the apps that the account has installed offer to do with its records. */
export class ActionsBloc extends RequestBloc<EntityAction> {
  readonly #service = new ActionsApiService()

  override start(): void {
    this.getActions()
  }

  getActions(): Promise<void> {
    return this.request(() => this.#service.getActions())
  }
}
