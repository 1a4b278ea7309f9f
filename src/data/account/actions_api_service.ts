import * as z from 'zod/mini'
import { listOf, memberOf, text } from '../../core/utils/json'
import { BaseApiService } from '../network/base_api_service'

/** Something that an installed app offers to do with a record. */
export type Action = z.output<typeof Action>
const Action = z.object({
  actionType: memberOf(['embedded', 'basic', 'standard', 'undefined']),
  name: text,
  targetUrl: text,
  logoUrl: text,
  appId: text,
})

/** The actions for one record kind, by where they are offered. */
export type ActionCategories = z.output<typeof ActionCategories>
const ActionCategories = z.object({
  LISTING_PAGE: listOf(Action),
  DETAILS_PAGE: listOf(Action),
  PRODUCTIVITY: listOf(Action),
  CLICK_TO_CALL: listOf(Action),
  MESSAGING_ACTION: listOf(Action),
})

export type EntityAction = z.output<typeof EntityAction>
const EntityAction = z.object({
  lead: z.optional(ActionCategories),
  deal: z.optional(ActionCategories),
  contact: z.optional(ActionCategories),
  company: z.optional(ActionCategories),
})

export class ActionsApiService extends BaseApiService {
  getActions() {
    return this.send('GET', 'marketplace/apps/actions', { reply: EntityAction })
  }
}
