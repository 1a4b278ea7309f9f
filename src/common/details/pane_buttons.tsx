import { useBloc, useBlocState } from '../../core/bloc/provide'
import { formatDate, toDateTime } from '../../core/utils/dates'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { ContactsIcon, DealsIcon, InfoIcon } from '../res/icons'
import { EntityDetailsNavigationBloc, type LoadPane } from './entity_details_navigation_bloc'
import { EntityInfoButton } from './entity_info_button'
import { RecordDetailsBloc } from './record_details_bloc'

// The cards that pages of several record kinds have.

const associatedContacts = () => import('../associated_records/associated_contacts')
const associatedDeals = () => import('../associated_records/associated_deals')

/** Leads to all values of the record, and says when they were last changed. */
export function InfoButton({ title, pane }: { title: string; pane: LoadPane }) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const record = useBloc(RecordDetailsBloc)
  useBlocState(record)
  // The day of the service, which may not be the phone's.
  const updatedAt = formatDate(toDateTime(record.data?.updatedAt)?.withTimeZone('UTC'), 'dd-MMM-yyyy')
  return (
    <EntityInfoButton
      icon={InfoIcon}
      title={title}
      subtitle={updatedAt && `${S.entityDetailsScreen_label_LastUpdatedOn} ${updatedAt}`}
      onTap={() => navigation.select(pane)}
    />
  )
}

/** Only for users who may read contacts. */
export function AssociatedContactsButton({ subtitle }: { subtitle?: string }) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const permissions = useBloc(PermissionsBloc)
  const labels = useBloc(EntityLabelsBloc)
  useBlocState(permissions)
  useBlocState(labels)
  if (!permissions.hasReadAccess('contact')) return
  return (
    <EntityInfoButton
      icon={ContactsIcon}
      title={`${S.dealDetailsScreen_label_initial_associatedContact} ${labels.getLabelPlural('contact')}`}
      subtitle={subtitle}
      onTap={() => navigation.select(associatedContacts)}
    />
  )
}

/** Only for users who may read deals. */
export function AssociatedDealsButton() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const permissions = useBloc(PermissionsBloc)
  useBlocState(permissions)
  if (!permissions.hasReadAccess('deal')) return
  return (
    <EntityInfoButton
      icon={DealsIcon}
      title={S.contactDetailsScreen_button_deals}
      onTap={() => navigation.select(associatedDeals)}
    />
  )
}
