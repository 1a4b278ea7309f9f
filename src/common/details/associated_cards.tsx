import { useWatched } from '../../core/bloc/provide'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { EntityInfoButton } from '../record/entity_info_button'
import { ContactsIcon, DealsIcon } from '../res/icons'

// The cards that lead to the records that belong to this one, for users who may read them.

const associatedContacts = () => import('../associated_records/associated_contacts')
const associatedDeals = () => import('../associated_records/associated_deals')

export function AssociatedContactsCard({ subtitle }: { subtitle?: string }) {
  const permissions = useWatched(PermissionsBloc)
  const labels = useWatched(EntityLabelsBloc)
  if (!permissions.hasReadAccess('contact')) return
  return (
    <EntityInfoButton
      icon={ContactsIcon}
      title={`${S.dealDetailsScreen_label_initial_associatedContact} ${labels.getLabelPlural('contact')}`}
      subtitle={subtitle}
      pane={associatedContacts}
    />
  )
}

export function AssociatedDealsCard() {
  const permissions = useWatched(PermissionsBloc)
  if (!permissions.hasReadAccess('deal')) return
  return (
    <EntityInfoButton icon={DealsIcon} title={S.contactDetailsScreen_button_deals} pane={associatedDeals} />
  )
}
