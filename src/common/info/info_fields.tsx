import type { ComponentType } from 'react'
import { formatDate, type Moment } from '../../core/utils/dates'
import { getPlainText } from '../../core/utils/plain_text'
import type { FieldType } from '../../data/records/layout'
import { readableTextOf } from '../../data/records/phone_texts'
import { type IdStore, readMoney, readPhonesOrEmails, readPipeline } from '../../data/records/record_values'
import { launchUrl } from '../../platform/launcher'
import { S } from '../../texts/l10n'
import { CONTACT_MODES } from '../communication/contact_mode'
import { drawAmount } from '../custom_widgets/amount'
import type { Communication } from '../custom_widgets/email_phone/communication'
import { getSocialIcon } from '../res/social_icons'
import styles from './info_fields.module.css'
import { Labelled, LinkedValue } from './info_section'
import { ProductField } from './product_field'
import type { InfoField } from './record_info'

/** How the fields of each type are shown. Those of other types are texts. */
export const INFO_FIELDS: Partial<Record<FieldType, ComponentType<InfoField>>> = {
  TOGGLE: CheckboxField,
  CHECKBOX: CheckboxField,
  DATE_PICKER: dateField('do MMM yyyy'),
  DATETIME_PICKER: dateField("do MMM yyyy 'at' h:mm a"),
  TIME_PICKER: dateField('h:mm a'),
  RICH_TEXT: RichTextField,
  MONEY: MoneyField,
  PHONE: ListValueField,
  EMAIL: ListValueField,
  LOOK_UP: LookUpField,
  PIPELINE: PipelineField,
}

export function InfoTextField({ displayName, internalName, value }: InfoField) {
  const text = toText(value)
  const isLink = text && internalName === 'companyWebsite'
  return <Labelled label={displayName}>{isLink ? <WebAddress address={text} /> : text}</Labelled>
}

export function SocialMediaField({ displayName, internalName, value }: InfoField) {
  const text = toText(value)
  return (
    <Labelled label={displayName} icon={getSocialIcon(internalName) ?? getSocialIcon('twitter')}>
      {text && <WebAddress address={text} />}
    </Labelled>
  )
}

function CheckboxField({ displayName, value }: InfoField) {
  const isOn = value === true
  return (
    <Labelled label={displayName}>
      {isOn ? S.filterParam_toggle_value_true : S.filterParam_toggle_value_false}
    </Labelled>
  )
}

/** A text that is no date stays as it is. */
function dateField(pattern: string) {
  return ({ displayName, value }: InfoField) => (
    <Labelled label={displayName}>{formatDate(value as Moment, pattern) || toText(value)}</Labelled>
  )
}

function RichTextField({ displayName, value }: InfoField) {
  return <Labelled label={displayName}>{getPlainText(toText(value))}</Labelled>
}

function MoneyField({ displayName, value, isGrouped }: InfoField) {
  return <Labelled label={displayName}>{drawAmount(readMoney(value), isGrouped)}</Labelled>
}

function LookUpField(field: InfoField) {
  const { displayName, value } = field
  // Of everything else that is looked up, the names are known already.
  if (!Array.isArray(value)) return <InfoTextField {...field} />
  return <Labelled label={displayName}>{value.length > 0 && <ProductField products={value} />}</Labelled>
}

function PipelineField({ displayName, value }: InfoField) {
  const pipeline = readPipeline(value)
  return (
    <>
      <Labelled label={displayName}>{pipeline?.name}</Labelled>
      {pipeline && <Labelled label={S.pipelineField_label_pipelineStage}>{pipeline.stage?.name}</Labelled>}
    </>
  )
}

/** Phone numbers and e-mail addresses. */
function ListValueField(field: InfoField) {
  const { displayName, internalName, value } = field
  if (!Array.isArray(value)) return <InfoTextField {...field} />
  const entries = readPhonesOrEmails(value)
  const launch = LAUNCHERS[internalName]
  return (
    <Labelled label={displayName}>
      {entries.length > 0 && (
        <ul className={styles.entries}>
          {entries.map((entry) => (
            <li key={JSON.stringify(entry)}>
              <Entry entry={entry} onTap={launch && (() => launch(entry))} />
            </li>
          ))}
        </ul>
      )}
    </Labelled>
  )
}

/** The fields whose entries can be tapped. */
const LAUNCHERS: Record<string, (entry: Communication) => void> = {
  phoneNumbers: CONTACT_MODES.Call.launch,
  companyPhones: CONTACT_MODES.Call.launch,
  emails: CONTACT_MODES.Email.launch,
}

function Entry({ entry, onTap }: { entry: Communication; onTap?: () => void }) {
  const { type = ' ' } = entry
  const text = readableTextOf(entry)
  if (!onTap) return `${text} (${type})`
  return (
    <LinkedValue onTap={onTap}>
      {text} <span>({type})</span>
    </LinkedValue>
  )
}

function WebAddress({ address }: { address: string }) {
  return <LinkedValue onTap={() => launchUrl(address)}>{address}</LinkedValue>
}

/** Of an object, people can read its name. */
function toText(value: unknown): string {
  return String((typeof value === 'object' ? (value as IdStore).name : value) ?? '')
}
