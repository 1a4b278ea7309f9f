import type { ReactNode } from 'react'
import { formatToUtcString, toDateTime } from '../../../core/utils/dates'
import type { FieldType } from '../../../data/records/layout'
import { S } from '../../../texts/l10n'
import { AppDropDown, MultiSelectDropDown } from '../../custom_widgets/fields/app_drop_down'
import { DateTimeField } from '../../custom_widgets/fields/date_time_field'
import { TextInput } from '../../custom_widgets/text_input'
import type { EditFiltersBloc } from './edit_filters_bloc'
import {
  type Filter,
  isList,
  isRange,
  isUnary,
  isValid,
  OPERATORS,
  operatorsOf,
  withOperator,
} from './filter'
import styles from './filter_editor.module.css'
import { LookupValue, ParticipantValue, StageValue } from './reference_values'
import type { ValueProps } from './value_props'

interface Props {
  id: number
  filter: Filter
  isChecked: boolean
  filters: EditFiltersBloc
}

const VALUES: Partial<Record<FieldType, (props: ValueProps) => ReactNode>> = {
  TEXT_FIELD: TextValue,
  URL: TextValue,
  NUMBER: NumberValue,
  MONEY: NumberValue,
  TOGGLE: ToggleValue,
  DATE_PICKER: DateValue,
  DATETIME_PICKER: DateValue,
  PICK_LIST: PickListValue,
  CALL_PICK_LIST: PickListValue,
  FORECASTING_TYPE: ForecastingTypeValue,
  LOOK_UP: LookupValue,
  PIPELINE: LookupValue,
  PIPELINE_STAGE: StageValue,
  PARTICIPANT_LOOKUP: ParticipantValue,
}

/** Edits the operator and the value of the selected filter. */
export function FilterEditor({ id, filter, isChecked, filters }: Props) {
  const operators = operatorsOf(filter.column)
  const Value = VALUES[filter.column.fieldType] ?? TextValue

  function errorOf(value: unknown) {
    if (!isChecked || isValid({ ...filter, value })) return
    // Only a number can be filled in and yet be wrong.
    return String(value ?? '').trim() ? S.filter_label_invalidNumber : S.filterParam_fieldValue_error
  }

  return (
    <div className={styles.editor}>
      {filter.column.fieldType !== 'TOGGLE' && (
        <AppDropDown
          label={S.filterParam_selectOperator_title}
          options={operators.map((operator) => ({ value: operator, text: OPERATORS[operator] }))}
          value={filter.operator}
          onChanged={(operator) => filters.changeFilter(id, withOperator(filter, operator), false)}
        />
      )}
      {!isUnary(filter.operator) && (
        <Value
          key={filter.operator}
          filter={filter}
          errorOf={errorOf}
          onChanged={(value) => filters.changeFilter(id, { ...filter, value, saved: undefined }, true)}
          filters={filters}
        />
      )}
    </div>
  )
}

function TextValue({ filter: { value }, errorOf, onChanged }: ValueProps) {
  return (
    <TextInput
      label={S.filterParam_enterValue_hint}
      value={String(value)}
      onChanged={onChanged}
      error={errorOf(value)}
    />
  )
}

function NumberValue({ filter: { operator, value }, errorOf, onChanged }: ValueProps) {
  if (!isRange(operator))
    return (
      <TextInput
        inputMode={isList(operator) ? 'text' : 'decimal'}
        label={isList(operator) ? S.filterParam_listValue_hint : S.filterParam_enterValue_hint}
        value={String(value)}
        onChanged={onChanged}
        error={errorOf(value)}
      />
    )
  const [from = '', to = ''] = value as string[]
  return (
    <>
      <TextInput
        inputMode="decimal"
        label={S.filterParam_rangeValue_from_hint}
        value={from}
        onChanged={(from) => onChanged([from, to])}
        error={errorOf(from)}
      />
      <TextInput
        inputMode="decimal"
        label={S.filterParam_rangeValue_to_hint}
        value={to}
        onChanged={(to) => onChanged([from, to])}
        error={errorOf(to)}
      />
    </>
  )
}

function ToggleValue({ filter, onChanged }: ValueProps) {
  const choices = [
    { value: true, text: S.filterParam_toggle_value_true },
    { value: false, text: S.filterParam_toggle_value_false },
  ]
  return (
    <fieldset className={styles.choices}>
      <legend>{filter.column.header}</legend>
      {choices.map(({ value, text }) => (
        <label key={text}>
          <input type="radio" checked={filter.value === value} onChange={() => onChanged(value)} />
          {text}
        </label>
      ))}
    </fieldset>
  )
}

function DateValue({ filter: { column, operator, value }, errorOf, onChanged }: ValueProps) {
  const inputKind = column.fieldType === 'DATE_PICKER' ? 'date' : 'dateTime'
  if (!isRange(operator)) {
    const label = S.filterParam_selectValue_title
    return (
      <DateTimeField
        label={label}
        inputKind={inputKind}
        value={value as string | undefined}
        onChanged={onChanged}
        error={errorOf(value)}
      />
    )
  }
  const [from = '', to = ''] = value as string[]
  return (
    <>
      <DateTimeField
        label={S.filterParam_rangeValue_from_hint}
        inputKind={inputKind}
        value={from}
        lastDate={to}
        onChanged={(from = '') => onChanged([from, to])}
        error={errorOf(from)}
      />
      <DateTimeField
        label={S.filterParam_rangeValue_to_hint}
        inputKind={inputKind}
        value={to}
        firstDate={from}
        onChanged={(to = '') => onChanged([from, inputKind === 'date' ? endOfDay(to) : to])}
        error={errorOf(to)}
      />
    </>
  )
}

/** A range of days includes the last one. */
function endOfDay(day: string): string {
  const nextDay = toDateTime(day)?.add({ days: 1 }).startOfDay()
  return nextDay ? formatToUtcString(nextDay.subtract({ seconds: 1 })) : ''
}

function PickListValue({ filter: { column, value }, errorOf, onChanged }: ValueProps) {
  const options = column.picklist?.picklistValues ?? []
  return (
    <AppDropDown
      label={S.filterParam_selectValue_title}
      options={options.map(({ id, name, displayName = '', icon }) => ({
        value: column.isInternal ? name : id,
        text: displayName,
        icon,
      }))}
      value={value}
      onChanged={onChanged}
      error={errorOf(value)}
    />
  )
}

const FORECASTING_TYPES = [
  { value: 'OPEN', text: S.filter_value_open_label },
  { value: 'CLOSED_WON', text: S.filter_value_won_label },
  { value: 'CLOSED_LOST', text: S.filter_value_lost_label },
  { value: 'CLOSED_UNQUALIFIED', text: S.filter_value_unqualified_label },
]

function ForecastingTypeValue({ filter: { operator, value }, errorOf, onChanged }: ValueProps) {
  const error = errorOf(value)
  const field = { label: S.filterParam_selectValue_title, options: FORECASTING_TYPES, error }
  return isList(operator) ? (
    <MultiSelectDropDown {...field} value={value as string[]} onChanged={onChanged} />
  ) : (
    <AppDropDown {...field} value={value as string} onChanged={onChanged} />
  )
}
