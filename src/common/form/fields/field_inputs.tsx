import { type ComponentType, useState } from 'react'
import { useBlocState } from '../../../core/bloc/provide'
import { toDateTime } from '../../../core/utils/dates'
import { readNumber } from '../../../core/utils/numbers'
import { isWebAddress } from '../../../core/utils/strings'
import type { FieldType, InfoItemResponse, PickListValue } from '../../../data/records/layout'
import { type LookupContent, LookupRepository } from '../../../data/records/lookup_repository'
import type { EntityLookupResponse } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import { type Communication, isAddressValid, isStored } from '../../custom_widgets/email_phone/communication'
import { EmailsListField } from '../../custom_widgets/email_phone/emails_list_field'
import { PhoneNumberListField } from '../../custom_widgets/email_phone/phone_number_list_field'
import { isPhoneValid } from '../../custom_widgets/email_phone/phone_numbers'
import { EntitySelector } from '../../custom_widgets/entity_lookup/entity_selector'
import { DateTimeField } from '../../custom_widgets/fields/date_time_field'
import { Money, type TypedMoney } from '../../custom_widgets/fields/money'
import { SearchableDropDown } from '../../custom_widgets/fields/searchable_drop_down'
import { TextArea } from '../../custom_widgets/fields/text_area'
import { Toggle } from '../../custom_widgets/fields/toggle'
import { Icon } from '../../custom_widgets/icon'
import { Lookup } from '../../custom_widgets/lookup/lookup'
import { MultiLookup } from '../../custom_widgets/lookup/multi_lookup'
import { type ChosenPipeline, PipelineSelector } from '../../custom_widgets/pipeline/pipeline_selector'
import { TextInput } from '../../custom_widgets/text_input'
import { getSocialIcon } from '../../res/social_icons'
import { DueDateField } from '../due_date_field'
import { type Field, isClosureDate, type SourceLead } from '../field'
import type { PipelineField } from '../pipeline_field'
import styles from './field_inputs.module.css'

/** Handed to every input of a form, whatever its type. */
interface FieldInputProps<Value> {
  field: Field<Value>
  label: string
  value?: Value
  onChanged: (value?: Value) => void
  isEnabled: boolean
  error?: string
  helperText?: string
}

interface FieldInput<Value = unknown> {
  Input: ComponentType<FieldInputProps<Value>>
  /** Tells what is wrong with a value that the record doesn't hold yet. */
  check?: (value: Value, field: Field<Value>) => string | undefined
  /** Where more is to know than whether there is a value. */
  isEmpty?: (value?: Value) => boolean
  /** Tells of a field that complains when it is left empty, but lets the form be saved. */
  onlyComplains?: (item: InfoItemResponse) => boolean
  /** Errors show once the form is checked, not already when the user leaves the input. */
  waitsForSave?: boolean
}

/** The input and the check of each type of field. Fields of other types are neither shown nor checked. */
export const FIELD_INPUTS: Partial<Record<FieldType, FieldInput>> = {
  TEXT_FIELD: entry<string>({ Input: TextField, check: checkLength }),
  PARAGRAPH_TEXT: entry<string>({ Input: ParagraphField, check: checkLength }),
  NUMBER: entry<string>({ Input: NumberField, check: checkNumber }),
  URL: entry<string>({ Input: UrlField, check: checkUrl }),
  // One that is off is answered, too.
  TOGGLE: entry<boolean>({ Input: ToggleField, isEmpty: () => false }),
  CHECKBOX: entry<boolean>({ Input: CheckboxField, isEmpty: () => false }),
  MONEY: entry<TypedMoney>({
    Input: MoneyInput,
    check: ({ amount }) => checkNumber(amount),
    isEmpty: (money) => !money?.amount.trim(),
  }),
  PICK_LIST: entry<PickListValue>({ Input: PickListField, waitsForSave: true }),
  LOOK_UP: entry<LookupContent | LookupContent[]>({
    Input: LookupField,
    onlyComplains: ({ important, required, multiValue }) => important && !required && !multiValue,
  }),
  DATE_PICKER: entry<string>({ Input: DateField, waitsForSave: true }),
  DATETIME_PICKER: entry<string>({ Input: MomentField, check: checkMoment, waitsForSave: true }),
  PHONE: entry<Communication[]>({
    Input: PhonesField,
    check: checkEach(isPhoneValid, S.phoneField_label_invalidPhone),
  }),
  EMAIL: entry<Communication[]>({
    Input: EmailsField,
    check: checkEach(isAddressValid, S.loginScreen_validation_invalidEmail),
  }),
  ENTITY_LOOKUP: entry<EntityLookupResponse[]>({ Input: EntityLookupField, waitsForSave: true }),
  PIPELINE: entry<ChosenPipeline>({
    Input: PipelineAndStage,
    onlyComplains: ({ important, required }) => important || required,
    waitsForSave: true,
  }),
}

