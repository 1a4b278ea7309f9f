import { S } from '../../texts/l10n'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { useFiltering } from '../listing/use_filtering'
import { FilterIcon } from '../res/icons'
import styles from './call_filter.module.css'

/** The button that filters the calls. It is marked while a filter is applied. */
export function CallFilter() {
  const { isApplied, edit } = useFiltering(S.callFilter_label_filterCallLogsBy)
  return (
    <span className={styles.filter} data-applied={isApplied}>
      <InkWellIconButton icon={FilterIcon} size={20} label={S.homeScreen_filters_filter} onTap={edit} />
    </span>
  )
}
