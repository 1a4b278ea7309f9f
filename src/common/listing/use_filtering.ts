import { useBloc, useBlocState } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import type { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { ApplyFiltersBloc } from './query_blocs'

const filteringSheet = () => import('./filtering/filtering_sheet')

/** For the button that opens the sheet with a list's filters. */
export function useFiltering(getTitle: (labels: EntityLabelsBloc) => string) {
  const applied = useBloc(ApplyFiltersBloc)
  const columns = useBloc(EntityColumnsBloc)
  const { rules = [] } = useBlocState(applied) ?? {}

  async function edit() {
    const sheet = await navigator.load(filteringSheet)
    const edited = await sheet?.editFilters({ getTitle, columns, applied })
    if (edited) applied.applyFilters(edited)
  }

  return { isApplied: rules.length > 0, edit }
}
