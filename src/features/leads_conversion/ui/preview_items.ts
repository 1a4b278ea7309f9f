import type { ReactNode } from 'react'
import { drawAmount } from '../../../common/custom_widgets/amount'
import type { TypedMoney } from '../../../common/custom_widgets/fields/money'
import type { ChosenPipeline } from '../../../common/custom_widgets/pipeline/pipeline_selector'
import type { PreviewInfoItem } from '../../../common/entity_preview/entity_preview_layout'
import { formatDate } from '../../../core/utils/dates'
import { readNumber } from '../../../core/utils/numbers'
import type { FieldType, PickListValue } from '../../../data/records/layout'
import type { LookupContent } from '../../../data/records/lookup_repository'
import { textWithType } from '../../../data/records/phone_texts'
import type { EntityLookupResponse, FieldListValueItem } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import type { NewRecordForm } from '../blocs/new_record_form'

/** What the form holds, shown or not: a row for each field that is filled. */
export function getPreviewItems(form: NewRecordForm): PreviewInfoItem[] {
  return form.fields.map(({ item, value }) => ({
    header: item.displayName,
    value: value === undefined ? undefined : VALUES[item.type](value),
  }))
}

/** All types, so that the compiler asks how the values of a new one are shown. */
const VALUES: Record<FieldType, (value: unknown) => ReactNode> = {
  TEXT_FIELD: String,
  PARAGRAPH_TEXT: String,
  RICH_TEXT: String,
  URL: String,
  NUMBER: String,
  TIME_PICKER: String,
  RADIO_BUTTON: String,
  FORECASTING_TYPE: String,
  PIPELINE_STAGE: String,
  CALL_PICK_LIST: String,
  PARTICIPANT_LOOKUP: String,
  UNDEFINED: String,
  LOOK_UP: of<LookupContent | LookupContent[]>((value) => [value].flat().map(({ name }) => name)),
  PICK_LIST: of<PickListValue>(({ displayName, name }) => displayName || name),
  ENTITY_LOOKUP: of<EntityLookupResponse[]>((records) => records.map((one) => one.targetEntityName)),
  MONEY: of<TypedMoney>(({ currencyId, amount }) => {
    const value = readNumber(amount)
    return value && drawAmount({ currencyId, value: Number(value) }, false)
  }),
  EMAIL: of<FieldListValueItem[]>((entries) => entries.map(textWithType)),
  PHONE: of<FieldListValueItem[]>((entries) => entries.map(textWithType)),
  DATE_PICKER: of<string>((value) => formatDate(value)),
  DATETIME_PICKER: of<string>((value) => formatDate(value, "dd/MM/yyyy 'at' hh:mm a")),
  PIPELINE: of<ChosenPipeline>(({ name, stage }) => `${name} (${stage?.name ?? ''})`),
  TOGGLE: yesOrNo,
  CHECKBOX: yesOrNo,
}

function of<Value>(draw: (value: Value) => ReactNode): (value: unknown) => ReactNode {
  return (value) => draw(value as Value) ?? ''
}

function yesOrNo(value: unknown): string {
  return value ? S.filterParam_toggle_value_true : S.filterParam_toggle_value_false
}
