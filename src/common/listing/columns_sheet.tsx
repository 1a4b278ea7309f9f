import { type ReactNode, useEffect } from 'react'
import { useBlocState } from '../../core/bloc/provide'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { BottomSheet } from '../custom_widgets/bottom_sheet'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { LoadAgain } from '../custom_widgets/load_again'

interface Props {
  title: ReactNode
  columns: EntityColumnsBloc
  /** Draws the content as soon as the columns are known. */
  children: () => ReactNode
}

/** A sheet that works with the columns of a listing. */
export function ColumnsSheet({ title, columns, children }: Props) {
  const outcome = useBlocState(columns)
  useEffect(() => columns.start(), [columns])
  return (
    <BottomSheet title={title}>
      {outcome.kind === 'Progress' && <CircularProgress />}
      {outcome.kind === 'Error' && <LoadAgain error={outcome.error} onPressed={() => columns.getColumns()} />}
      {outcome.kind === 'Success' && children()}
    </BottomSheet>
  )
}
