import { ListItemInvitee } from '../../../common/activities/list_item_invitee'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { useBloc } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import type { Invitee } from '../../../data/activities/meeting'
import type { EntityType } from '../../../data/records/entity_type'
import { S } from '../../../texts/l10n'
import styles from './invitees_tab.module.css'

/** The people in a meeting with their answers. A tap on a record opens it. */
export function InviteesTab({ invitees }: { invitees: readonly Invitee[] }) {
  const route = useRoute()
  const permissions = useBloc(PermissionsBloc)

  function open({ id, entity, name }: Invitee) {
    const screen = SCREENS[entity]
    if (!screen || id === undefined) return
    if (permissions.hasReadAccess(entity)) navigator.open(screen, { id, name })
    else navigator.openInPlaceOf(route, 'home/error_screen')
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
              {ANSWERS[invitee.rsvp]}
            </span>
          }
          onTap={SCREENS[invitee.entity] && (() => open(invitee))}
        />
      ))}
    </ul>
  )
}

const SCREENS = {
  lead: 'home/lead_details',
  deal: 'home/deal_details',
  contact: 'home/contact_details',
} as const satisfies Partial<Record<EntityType, string>> as Partial<
  Record<EntityType, 'home/lead_details' | 'home/deal_details' | 'home/contact_details'>
>

const ANSWERS: Record<Invitee['rsvp'], string> = {
  yes: S.meetingItem_label_rsvpYes.toUpperCase(),
  no: S.meetingItem_label_rsvpNo.toUpperCase(),
  may_be: S.meetingItem_label_rsvpMaybe,
  undefined: S.inviteeItem_label_rsvpPending,
}
