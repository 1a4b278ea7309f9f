import { RequestBloc } from '../../core/bloc/request_bloc'
import { same } from '../../core/utils/same'
import {
  type Action,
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

  /** Each action once. Those for productivity need a list for the details page, even an empty one. */
  getDetailsPageActions(kind: EntityType): Action[] {
    const { DETAILS_PAGE, PRODUCTIVITY = [] } = this.getEntityAction(kind) ?? {}
    const actions = DETAILS_PAGE ? [...DETAILS_PAGE, ...PRODUCTIVITY] : []
    return actions.filter((action, index) => actions.findIndex((other) => same(other, action)) === index)
  }
}
