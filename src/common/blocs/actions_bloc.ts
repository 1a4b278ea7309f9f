import { RequestBloc } from '../../core/bloc/request_bloc'
import { ActionsApiService, type EntityAction } from '../../data/account/actions_api_service'

/** The actions that the account's installed apps offer for its records. */
export class ActionsBloc extends RequestBloc<EntityAction> {
  readonly #service = new ActionsApiService()

  override start(): void {
    this.getActions()
  }

  getActions(): Promise<void> {
    return this.requestOnce(() => this.#service.getActions())
  }
}
