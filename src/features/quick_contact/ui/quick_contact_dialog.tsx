import type { IconNode } from 'lucide'
import { useEffect } from 'react'
import { ActivityFeed } from '../../../common/activities/activity_feed'
import { ActionsBloc } from '../../../common/blocs/actions_bloc'
import { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { useCommunication } from '../../../common/communication/use_communication'
import { Button } from '../../../common/custom_widgets/button'
import { CircularBoxedText } from '../../../common/custom_widgets/circular_boxed_text'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Icon } from '../../../common/custom_widgets/icon'
import { TitledDialog } from '../../../common/custom_widgets/titled_dialog'
import { withHeader } from '../../../common/custom_widgets/with_header'
import { LoadedRecord } from '../../../common/record/loaded_record'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { type RecordProps, RecordProvider } from '../../../common/record/record_provider'
import { CallIcon, EmailIcon, MessageIcon } from '../../../common/res/icons'
import { useBloc, useWatched } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import styles from './quick_contact_dialog.module.css'

export const entrance = 'overlay'

/** Says who a contact is and reaches the person, without leaving the page below. */
export default function QuickContactDialog(record: RecordProps) {
  return (
    <RecordProvider kind="contact" {...record}>
      <QuickContact />
    </RecordProvider>
  )
}

function QuickContact() {
  const contact = useWatched(RecordDetailsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const permissions = useWatched(PermissionsBloc)
  const hasFeed = permissions.hasActivityFeedsAccess('contact')
  return (
    <TitledDialog
      className={hasFeed ? styles.tall : styles.short}
      mark={<CircularBoxedText text={contact.getInitials()} />}
      title={contact.getFullName() || labels.getLabel('contact')}
    >
      <LoadedRecord loader={<CircularProgress />}>
        <Details />
        <CommunicationLayout />
        {hasFeed && (
          <div className={styles.feed}>
            <ActivityFeed first="note" status="pending" />
          </div>
        )}
      </LoadedRecord>
    </TitledDialog>
  )
}

function Details() {
  const contact = useBloc(RecordDetailsBloc)
  const columns = useWatched(EntityColumnsBloc)
  const labels = useBloc(EntityLabelsBloc)
  const { designation, department } = contact.data ?? {}
  const companyName = contact.getCompanyName()

  // Of a contact that has been seen here, no error page needs to tell: the dialog just closes.
  useEffect(() => {
    contact.mayBeGone = true
  }, [contact])

  return (
    <div className={styles.details}>
      {designation && <p>{designation}</p>}
      {department && <p>{withHeader(columns.getColumnHeader('department'), department)}</p>}
      {companyName && <p>{withHeader(columns.getColumnHeader('company'), companyName)}</p>}
      <Button
        look="stroked"
        allCaps={false}
        label={S.associatedContactsDialog_buttonLabel_viewContactProfile(labels.getLabel('contact'))}
        onPressed={() => navigator.open('home/contact_details', { id: contact.id })}
      />
    </div>
  )
}

function CommunicationLayout() {
  const route = useRoute()
  const contact = useBloc(RecordDetailsBloc)
  const actions = useBloc(ActionsBloc)
  useWatched(PermissionsBloc)
  const { phoneNumbers, emails, ...reference } = contact.getCommunicationArgs()
  const { onMessageTap, onCallTap, onEmailTap } = useCommunication({ phoneNumbers, emails, ...reference })
  const rights = contact.getRights()

  /** The dialog of installed apps takes the place of this one. */
  function call() {
    if (actions.getEntityAction('contact')?.CLICK_TO_CALL?.length) route.close()
    onCallTap()
  }

  const hasNumber = phoneNumbers.length > 0
  return (
    <div className={styles.actions}>
      {hasNumber && rights.hasSMSAccess() && (
        <Action icon={MessageIcon} label={S.associatedContactsDialog_label_sms} onTap={onMessageTap} />
      )}
      {hasNumber && rights.hasCallAccess() && (
        <Action icon={CallIcon} label={S.associatedContactsDialog_label_call} onTap={call} />
      )}
      {emails.length > 0 && rights.hasEmailAccess() && (
        <Action icon={EmailIcon} label={S.associatedContactsDialog_label_email} onTap={onEmailTap} />
      )}
    </div>
  )
}

interface ActionProps {
  icon: IconNode
  label: string
  onTap: () => void
}

function Action({ icon, label, onTap }: ActionProps) {
  return (
    <button type="button" onClick={onTap}>
      <Icon shape={icon} size={16} color="var(--secondary)" />
      {label}
    </button>
  )
}
