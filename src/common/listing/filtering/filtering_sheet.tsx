import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useBlocState } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import type { JsonRule } from '../../../data/records/search'
import { S } from '../../../texts/l10n'
import type { EntityColumnsBloc } from '../../blocs/entity_columns_bloc'
import { CircularProgress } from '../../custom_widgets/circular_progress'
import { Icon } from '../../custom_widgets/icon'
import { InkWellIconButton } from '../../custom_widgets/ink_well_icon_button'
import { DeleteIcon, NoticeIcon } from '../../res/icons'
import { ColumnsSheet } from '../columns_sheet'
import type { ApplyFiltersBloc } from '../query_blocs'
import { SheetButtons } from '../sheet_buttons'
import { ColumnSearch } from './column_search'
import { EditFiltersBloc, isComplete, type Line } from './edit_filters_bloc'
import { canFilterBy } from './filter'
import { FilterEditor } from './filter_editor'
import styles from './filtering_sheet.module.css'

interface Props {
  title: ReactNode
  columns: EntityColumnsBloc
  applied: ApplyFiltersBloc
}

/** Answers with the rules to apply; undefined when the sheet is closed. */
export function editFilters(props: Props): Promise<readonly JsonRule[] | undefined> {
  return navigator.push<readonly JsonRule[]>(
    <ColumnsSheet {...props}>{() => <AppliedFilters {...props} />}</ColumnsSheet>,
    'sheet',
  )
}

/** The list's own filters may still be on their way. */
function AppliedFilters({ columns, applied }: Props) {
  const { rules } = useBlocState(applied) ?? {}
  return rules ? <FilterOptions columns={columns} rules={rules} /> : <CircularProgress />
}

interface OptionsProps {
  columns: EntityColumnsBloc
  /** The applied ones. */
  rules: readonly JsonRule[]
}

/** The filters on the left, the editor of the selected one on the right. */
function FilterOptions({ columns, rules }: OptionsProps) {
  const route = useRoute()
  const filterable = (columns.data ?? []).filter(canFilterBy)
  const [filters] = useState(() => new EditFiltersBloc(rules, filterable))
  const { lines, selected } = useBlocState(filters)
  const options = useRef<HTMLDivElement>(null)
  const edited = lines.find(({ id }) => id === selected)

  // The option or the line that had the focus may be gone.
  // biome-ignore lint/correctness/useExhaustiveDependencies: that happens when the lines change
  useEffect(() => {
    if (document.activeElement !== document.body) return
    const line = options.current?.querySelector<HTMLElement>('[data-selected="true"] button')
    const target = line ?? options.current
    target?.focus()
  }, [lines])

  function nameOf({ filter, saved }: Line) {
    const header = filter?.column.header ?? columns.getColumnHeader(saved?.id ?? '')
    return header || saved?.field || S.filter_label_savedRules
  }

  function apply() {
    const edited = filters.getRules()
    if (edited) route.close(edited)
    else requestAnimationFrame(showError)
  }

  function showError() {
    options.current?.querySelector('[aria-invalid="true"]')?.scrollIntoView({ block: 'nearest' })
  }

  return (
    <>
      <div ref={options} tabIndex={-1} className={styles.options}>
        <div className={styles.search}>
          <ColumnSearch columns={filterable} onPicked={(column) => filters.addFilter(column)} />
          <p>{S.homeScreen_filterOptions_count_title(lines.length)}</p>
        </div>
        {lines.length > 0 && (
          <ul className={styles.lines}>
            {lines.map((line) => (
              <ListItemFilter
                key={line.id}
                name={nameOf(line)}
                line={line}
                isSelected={line === edited}
                filters={filters}
              />
            ))}
          </ul>
        )}
        {edited?.filter ? (
          <FilterEditor key={edited.id} {...edited} filter={edited.filter} filters={filters} />
        ) : (
          edited && <p className={styles.saved}>{S.filter_label_savedRulesStay}</p>
        )}
      </div>
      <SheetButtons
        clearLabel={S.homeScreen_filters_button_clear}
        isEnabled={lines.length > 0 || rules.length > 0}
        onCleared={() => route.close([])}
        onApplied={apply}
      />
    </>
  )
}

interface ItemProps {
  name: string
  line: Line
  isSelected: boolean
  filters: EditFiltersBloc
}

function ListItemFilter({ name, line, isSelected, filters }: ItemProps) {
  return (
    <li ref={isSelected ? show : undefined} data-selected={isSelected}>
      <button type="button" aria-pressed={isSelected} onClick={() => filters.selectLine(line.id)}>
        {line.isChecked && !isComplete(line) && (
          <Icon shape={NoticeIcon} size={12} color="var(--invalid)" label={S.filter_label_fieldRequired} />
        )}
        <span>{name}</span>
      </button>
      <InkWellIconButton
        icon={DeleteIcon}
        size={16}
        label={S.filter_button_remove(name)}
        onTap={() => filters.removeLine(line)}
      />
    </li>
  )
}

/** Brings a line that has just been selected into view. */
function show(line: HTMLElement | null) {
  line?.scrollIntoView({ block: 'nearest' })
}
