import { Icon } from '../../../common/custom_widgets/icon'
import { AssociatedDealsButton, InfoButton } from '../../../common/details/pane_buttons'
import { RecordDetails } from '../../../common/details/record_details'
import { RecordDetailsBloc } from '../../../common/details/record_details_bloc'
import type { RecordPage } from '../../../common/details/record_page'
import { StakeholderIcon } from '../../../common/res/icons'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import styles from './contact_details_screen.module.css'

export default function ContactDetailsScreen({ id }: { id: number }) {
  return <RecordDetails page={CONTACT} id={id} />
}

const contactInfo = () => import('./contact_info')

const CONTACT: RecordPage = {
  kind: 'contact',
  getTitle: (contact) => [getPicked(contact, 'salutation'), contact.getFullName()].filter(Boolean).join('. '),
  getLines: (contact) => [
    { column: 'company', value: getPicked(contact, 'company') ?? contact.data?.companyName },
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

/** The name of what the contact holds as an id. */
const getPicked = ({ data }: RecordDetailsBloc, field: 'salutation' | 'company') =>
  nameOf(data?.metaData, field, data?.entity[field])

function StakeholderBadge() {
  const contact = useBloc(RecordDetailsBloc)
  useBlocState(contact)
  if (contact.data?.entity.stakeholder !== true) return
  return (
    <span className={styles.stakeholder}>
      <Icon shape={StakeholderIcon} size={12} />
      {S.contact_details_screen_stakeholder_label}
    </span>
  )
}

function ContactHome() {
  return (
    <>
      <AssociatedDealsButton />
      <InfoButton title={S.contact_details_screen_info_button_label} pane={contactInfo} />
    </>
  )
}
