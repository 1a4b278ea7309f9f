import { useBloc, useBlocState } from '../../core/bloc/provide'
import { same } from '../../core/utils/same'
import type { SmartFilterResponse } from '../../data/records/search'
import { S } from '../../texts/l10n'
import { BlankSlate } from '../custom_widgets/blank_slate'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { Icon } from '../custom_widgets/icon'
import { LoadAgain } from '../custom_widgets/load_again'
import { ChosenIcon } from '../res/icons'
import { ApplyFiltersBloc, SmartFiltersBloc } from './query_blocs'
import styles from './smart_filters_list.module.css'

/** The smart lists, in a panel that opens from the app bar over the listing. */
export function SmartFiltersList({ isOpen, onPicked }: { isOpen: boolean; onPicked: () => void }) {
  const filters = useBloc(ApplyFiltersBloc)

  function pick(smartList: SmartFilterResponse) {
    filters.selectSmartFilter(smartList)
    onPicked()
  }

  return (
    <div className={styles.panel} data-open={isOpen} inert={!isOpen}>
      <Content onPicked={pick} />
    </div>
  )
}

function Content({ onPicked }: { onPicked: (smartList: SmartFilterResponse) => void }) {
  const smartLists = useBloc(SmartFiltersBloc)
  const outcome = useBlocState(smartLists)
  const applied = useBlocState(useBloc(ApplyFiltersBloc))?.smartList
  if (outcome.kind === 'Error')
    return <LoadAgain error={outcome.error} onPressed={() => smartLists.getSmartFiltersList()} />
  if (outcome.kind === 'Progress') return <CircularProgress />
  if (outcome.kind !== 'Success') return
  if (!outcome.data.length) return <BlankSlate title={S.leadsListing_filters_blankSlate_title} />
  const chosen = findChosen(outcome.data, applied)
  return (
    <ul>
      {outcome.data.map((smartList, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: several may have one name, and their order stays
        <li key={index}>
          <button type="button" aria-current={smartList === chosen} onClick={() => onPicked(smartList)}>
            {smartList === chosen && <Icon shape={ChosenIcon} size={20} />}
            <span>{smartList.name}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}

/** Smart lists have no ids. Of several with one name, the rules tell which one was chosen. */
function findChosen(smartLists: readonly SmartFilterResponse[], applied?: SmartFilterResponse) {
  const namesakes = smartLists.filter(({ name }) => name === applied?.name)
  return namesakes.length > 1 ? namesakes.find((one) => same(one, applied)) : namesakes[0]
}
