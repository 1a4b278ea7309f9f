import { type Action, toActionType } from '../../data/account/actions_api_service'

/** The actions of installed apps, and the phone's own one unless it is among them. */
export function withStandardAction(actions: readonly Action[] = [], name: string): readonly Action[] {
  if (actions.some((action) => toActionType(action) === 'standard')) return actions
  return [...actions, { actionType: 'standard', name, targetUrl: '', logoUrl: '', appId: '' }]
}