/** The table holds inputs for values of many types; each field gets the one for its own. */
function entry<Value>(input: FieldInput<Value>): FieldInput {
  return input as unknown as FieldInput
}

/** The error that keeps a form from being saved. Only what the user can change is checked. */
export function getFieldError(field: Field): string | undefined {
  const input = FIELD_INPUTS[field.item.type]
  if (!input || !field.isEnabled) return undefined
  if (!isEmpty(field, input))
    return field.isChanged || field.isNew ? input.check?.(field.value, field) : undefined
  return field.item.required && !input.onlyComplains?.(field.item)
    ? S.formField_label_errorIsEmpty
    : undefined
}

/** The error as the input shows it. */
export function getShownError(field: Field): string | undefined {
  const input = FIELD_INPUTS[field.item.type]
  const isMissed = input?.onlyComplains?.(field.item) && field.isEnabled && isEmpty(field, input)
  return getFieldError(field) ?? (isMissed ? S.formField_label_errorIsEmpty : undefined)
}

function isEmpty({ value }: Field, input: FieldInput): boolean {
  if (input.isEmpty) return input.isEmpty(value)
  if (value === undefined || (Array.isArray(value) && !value.length)) return true
  return typeof value === 'string' && value.trim() === ''
}

function TextField({ field, value = '', isEnabled, ...props }: FieldInputProps<string>) {
  return <TextInput {...props} value={value} disabled={!isEnabled} enterKeyHint="next" />
}

function ParagraphField({ field, ...props }: FieldInputProps<string>) {
  return <TextArea {...props} />
}

function NumberField(props: FieldInputProps<string>) {
  const { field, value = '', isEnabled, ...rest } = props
  return <TextInput {...rest} value={value} disabled={!isEnabled} inputMode="decimal" enterKeyHint="next" />
}

function UrlField({ field, value = '', isEnabled, ...props }: FieldInputProps<string>) {
  const icon = getSocialIcon(field.item.internalName)
  const input = (
    <TextInput {...props} value={value} disabled={!isEnabled} inputMode="url" enterKeyHint="next" />
  )
  if (!icon) return input
  return (
    <div className={styles.profile}>
      <Icon shape={icon} size={30} color="var(--label)" />
      {input}
    </div>
  )
}

function ToggleField({ field, ...props }: FieldInputProps<boolean>) {
  return <Toggle {...props} />
}

function CheckboxField({ field, ...props }: FieldInputProps<boolean>) {
  return <Toggle {...props} isCheckbox />
}

function MoneyInput({ field, ...props }: FieldInputProps<TypedMoney>) {
  return <Money {...props} currencyLabel={field.getFieldLabel(S.money_dropdowbLabel_currency)} />
}

function PickListField({ field, value, ...props }: FieldInputProps<PickListValue>) {
  const { pickLists, required, standard } = field.item
  // The value of a deal's own field is never sent empty.
  const isKept = field.kind === 'deal' && !standard && field.stored !== undefined
  return (
    <SearchableDropDown
      {...props}
      options={pickLists.map(toOption)}
      chosen={value && toOption(value)}
      isDialog={field.lead !== undefined}
      isClearable={!required && !isKept}
    />
  )
}

const toOption = (value: PickListValue) => ({ value, text: value.displayName || value.name || '' })

const repository = new LookupRepository()
const OWNERS = ['ownerId', 'ownedBy']

function LookupField({ field, value, ...props }: FieldInputProps<LookupContent | LookupContent[]>) {
  const { internalName, lookupUrl, multiValue } = field.item
  const getOptions = (text: string) => repository.getLookupContent(lookupUrl, text)
  // The service doesn't leave a record without an owner.
  const isKept = OWNERS.includes(internalName) && field.stored !== undefined
  return multiValue ? (
    <MultiLookup {...props} value={(value ?? []) as LookupContent[]} getOptions={getOptions} />
  ) : (
    <Lookup
      {...props}
      value={value as LookupContent | undefined}
      getOptions={getOptions}
      toGroups={internalName === 'product' && field.lead ? groupProducts(field.lead) : undefined}
      isClearable={!isKept}
    />
  )
}

