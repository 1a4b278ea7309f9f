import { type ReactNode, useState } from 'react'
import { navigator, useRoute } from '../../core/navigation/navigator'
import type { SortParam } from '../../data/records/search'
import { S } from '../../texts/l10n'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { AppDropDown } from '../custom_widgets/fields/app_drop_down'
import { ColumnsSheet } from './columns_sheet'
import { SheetButtons } from './sheet_buttons'
import styles from './sorting_sheet.module.css'

interface Props {
  title: ReactNode
  columns: EntityColumnsBloc
  sort: SortParam
  /** Applied when the user clears the sorting. */
  initSortParam: SortParam
}

/** Answers with the order to apply; undefined when the sheet is closed. */
export function editSort(props: Props): Promise<SortParam | undefined> {
  return navigator.push<SortParam>(
    <ColumnsSheet {...props}>{() => <SortOptions {...props} />}</ColumnsSheet>,
    'sheet',
  )
}

const ORDERS = [
  { value: 'asc', text: S.sortOptions_selectSortOrder_param_asc },
  { value: 'desc', text: S.sortOptions_selectSortOrder_param_desc },
] as const

function SortOptions({ columns, sort, initSortParam }: Props) {
  const route = useRoute()
  const [{ by, order }, setSort] = useState(sort)
  return (
    <>
      <div className={styles.options}>
        <AppDropDown
          label={S.sortOptions_selectColumn_title}
          options={columns.getSortableColumns().map(({ id, header }) => ({ value: id, text: header }))}
          value={by}
          onChanged={(by) => setSort({ by, order })}
        />
        <AppDropDown
          label={S.sortOptions_selectSortOrder_title}
          options={ORDERS}
          value={order}
          onChanged={(order) => setSort({ by, order })}
        />
      </div>
      <SheetButtons
        clearLabel={S.homeScreen_filters_button_clear_sort}
        onCleared={() => route.close(initSortParam)}
        onApplied={() => route.close({ by, order })}
      />
    </>
  )
}
