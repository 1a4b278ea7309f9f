import type { EditFiltersBloc } from './edit_filters_bloc'
import type { Filter } from './filter'

/** Handed to the input that edits the value of a filter. */
export interface ValueProps {
  filter: Filter
  /** The error of a value, or of one end of a range. */
  errorOf: (value: unknown) => string | undefined
  onChanged: (value: unknown) => void
  filters: EditFiltersBloc
}