/** The products that the lead is about come first. */
const groupProducts = ({ products }: SourceLead) => {
  const isOfLead = ({ id }: LookupContent) => products.some((product) => product.id === id)
  return (found: readonly LookupContent[]) => [
    { heading: S.mapLeadLookupField_heading_lead, options: found.filter(isOfLead) },
    { heading: S.mapLeadLookupField_heading_others, options: found.filter((one) => !isOfLead(one)) },
  ]
}

function DateField({ field, ...props }: FieldInputProps<string>) {
  return (
    <DateTimeField
      {...props}
      inputKind="date"
      format="MMM dd, yyy"
      hint={S.dateField_label_hint}
      isClearable
    />
  )
}

function MomentField({ field, onChanged, ...props }: FieldInputProps<string>) {
  const { item } = field
  const [now, setNow] = useState(Date.now)
  return (
    <DateTimeField
      {...props}
      inputKind="dateTime"
      format="MMM dd, yyy  |  hh:mm a"
      firstDate={field instanceof DueDateField && field.isNew ? toDateTime(now)?.startOfDay() : undefined}
      takesAll={field instanceof DueDateField}
      // The form may have been open for long, and nothing is closed in the future.
      lastDate={isClosureDate(item) ? now : undefined}
      onFocus={() => setNow(Date.now())}
      // The phone's picker may offer to empty the field, too.
      onChanged={(picked) => (picked || !item.internal) && onChanged(picked)}
      isClearable={!item.internal}
    />
  )
}

function EntityLookupField({ field, value = [], ...props }: FieldInputProps<EntityLookupResponse[]>) {
  return <EntitySelector {...props} entityTypes={field.item.pickLists} relatedEntities={value} />
}

function PipelineAndStage({ field, ...props }: FieldInputProps<ChosenPipeline>) {
  const { stages, getStages } = field as PipelineField
  const { lookupUrl } = field.item
  return (
    <PipelineSelector {...props} lookupUrl={lookupUrl} stages={useBlocState(stages)} getStages={getStages} />
  )
}

function PhonesField({ field, value, ...props }: FieldInputProps<Communication[]>) {
  const { required } = field.item
  return <PhoneNumberListField {...props} entries={value} isRequired={required} stored={oldOf(field)} />
}

function EmailsField({ field, value, ...props }: FieldInputProps<Communication[]>) {
  const { required } = field.item
  return <EmailsListField {...props} entries={value} isRequired={required} stored={oldOf(field)} />
}

/**
 * Required texts of deals and conversions take 3 to 255 characters. A shorter one may stay if left alone: a lead may be
 * called "Ng".
 */
function checkLength(text: string, { item, kind, lead, isChanged }: Field<string>) {
  const { length } = text.trim()
  const isLimited = item.required && (kind === 'deal' || (lead && item.type === 'TEXT_FIELD'))
  const isWrong = isLimited && (length > 255 || (length < 3 && isChanged))
  return isWrong ? S.textField_error_textLimit : undefined
}

function checkMoment(_: string, field: Field<string>) {
  const isLate = field instanceof DueDateField && field.isPickedInPast
  return isLate ? S.dateTimeField_error_past : undefined
}

/** Longer numbers would be saved as others. */
function checkNumber(text: string) {
  const isKept = Math.abs(Number(readNumber(text))) <= Number.MAX_SAFE_INTEGER
  return isKept ? undefined : S.numberField_error_notNumeric
}

function checkUrl(text: string) {
  return isWebAddress(text) ? undefined : S.urlField_error_invalidUrl
}

function checkEach(isValid: (entry: Communication) => boolean, error: string) {
  return (entries: Communication[], field: Field<Communication[]>) =>
    entries.every((entry) => isStored(entry, oldOf(field)) || isValid(entry)) ? undefined : error
}

/** Entries that the record had already: they aren't checked. Those that a new record takes from a lead are. */
const oldOf = ({ isNew, stored }: Field<Communication[]>) => (isNew ? undefined : stored)
