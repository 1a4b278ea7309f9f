import type { Action } from '../../data/account/actions_api_service'
import type { EntityType } from '../../data/records/entity_type'
import type { TenantBloc } from '../blocs/tenant_bloc'
import type { UserBloc } from '../blocs/user_bloc'

/** The record that an action of an installed app is used for, and where in this app. */
export interface ActionUse {
  place: 'LISTING_PAGE' | 'DETAILS_PAGE' | 'CLICK_TO_CALL' | 'MESSAGING_ACTION'
  record: { kind: EntityType; id: number; name: string }
  /** The number to call, with its dial code. */
  phoneNumber?: string
}

/** The user and the account. Their parameters are empty until they are loaded. */
interface Sources {
  tenant: TenantBloc
  user: UserBloc
}

/** The address that opens an action. Its query tells the installed app of the user and the record. */
export function getActionAddress(action: Action, use: ActionUse, sources: Sources): string {
  const parameters = Object.entries(getParameters(action, use, sources))
  const query = new URLSearchParams(parameters.map(([key, value]) => [key, String(value ?? '')]))
  // Installed apps expect an empty value as its key alone.
  const text = String(query).replace(/=(?=&|$)/g, '')
  const [page = '', ...fragment] = action.targetUrl.split(/(?=#)/)
  return [page, page.includes('?') ? '&' : '?', text, ...fragment].join('')
}

/** In the order in which they are sent. */
function getParameters(
  { name, actionType }: Action,
  { place, record, phoneNumber = '' }: ActionUse,
  { tenant, user }: Sources,
): Record<string, string | number | undefined> {
  if (place === 'MESSAGING_ACTION') return { entityId: record.id, entityType: record.kind }
  return {
    tenantName: tenant.data?.accountName,
    tenantId: tenant.data?.id,
    userName: user.getFullName(),
    userId: user.getUserId(),
    entityId: record.id,
    // Of companies, too: installed apps know them as "companys".
    entityType: `${record.kind}s`,
    actionName: name,
    location: place === 'DETAILS_PAGE' ? actionType : place,
    userPhoneNumber: user.getPrimaryPhoneNumber().replace(/[+\s]/g, ''),
    ...(place !== 'LISTING_PAGE' && { entityName: record.name.trim() }),
    ...(place === 'CLICK_TO_CALL' && { phoneNumber: phoneNumber.replaceAll('+', '') }),
  }
}
