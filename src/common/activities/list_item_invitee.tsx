import type { ReactNode } from 'react'
import { useWatched } from '../../core/bloc/provide'
import { getInitials } from '../../core/utils/strings'
import type { Invitee } from '../../data/activities/meeting'
import { toEntityType } from '../../data/records/entity_type'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import styles from './list_item_invitee.module.css'

interface Props {
  invitee: Invitee
  /** What the organiser is called. */
  organiser: string
  /** The organiser has none. */
  answer: ReactNode
  onTap?: () => void
}

/** Somebody who takes part in a meeting. */
export function ListItemInvitee({ invitee, organiser, answer, onTap }: Props) {
  const { name, email, entity, isOrganiser } = invitee
  const labels = useWatched(EntityLabelsBloc)
  const content = (
    <>
      <CircularBoxedText text={getInitials(name)} isLarge />
      <span className={styles.lines}>
        <strong>{name}</strong>
        {email && <small>{email}</small>}
        <span>{isOrganiser ? organiser : labels.getLabel(toEntityType(entity))}</span>
      </span>
      {!isOrganiser && answer}
    </>
  )
  return (
    <li className={styles.item}>
      {onTap ? (
        <button type="button" className={styles.invitee} onClick={onTap}>
          {content}
        </button>
      ) : (
        <div className={styles.invitee}>{content}</div>
      )}
    </li>
  )
}
