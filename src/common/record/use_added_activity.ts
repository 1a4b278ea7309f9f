import { useEffect, useEffectEvent } from 'react'
import { useBloc } from '../../core/bloc/provide'
import { same } from '../../core/utils/same'
import type { EntityType } from '../../data/records/entity_type'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { RecordDetailsBloc } from './record_details_bloc'

/** Tells of a new note, task, meeting or call on the record whose page this is part of. */
export function useAddedActivity(onAdded: (kind: EntityType) => void): void {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const changes = useBloc(RecordChangesBloc)
  const added = useEffectEvent(onAdded)
  useEffect(
    () =>
      changes.listen((change) => {
        if (change && same(change.addedTo, { kind, id })) added(change.kind)
      }),
    [changes, kind, id],
  )
}
