import { useEffect, useState } from 'react'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { toEntityType } from '../../../data/records/entity_type'
import type { EntityLookupResponse } from '../../../data/records/record_values'
import { EntityLabelsBloc } from '../../blocs/entity_labels_bloc'
import { EntityListBloc } from '../../blocs/entity_list_bloc'
import { PickedRecord } from './picked_record'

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
    <PickedRecord
      name={name}
      details={[labels.getLabel(toEntityType(entity.targetEntityType))]}
      onRemoved={onDelete}
    />
  )
}
