import { ActivityBlocks } from '../../../common/activities/activity_blocks'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { ConversationsCard } from '../../../common/conversations/conversations_card'
import { drawAmount } from '../../../common/custom_widgets/amount'
import { AssociatedContactsCard } from '../../../common/details/associated_cards'
import { InfoCard } from '../../../common/details/info_card'
import { RecordDetails } from '../../../common/details/record_details'
import type { RecordPage } from '../../../common/details/record_page'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import type { RecordProps } from '../../../common/record/record_provider'
import { useWatched } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'

export default function DealDetailsScreen(record: RecordProps) {
  return <RecordDetails page={DEAL} {...record} />
}

const dealInfo = () => import('./deal_info')

const DEAL: RecordPage = {
  kind: 'deal',
  getLines: (deal) => [
    { column: 'ownedBy', value: deal.getOwnerName() },
    { column: 'company', value: deal.getCompanyName() },
    { column: 'estimatedValue', value: drawAmount(deal.data?.estimatedValue) },
  ],
  hasPipeline: true,
  hasBottomBar: false,
  mayAct: (_, permissions) => permissions.hasCreateAndUpdateAccess('deal'),
  Home: DealHome,
}

function DealHome() {
  const deal = useWatched(RecordDetailsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const count = deal.data?.associatedContacts.length ?? 0
  const label = count > 1 ? labels.getLabelPlural('contact') : labels.getLabel('contact')
  return (
    <>
      <ActivityBlocks />
      <InfoCard title={S.dealDetailsScreen_label_infoButton} pane={dealInfo} />
      <AssociatedContactsCard subtitle={`${count} ${label}`} />
      <ConversationsCard />
    </>
  )
}
