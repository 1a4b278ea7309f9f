import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Amount } from '../../../common/custom_widgets/amount'
import { EntityDetailsNavigationBloc } from '../../../common/details/entity_details_navigation_bloc'
import { EntityInfoButton } from '../../../common/details/entity_info_button'
import { InfoCard } from '../../../common/details/info_card'
import { RecordDetails } from '../../../common/details/record_details'
import { RecordDetailsBloc } from '../../../common/details/record_details_bloc'
import type { RecordPage } from '../../../common/details/record_page'
import { ContactsIcon } from '../../../common/res/icons'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import type { MoneyResponse } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'

export default function DealDetailsScreen({ id }: { id: number }) {
  return <RecordDetails page={DEAL} id={id} />
}

const dealInfo = () => import('./deal_info')
const associatedContacts = () => import('../../../common/associated_records/associated_contacts')

const DEAL: RecordPage = {
  kind: 'deal',
  getLines: (deal) => [
    { column: 'ownedBy', value: deal.getOwnerName() },
    { column: 'company', value: deal.getCompanyName() },
    { column: 'estimatedValue', value: amount(deal.data?.estimatedValue) },
  ],
  hasPipeline: true,
  hasBottomBar: false,
  mayAct: (_, permissions) => permissions.hasCreateAndUpdateAccess('deal'),
  Home: DealHome,
}

const amount = (money?: MoneyResponse) => money?.value !== undefined && <Amount money={money} />

function DealHome() {
  const permissions = useBloc(PermissionsBloc)
  useBlocState(permissions)
  return (
    <>
      <InfoCard title={S.dealDetailsScreen_label_infoButton} pane={dealInfo} />
      {permissions.hasReadAccess('contact') && <AssociatedContactsButton />}
    </>
  )
}

function AssociatedContactsButton() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const deal = useBloc(RecordDetailsBloc)
  useBlocState(deal)
  const labels = useBloc(EntityLabelsBloc)
  useBlocState(labels)
  const count = deal.data?.associatedContacts.length ?? 0
  const contacts = labels.getLabelPlural('contact')
  return (
    <EntityInfoButton
      icon={ContactsIcon}
      title={`${S.dealDetailsScreen_label_initial_associatedContact} ${contacts}`}
      subtitle={`${count} ${count > 1 ? contacts : labels.getLabel('contact')}`}
      onTap={() => navigation.select(associatedContacts)}
    />
  )
}
