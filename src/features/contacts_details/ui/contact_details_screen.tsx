import { ActivityBlocks } from '../../../common/activities/activity_blocks'
import { ConversationsCard } from '../../../common/conversations/conversations_card'
import { Icon } from '../../../common/custom_widgets/icon'
import { AssociatedDealsCard } from '../../../common/details/associated_cards'
import { InfoCard } from '../../../common/details/info_card'
import { RecordDetails } from '../../../common/details/record_details'
import type { RecordPage } from '../../../common/details/record_page'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import type { RecordProps } from '../../../common/record/record_provider'
import { StakeholderIcon } from '../../../common/res/icons'
import { useWatched } from '../../../core/bloc/provide'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import styles from './contact_details_screen.module.css'

export default function ContactDetailsScreen(record: RecordProps) {
  return <RecordDetails page={CONTACT} {...record} />
}

const contactInfo = () => import('./contact_info')

const CONTACT: RecordPage = {
  kind: 'contact',
  getTitle: (contact) => [getSalutation(contact), contact.getFullName()].filter(Boolean).join('. '),
  getLines: (contact) => [
    { column: 'company', value: contact.getCompanyName() },
    { column: 'ownerId', value: contact.getOwnerName() },
  ],
  hasNumber: true,
  Badge: StakeholderBadge,
  hasPipeline: false,
  hasBottomBar: true,
  mayAct: (contact, permissions) =>
    permissions.hasActivitiesPermission('contact', { isConverted: false, isEntityOwner: contact.isOwned() }),
  Home: ContactHome,
}

const getSalutation = ({ data }: RecordDetailsBloc) =>
  nameOf(data?.metaData, 'salutation', data?.entity.salutation)

function StakeholderBadge() {
  const contact = useWatched(RecordDetailsBloc)
  if (contact.data?.entity.stakeholder !== true) return
  return (
    <span className={styles.stakeholder}>
      <Icon shape={StakeholderIcon} size={10} />
      {S.contact_details_screen_stakeholder_label}
    </span>
  )
}

function ContactHome() {
  return (
    <>
      <ActivityBlocks />
      <AssociatedDealsCard />
      <InfoCard title={S.contact_details_screen_info_button_label} pane={contactInfo} />
      <ConversationsCard />
    </>
  )
}
