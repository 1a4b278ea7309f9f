/*
 * Draws the inputs of the call form, checks what they hold, and picks those that suit the kind of
 * record the call is about. The inputs show what the draft holds and hand their changes to
 * onChanged, while the checks only read the draft and return an error text or undefined. A call
 * that wasn't logged by hand leaves little open: its associated deals, and a recording if none is
 * stored yet. Several inputs take the record or its kind from CallFormBloc, so they must be
 * rendered below its provider.
 */
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { getCallTypeOptions, getOutcomeOptions } from '../../../common/conversations/call_looks'
import { getPersonLabel } from '../../../common/conversations/person_label'
import selector from '../../../common/custom_widgets/entity_lookup/entity_selector.module.css'
import { PickedRecord } from '../../../common/custom_widgets/entity_lookup/picked_record'
import { AppDropDown } from '../../../common/custom_widgets/fields/app_drop_down'
import { DateTimeField } from '../../../common/custom_widgets/fields/date_time_field'
import { Lookup } from '../../../common/custom_widgets/lookup/lookup'
import { TextInput } from '../../../common/custom_widgets/text_input'
import type { DraftField, DraftInputProps } from '../../../common/form/draft_fields'
import { useBloc, useWatched } from '../../../core/bloc/provide'
import { toDateTime } from '../../../core/utils/dates'
import { readNumber } from '../../../core/utils/numbers'
import { findPhoneEntry, getPhoneNumber, hasDialCode } from '../../../data/calls/phone_entries'
import type { RecordKind } from '../../../data/records/records_repository'
import { S } from '../../../texts/l10n'
import {
  type AssociatedContact,
  type AssociatedRecord,
  type CallDraft,
  changeContact,
  changeOutcome,
  DURATION_TYPES,
  isConnected,
} from '../blocs/call_draft'
import { CallFormBloc } from '../blocs/call_form_bloc'
import { findContactsOf, findDealsOf } from '../blocs/call_lookups'
import { AudioPickerField } from './audio_picker_field'
import styles from './call_fields.module.css'

type InputProps = DraftInputProps<CallDraft>

type CallField = DraftField<CallDraft> & {
  /** The records on whose pages the field is there, if not on all. */
  kinds?: readonly RecordKind[]
}

/** The fields of a call about a record of this kind, in the order of the form. */
export const getCallFields = (kind: RecordKind): readonly CallField[] =>
  FIELDS.filter(({ kinds }) => !kinds || kinds.includes(kind))

/**
 * The phone number stands twice because a deal's call takes it after the contact and with another
 * check. The kinds of the two entries don't overlap, so one form has the number at most once. The
 * table is built while the module loads and names functions declared further down, which works
 * because function declarations are hoisted; a check such as checkNumber turned into a constant
 * below the table would fail at load.
 */
const FIELDS: readonly CallField[] = [
  { name: 'callType', Input: CallTypeField, check: ({ callType }) => checkFilled(callType) },
  { name: 'outcome', Input: CallOutcomeField, check: ({ outcome }) => checkFilled(outcome) },
  { name: 'phoneNumber', Input: CallNumberField, check: checkNumber, kinds: ['lead', 'contact'] },
  { name: 'date', Input: CallDateField, check: checkDate, isCheckedAtOnce: true },
  { name: 'time', Input: CallTimeField, check: checkTime, isCheckedAtOnce: true },
  { name: 'duration', Input: CallDurationField, check: checkDuration },
  { name: 'recording', Input: CallRecordingField },
  { name: 'deals', Input: AssociateDealField, kinds: ['contact'] },
  { name: 'contact', Input: ContactField, check: checkContact, kinds: ['deal'] },
  { name: 'phoneNumber', Input: CallNumberField, check: checkNumberOfContact, kinds: ['deal'] },
]

/**
 * Goes by truthiness, so an empty string counts as empty just like undefined.
 */
