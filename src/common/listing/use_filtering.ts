import type { ReactNode } from 'react'
import { useBloc, useBlocState } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { ApplyFiltersBloc } from './query_blocs'

const filteringSheet = () => import('./filtering/filtering_sheet')

/** For the button that opens the sheet with a list's filters. */
export function useFiltering(title: ReactNode) {
  const applied = useBloc(ApplyFiltersBloc)
  const columns = useBloc(EntityColumnsBloc)
  const { rules = [] } = useBlocState(applied) ?? {}

  async function edit() {
    const sheet = await navigator.load(filteringSheet)
    const edited = await sheet?.editFilters({ title, columns, applied })
    if (edited) applied.applyFilters(edited)
  }

  return { isApplied: rules.length > 0, edit }
}
