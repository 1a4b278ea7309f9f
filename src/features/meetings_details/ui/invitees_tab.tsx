import { ListItemInvitee } from '../../../common/activities/list_item_invitee'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { useWatched } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import type { Invitee } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'
import styles from './invitees_tab.module.css'

/** The people in a meeting with their answers. A tap on a record opens it. */
export function InviteesTab({ invitees }: { invitees: readonly Invitee[] }) {
  const route = useRoute()
  const permissions = useWatched(PermissionsBloc)

  function openerOf({ id, entity, name }: Invitee) {
    if (!isRecord(entity) || id === undefined) return
    return permissions.hasReadAccess(entity)
      ? () => navigator.open(`home/${entity}_details`, { id, name })
      : () => navigator.openInPlaceOf(route, 'home/error_screen')
  }

  return (
    <ul className={styles.invitees}>
      {invitees.map((invitee) => (
        <ListItemInvitee
          key={`${invitee.entity} ${invitee.id}`}
          invitee={invitee}
          organiser={S.editMeeting_internalsTitle_organiser}
          answer={
            <span className={styles.answer} data-answer={invitee.rsvp}>
              {TAB_ANSWERS[invitee.rsvp]}
            </span>
          }
          onTap={openerOf(invitee)}
        />
      ))}
    </ul>
  )
}

const isRecord = (kind: string) => kind === 'lead' || kind === 'deal' || kind === 'contact'

const TAB_ANSWERS: Record<Invitee['rsvp'], string> = {
  yes: S.meetingItem_label_rsvpYes.toUpperCase(),
  no: S.meetingItem_label_rsvpNo.toUpperCase(),
  may_be: S.meetingItem_label_rsvpMaybe,
  undefined: S.inviteeItem_label_rsvpPending,
}