const checkFilled = (value: unknown) => (value ? undefined : S.formField_label_errorIsEmpty)

/** The account's word for the person whom the call was with. */
function usePersonLabel(): string {
  // As a hook this has to run on every render of its callers, so they call it unconditionally
  // while they build their props.
  const labels = useWatched(EntityLabelsBloc)
  return getPersonLabel(labels, useBloc(CallFormBloc).people.record.kind)
}

function CallTypeField({ draft: { callType, isManual }, onChanged, error }: InputProps) {
  return (
    <AppDropDown
      label={S.logCallFormScreen_label_type}
      hint={S.multi_select_drop_down_hint}
      options={getCallTypeOptions(usePersonLabel(), callType)}
      value={callType}
      onChanged={(callType) => onChanged({ callType })}
      isReadOnly={!isManual}
      error={error}
    />
  )
}

function CallOutcomeField({ draft, onChanged, error }: InputProps) {
  // A picked outcome isn't set alone as the call type is: changeOutcome works out the change from
  // the whole draft, so the draft is kept whole here as well as taken apart.
  const { outcome, isManual } = draft
  return (
    <AppDropDown
      label={S.logCallFormScreen_label_outcome}
      hint={S.multi_select_drop_down_hint}
      options={getOutcomeOptions(outcome)}
      value={outcome}
      onChanged={(picked) => onChanged(changeOutcome(draft, picked))}
      isReadOnly={!isManual}
      error={error}
    />
  )
}

/** The number is told as the service has it: with the dial code, or without. */
function CallNumberField({ draft, onChanged, error }: InputProps) {
  const { phoneNumber, phoneNumbers, isManual } = draft
  // All options are written the way the current number is: if that has a dial code, so do they. A
  // picked option is then stored in the same form, and the form stays the same from one pick to
  // the next.
  const textOf = (entry: (typeof phoneNumbers)[number]) => getPhoneNumber(entry, hasDialCode(phoneNumber))
  // The number of the draft may be written otherwise than its entry, so the drop-down gets the
  // text of the entry found, which equals one of the options exactly. With no such entry, nothing
  // is chosen.
  const chosen = findPhoneEntry(phoneNumbers, phoneNumber)
  return (
    <AppDropDown
      label={S.logCallFormScreen_label_numberPicker(usePersonLabel())}
      hint={S.multi_select_drop_down_hint}
      options={phoneNumbers.map((entry) => ({
        value: textOf(entry),
        text: textOf(entry),
        note: entry.primary ? S.associatedContactsDialog_label_primary : undefined,
      }))}
      value={chosen && textOf(chosen)}
      onChanged={(phoneNumber) => onChanged({ phoneNumber })}
      isEnabled={phoneNumbers.length > 0}
      isReadOnly={!isManual}
      error={error}
    />
  )
}

/**
 * A number that belongs to none of the entries counts as empty even if the draft holds its text.
 * The check thus agrees with the drop-down, which shows no choice in that case.
 */
function checkNumber({ phoneNumbers, phoneNumber }: CallDraft) {
  return checkFilled(findPhoneEntry(phoneNumbers, phoneNumber))
}

function CallDateField({ draft: { startTime, isManual }, onChanged, error }: InputProps) {
  function pick(picked?: string) {
    // Only the day is taken from the picked value, and the hour and minute stay as they were. A
    // start on Monday at 14:35:20 moved to Wednesday becomes Wednesday 14:35:00, since the seconds
    // aren't carried over.
    const { hour, minute } = startTime
    const day = toDateTime(picked)
    // If the picked value gives no date, the draft keeps its start, so startTime is never emptied
    // from here.
    if (day) onChanged({ startTime: day.withPlainTime({ hour, minute }) })
  }
  return (
    <DateTimeField
      label={S.logCallFormScreen_label_date}
      inputKind="date"
      value={startTime}
      onChanged={pick}
      lastDate={Temporal.Now.zonedDateTimeISO()}
      takesAll
      isEnabled={isManual}
      error={error}
    />
  )
}

