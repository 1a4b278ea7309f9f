import { listOf, memberOf, object, optional, text } from '../../core/utils/model'
import { BaseApiService } from '../network/base_api_service'

/** Something that an installed app offers to do with a record. */
export type Action = ReturnType<typeof Action>
const Action = object({
  actionType: memberOf(['embedded', 'basic', 'standard', 'undefined']),
  name: text,
  targetUrl: text,
  logoUrl: text,
  appId: text,
})

/** The actions for one record kind, by where they are offered. */
export type ActionCategories = ReturnType<typeof ActionCategories>
const ActionCategories = object({
  LISTING_PAGE: listOf(Action),
  DETAILS_PAGE: listOf(Action),
  PRODUCTIVITY: listOf(Action),
  CLICK_TO_CALL: listOf(Action),
  MESSAGING_ACTION: listOf(Action),
})

export type EntityAction = ReturnType<typeof EntityAction>
const EntityAction = object({
  lead: optional(ActionCategories),
  deal: optional(ActionCategories),
  contact: optional(ActionCategories),
  company: optional(ActionCategories),
})

export class ActionsApiService extends BaseApiService {
  getActions() {
    return this.send('GET', 'marketplace/apps/actions', { reply: EntityAction })
  }
}
