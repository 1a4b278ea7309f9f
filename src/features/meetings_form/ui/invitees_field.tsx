import { useRef } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { ask } from '../../../common/custom_widgets/confirmation_alert'
import selector from '../../../common/custom_widgets/entity_lookup/entity_selector.module.css'
import { PickedRecord } from '../../../common/custom_widgets/entity_lookup/picked_record'
import { InviteeLookup } from '../../../common/custom_widgets/lookup/invitee_lookup'
import { useWatched } from '../../../core/bloc/provide'
import type { Invitee } from '../../../data/activities/meeting'
import { isSameReference, toEntityType } from '../../../data/records/entity_type'
import { type EntityLookupResponse, referenceOf, toEntityLookup } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import { AddToContact } from './add_to_contact'

interface Props {
  invitees: readonly Invitee[]
  /** The records that the meeting is about: invited leads and contacts become some of them. */
  relatedTo: readonly EntityLookupResponse[]
  onChanged: (invitees: Invitee[], relatedTo: EntityLookupResponse[]) => void
  error?: string
}

/** Collects the people who are invited to a meeting. */
export function InviteesField({ invitees, relatedTo, onChanged, error }: Props) {
  const labels = useWatched(EntityLabelsBloc)
  const permissions = useWatched(PermissionsBloc)
  const place = useRef<HTMLDivElement>(null)

  function add(invitee: Invitee) {
    if (invitees.some((other) => isSameReference(other, invitee))) return
    onChanged([...invitees, invitee], relate(invitee, relatedTo))
  }

  function addContact(contact: Invitee) {
    // It was in the list that has closed.
    place.current?.focus()
    add(contact)
  }

  async function remove(invitee: Invitee) {
    const others = relatedTo.filter((entity) => !isSameReference(referenceOf(entity), invitee))
    const isRelated = others.length < relatedTo.length
    const unrelates = isRelated && (await ask({ message: S.removeInviteeAlert_message_confirmation }))
    if (unrelates === undefined) return
    // The button goes away, and would take the focus along.
    place.current?.focus()
    onChanged(
      invitees.filter((other) => other !== invitee),
      unrelates ? others : [...relatedTo],
    )
  }

  return (
    <div ref={place} tabIndex={-1} className={selector.selector}>
      <InviteeLookup
        label={S.inviteesField_label_invitees}
        onChanged={(picked) => picked && add(picked)}
        drawNothingFound={
          permissions.hasWriteAccess('contact')
            ? (searched) => <AddToContact searched={searched} onContactAdded={addContact} />
            : undefined
        }
        error={error}
      />
      {invitees.length > 0 && (
        <ul aria-label={S.inviteesField_label_invitees} className={selector.entities}>
          {invitees.map((invitee) => (
            <PickedRecord
              key={`${invitee.entity} ${invitee.id}`}
              name={invitee.name}
              details={[
                addressOf(invitee) || S.inviteesField_label_noEmail,
                labels.getLabel(toEntityType(invitee.entity)),
              ]}
              onRemoved={invitee.isOrganiser ? undefined : () => remove(invitee)}
            />
          ))}
        </ul>
      )}
    </div>
  )
}

const addressOf = ({ email, emails }: Invitee) => email || String(emails?.[0]?.value ?? '')

/** Who is a lead or a contact is one of the records that the meeting is about. */
function relate(invitee: Invitee, relatedTo: readonly EntityLookupResponse[]): EntityLookupResponse[] {
  const { entity: kind, id, name } = invitee
  const isRelated = relatedTo.some((entity) => isSameReference(referenceOf(entity), invitee))
  const canRelate = kind === 'lead' || kind === 'contact'
  return isRelated || !canRelate ? [...relatedTo] : [...relatedTo, toEntityLookup({ kind, id, name })]
}
