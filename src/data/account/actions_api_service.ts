import * as v from 'valibot'
import { listOf, memberOf, text } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'

/** Something that an installed app offers to do with a record. */
export type Action = v.InferOutput<typeof Action>
const Action = v.object({
  actionType: memberOf(['embedded', 'basic', 'standard', 'undefined']),
  name: text,
  targetUrl: text,
  logoUrl: text,
  appId: text,
})

/** The actions for one record kind, by where they are offered. */
export type ActionCategories = v.InferOutput<typeof ActionCategories>
const ActionCategories = v.object({
  LISTING_PAGE: listOf(Action),
  DETAILS_PAGE: listOf(Action),
  PRODUCTIVITY: listOf(Action),
  CLICK_TO_CALL: listOf(Action),
  MESSAGING_ACTION: listOf(Action),
})

export type EntityAction = v.InferOutput<typeof EntityAction>
const EntityAction = v.object({
  lead: v.optional(ActionCategories),
  deal: v.optional(ActionCategories),
  contact: v.optional(ActionCategories),
  company: v.optional(ActionCategories),
})

export class ActionsApiService extends BaseApiService {
  getActions() {
    return this.send('GET', 'marketplace/apps/actions', { reply: EntityAction })
  }
}
