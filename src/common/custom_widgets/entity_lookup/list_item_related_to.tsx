import { useEffect, useState } from 'react'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { getInitials } from '../../../core/utils/strings'
import { toEntityType } from '../../../data/records/entity_type'
import type { EntityLookupResponse } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import { EntityLabelsBloc } from '../../blocs/entity_labels_bloc'
import { EntityListBloc } from '../../blocs/entity_list_bloc'
import { DeleteIcon } from '../../res/icons'
import { CircularBoxedText } from '../circular_boxed_text'
import { InkWellIconButton } from '../ink_well_icon_button'
import styles from './entity_selector.module.css'

interface Props {
  entity: EntityLookupResponse
  /** Without it, the record can't be removed. */
  onDelete?: () => void
}

/** One of the records that a task or a meeting is about. */
export function ListItemRelatedTo({ entity, onDelete }: Props) {
  const labels = useBloc(EntityLabelsBloc)
  const [naming] = useState(() => new EntityListBloc(labels))
  useBlocState(naming)
  useEffect(() => {
    naming.getName(entity)
  }, [naming, entity])
  const name = entity.targetEntityName || (naming.data ?? '')
  return (
    <li>
      <CircularBoxedText text={getInitials(name)} />
      <span className={styles.name}>
        <strong>{name}</strong>
        <small>{labels.getLabel(toEntityType(entity.targetEntityType))}</small>
      </span>
      {onDelete && (
        <InkWellIconButton
          icon={DeleteIcon}
          size={18}
          color="var(--secondary)"
          label={S.multi_select_drop_down_remove(name)}
          onTap={onDelete}
        />
      )}
    </li>
  )
}
