import { useEffect, useEffectEvent, useRef } from 'react'
import { useBloc } from '../../core/bloc/provide'
import { navigator, useRoute } from '../../core/navigation/navigator'
import type { EntityType } from '../../data/records/entity_type'
import { isTouchedBy, type RecordChange, RecordChangesBloc } from '../blocs/record_changes_bloc'
import { showFailure } from '../common_error_handler'

/**
 * Refreshes a list after every change that may reach its records. When that fails while another page covers the list,
 * nobody is told: the list tries again as soon as it is seen.
 */
export function useFollowChanges(kind: EntityType, refresh: (change?: RecordChange) => Promise<void>): void {
  const changes = useBloc(RecordChangesBloc)
  const route = useRoute()
  const isMissed = useRef(false)
  const follow = useEffectEvent(async (change?: RecordChange) => {
    isMissed.current = false
    try {
      await refresh(change)
    } catch (error) {
      if (navigator.state.at(-1) === route) showFailure(error)
      else isMissed.current = true
    }
  })
  useEffect(
    () =>
      changes.listen((change) => {
        if (isTouchedBy(kind, change)) follow(change)
      }),
    [changes, kind],
  )
  useEffect(
    () =>
      navigator.listen((routes) => {
        if (isMissed.current && routes.at(-1) === route) follow()
      }),
    [route],
  )
}
