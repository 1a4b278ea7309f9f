import { type ReactNode, useEffect } from 'react'
import { useBloc, useBlocState } from '../../core/bloc/provide'
import { navigator, useRoute } from '../../core/navigation/navigator'
import { ContentNotFoundException } from '../../data/network/exceptions'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { CommonErrorHandler } from '../common_error_handler'
import { Late } from '../custom_widgets/late'
import { LoadAgain } from '../custom_widgets/load_again'
import { DetailsBloc } from './details_bloc'

interface Props {
  /** Stands in place of the record while that is on its way. */
  loader: ReactNode
  children: ReactNode
}

/** The part of a record's page that is drawn as soon as the record is there. */
export function LoadedRecord({ loader, children }: Props) {
  const record = useBloc<DetailsBloc<unknown>>(DetailsBloc)
  const outcome = useBlocState(record)
  useGoneRecord(record)
  if (outcome.kind === 'Success') return children
  if (outcome.kind === 'Error' && !isGone(outcome))
    return <LoadAgain error={outcome.error} onPressed={() => record.getDetails()} />
  return <Late>{loader}</Late>
}

const isGone = (outcome: DetailsBloc<unknown>['state']) =>
  outcome.kind === 'Error' && outcome.error instanceof ContentNotFoundException

/** The error screen takes the place of a record that is gone. The page of one that the user has given away or deleted just closes. */
function useGoneRecord(record: DetailsBloc<unknown>): void {
  const route = useRoute()
  const changes = useBloc(RecordChangesBloc)
  const outcome = useBlocState(record)
  useEffect(() => {
    if (outcome.kind !== 'Error' || !isGone(outcome)) return
    // What lies over the page has told the user already.
    if (record.mayBeGone || route !== navigator.state.at(-1)) route.close()
    else {
      CommonErrorHandler.showToast(outcome.error, route)
      // The lists that still show it are out of date.
      changes.announce({ kind: record.kind })
    }
  }, [outcome, record, route, changes])
}
