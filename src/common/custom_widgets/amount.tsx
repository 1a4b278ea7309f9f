import { useEffect } from 'react'
import { useWatched } from '../../core/bloc/provide'
import { getReadableString } from '../../core/utils/numbers'
import type { MoneyResponse } from '../../data/records/record_values'
import { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'

interface Props {
  money: MoneyResponse
  isGrouped?: boolean
}

/** The name of the currency may follow later. */
function Amount({ money: { currencyId, value = 0 }, isGrouped = true }: Props) {
  const picklists = useWatched(StandardPicklistsBloc)
  useEffect(() => {
    picklists.getStandardPicklists()
  }, [picklists])
  return `${picklists.getCurrencyName(currencyId)} ${isGrouped ? getReadableString(value) : value}`.trim()
}

/** Draws an amount after the name of its currency; undefined where there is none. */
export const drawAmount = (money?: MoneyResponse, isGrouped?: boolean) =>
  money?.value === undefined ? undefined : <Amount money={money} isGrouped={isGrouped} />
