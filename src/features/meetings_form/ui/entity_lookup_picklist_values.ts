import type { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import type { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import type { PickListValue } from '../../../data/records/layout'

/** Meetings have no layout that says where the records are looked up that they can be about. */
const LOOKUP_URLS = {
  lead: 'search/lead/lookup/?view=meeting&converted=false&q=firstName:',
  deal: 'search/deal/lookup/?view=meeting&q=name:',
  contact: 'search/contact/lookup/?view=meeting&q=firstName:',
}

/** The record kinds that a meeting can be about, as far as the user may see them. */
export function getEntityLookupPicklistValues(
  permissions: PermissionsBloc,
  labels: EntityLabelsBloc,
): PickListValue[] {
  return (['lead', 'deal', 'contact'] as const)
    .filter((name) => permissions.hasReadAccess(name))
    .map((name) => ({ name, displayName: labels.getLabel(name), lookupUrl: LOOKUP_URLS[name] }))
}
