import { RequestBloc } from '../../core/bloc/request_bloc'
import {
  type ActionCategories,
  ActionsApiService,
  type EntityAction,
} from '../../data/account/actions_api_service'
import type { EntityType } from '../../data/records/entity_type'

/** The actions that the account's installed apps offer for its records. */
export class ActionsBloc extends RequestBloc<EntityAction> {
  readonly #service = new ActionsApiService()

  override start(): void {
    this.getActions()
  }

  getActions(): Promise<void> {
    return this.requestOnce(() => this.#service.getActions())
  }

  /** Undefined until the actions are there, and for kinds that installed apps don't know. */
  getEntityAction(kind: EntityType): ActionCategories | undefined {
    return this.data?.[kind as keyof EntityAction]
  }
}
