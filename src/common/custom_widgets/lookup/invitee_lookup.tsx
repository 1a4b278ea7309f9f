import type { ReactNode } from 'react'
import { useWatched } from '../../../core/bloc/provide'
import { getInitials } from '../../../core/utils/strings'
import type { Invitee } from '../../../data/activities/meeting'
import { MeetingsRepository } from '../../../data/activities/meetings_repository'
import { toEntityType } from '../../../data/records/entity_type'
import { S } from '../../../texts/l10n'
import { EntityLabelsBloc } from '../../blocs/entity_labels_bloc'
import { CircularBoxedText } from '../circular_boxed_text'
import styles from './invitee_lookup.module.css'
import { Lookup, type LookupProps } from './lookup'

type Props = Omit<LookupProps<Invitee>, 'getOptions' | 'toGroups' | 'drawOption'>

const repository = new MeetingsRepository()

/** Who can be invited to a meeting, in the order of their headings. */
const KINDS = ['user', 'lead', 'contact'] as const

/** Looks up somebody who takes part in meetings: a user, a lead or a contact. */
export function InviteeLookup(props: Props) {
  const labels = useWatched(EntityLabelsBloc)
  return (
    <Lookup
      // People of different kinds may have the same name.
      helperText={props.value && labels.getLabel(toEntityType(props.value.entity))}
      {...props}
      getOptions={(text) => repository.findInvitees(text)}
      toGroups={(found) =>
        KINDS.map((kind) => ({
          heading: labels.getLabel(kind),
          options: found.filter(({ entity }) => entity === kind),
        }))
      }
      drawOption={(invitee, name) => <InviteeSuggestion invitee={invitee} name={name} />}
    />
  )
}

function InviteeSuggestion({ invitee, name }: { invitee: Invitee; name: ReactNode }) {
  return (
    <span className={styles.invitee}>
      <CircularBoxedText text={getInitials(invitee.name)} />
      <span className={styles.lines}>
        <span>{name}</span>
        {invitee.emails?.map(({ value, primary }) => (
          <small key={String(value)}>
            <span>{String(value)}</span>
            {primary && <em>{S.associatedContactsDialog_label_primary}</em>}
          </small>
        ))}
      </span>
    </span>
  )
}