function checkDate({ startTime }: CallDraft) {
  // Today is taken in the time zone of the start, so that both days are counted alike. At 23:30 in
  // UTC it is already the next day two hours further east, and a call on that day must pass there.
  // Today itself passes too; whether its hour is still to come is for checkTime to say.
  const today = Temporal.Now.plainDateISO(startTime.timeZoneId)
  const isLater = Temporal.PlainDate.compare(startTime.toPlainDate(), today) > 0
  return isLater ? S.logCallFormScreen_label_dateError : undefined
}

function CallTimeField({ draft: { startTime, isManual }, onChanged, error }: InputProps) {
  function pick(picked?: string) {
    // Unlike the date, the picked time replaces the whole start, so the value must bring its day
    // along. A value that gives no time changes nothing.
    const time = toDateTime(picked)
    if (time) onChanged({ startTime: time })
  }
  return (
    <DateTimeField
      label={S.logCallFormScreen_label_time}
      inputKind="time"
      format="HH:mm"
      value={startTime}
      onChanged={pick}
      isEnabled={isManual}
      error={error}
    />
  )
}

/** A later day is told at the date. */
function checkTime(draft: CallDraft) {
  // Compares instants, not clock times. At 15:00, a start at 15:30 today is an error of the time,
  // while one at 09:00 tomorrow is told at the date alone, so a single mistake doesn't show up at
  // both fields.
  const isLater = draft.startTime.epochMilliseconds > Date.now()
  return isLater && !checkDate(draft) ? S.logCallFormScreen_label_timeError : undefined
}

function CallDurationField({ draft, onChanged, error }: InputProps) {
  // Picking another type empties the duration, because the same number would mean another length
  // and may not fit the new format: 1.5 is fine except in Seconds. Picking the same type again
  // leaves the number alone. Both inputs share one error, which stands at the type until there is
  // one and at the number after that.
  const { durationType, duration, isManual } = draft
  const isEnabled = isManual && isConnected(draft)
  return (
    <div className={styles.duration}>
      <AppDropDown
        label={S.logCallFormScreen_label_durationType}
        hint={S.multi_select_drop_down_hint}
        options={DURATION_TYPES.map((type) => ({ value: type, text: type }))}
        value={durationType}
        onChanged={(picked) => picked === durationType || onChanged({ durationType: picked, duration: '' })}
        isReadOnly={!isEnabled}
        error={durationType ? undefined : error}
      />
      <TextInput
        label={S.logCallFormScreen_label_duration}
        inputMode={durationType === 'Seconds' ? 'numeric' : 'decimal'}
        value={duration}
        onChanged={(duration) => onChanged({ duration })}
        disabled={!isEnabled || !durationType}
        error={durationType ? error : undefined}
      />
    </div>
  )
}

/** Minutes and hours may have one decimal. */
function checkDuration(draft: CallDraft) {
  const { durationType, duration } = draft
  // A call that isn't connected needs no duration, and its inputs are closed, so this must come
  // before the check for empty ones.
  if (!isConnected(draft)) return
  if (!durationType || !duration.trim()) return S.formField_label_errorIsEmpty
  // For Seconds, 90 passes and 1.5 doesn't; otherwise 1.5 passes, while 1.55 and a bare "1." fail.
  // Text that readNumber gives nothing for is tested as an empty string, which neither pattern
  // matches, so it is told as a wrong format.
  const format = durationType === 'Seconds' ? /^\d+$/ : /^\d+(\.\d)?$/
  return format.test(readNumber(duration) ?? '') ? undefined : S.formField_label_errorIsNotInteger
}

