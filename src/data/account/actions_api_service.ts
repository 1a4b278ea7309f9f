import * as v from 'valibot'
import { maybe, text, toMember } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'

/** Something that an installed app offers to do with a record. */
export type Action = v.InferOutput<typeof Action>
const Action = v.object({
  /** Says how it opens. Apps are told the text as it came; the app itself reads it by `toActionType`. */
  actionType: text,
  name: text,
  targetUrl: text,
  logoUrl: text,
  appId: text,
})

/** A `standard` action is the phone's own way of doing it. */
export const toActionType = ({ actionType }: Action) =>
  toMember(['embedded', 'basic', 'standard', 'undefined'], actionType)

const Actions = maybe(v.array(Action))

/** The actions for one record kind, by where they are offered. */
export type ActionCategories = v.InferOutput<typeof ActionCategories>
const ActionCategories = v.object({
  LISTING_PAGE: Actions,
  DETAILS_PAGE: Actions,
  PRODUCTIVITY: Actions,
  CLICK_TO_CALL: Actions,
  MESSAGING_ACTION: Actions,
})

export type EntityAction = v.InferOutput<typeof EntityAction>
const EntityAction = v.object({
  lead: maybe(ActionCategories),
  deal: maybe(ActionCategories),
  contact: maybe(ActionCategories),
  company: maybe(ActionCategories),
})

export class ActionsApiService extends BaseApiService {
  getActions() {
    return this.send('GET', 'marketplace/apps/actions', { reply: EntityAction })
  }
}