/** A missing recording can also be added to a call that was not logged by hand. */
function CallRecordingField({ draft, onChanged }: InputProps) {
  const { recording, isManual } = draft
  // A recording picked in this form brings its file, a stored one has only its data. So in a call
  // not logged by hand, a recording that was just picked can still be changed or removed, but a
  // stored one can't.
  const isStored = recording !== undefined && !recording.file
  return (
    <AudioPickerField
      label={S.logCallFormScreen_label_attachCallRecording}
      fileName={recording?.fileName}
      onChanged={(file) => onChanged({ recording: file && { fileName: file.name, file } })}
      isEnabled={isConnected(draft) && (isManual || !isStored)}
    />
  )
}

/** Collects the deals that a contact's call was about. */
function AssociateDealField({ draft: { deals }, onChanged }: InputProps) {
  const { id } = useBloc(CallFormBloc).people.record
  const labels = useWatched(EntityLabelsBloc)
  const label = labels.getLabel('deal')
  const title = S.logCallFormScreen_label_associateDeal(label)
  // Needed only to scroll to a deal that was just added. It is null while there are no deals,
  // because the list isn't rendered then.
  const list = useRef<HTMLUListElement>(null)
  // Compares ids, as a search may give another object for the same deal. It both hides the picked
  // deals from the options and guards the adding itself, which keeps the ids in the draft, and so
  // the keys of the list, free of duplicates.
  const isNew = (deal: AssociatedRecord) => !deals.some(({ id }) => id === deal.id)

  function add(deal: AssociatedRecord) {
    // The new deal has to be on the page before the next line looks for it. Without flushSync,
    // React could render later: the scroll would then go to the deal before it, or nowhere for the
    // first deal, whose list doesn't exist yet.
    flushSync(() => onChanged({ deals: [...deals, deal] }))
    list.current?.lastElementChild?.scrollIntoView({ block: 'nearest' })
  }

  return (
    <div className={selector.selector}>
      <Lookup
        label={title}
        getOptions={(typed) => findDealsOf(id, typed)}
        toGroups={(found) => [{ options: found.filter(isNew) }]}
        onChanged={(deal) => deal && isNew(deal) && add(deal)}
      />
      {deals.length > 0 && (
        <ul ref={list} aria-label={title} className={selector.entities}>
          {deals.map((deal) => (
            <PickedRecord
              key={deal.id}
              name={readableNameOf(deal)}
              details={[label]}
              onRemoved={() => onChanged({ deals: deals.filter((other) => other !== deal) })}
            />
          ))}
        </ul>
      )}
    </div>
  )
}

/** The contact whom a deal's call was with. */
function ContactField({ draft, onChanged, error }: InputProps) {
  const { id } = useBloc(CallFormBloc).people.record
  // Set when the lookup is emptied and reset when a contact is picked. While it is set, the error
  // comes straight from checkContact on the current draft; otherwise it is the one that the form
  // passes in.
  const [wasCleared, setCleared] = useState(false)
  // The draft keeps the phone numbers beside the contact, while the lookup wants them as part of
  // its value, so the two are put together again below.
  const { contact, phoneNumbers, isManual } = draft
  return (
    <Lookup<AssociatedContact>
      label={S.logCallFormScreen_label_contact(usePersonLabel())}
      value={contact && { ...contact, name: readableNameOf(contact), phoneNumbers }}
      getOptions={(typed) => findContactsOf(id, typed)}
      onChanged={(picked) => {
        setCleared(!picked)
        onChanged(changeContact(picked))
      }}
      isEnabled={isManual}
      // Whoever clears it needn't save to hear of it.
      error={wasCleared ? checkContact(draft) : error}
    />
  )
}

/**
 * A record without a name is shown by its id, such as #42, so that it can still be told apart and
 * removed.
 */
const readableNameOf = ({ id, name }: AssociatedRecord) => name || `#${id}`

function checkContact({ contact }: CallDraft) {
  return checkFilled(contact)
}

function checkNumberOfContact(draft: CallDraft) {
  // Without a contact there is no number to choose, and the missing contact is already told at its
  // own field, so this stays silent until one is picked.
  return draft.contact && checkNumber(draft)
}
