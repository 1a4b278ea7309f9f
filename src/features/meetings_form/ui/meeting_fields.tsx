import { useDeferredValue, useMemo, useState } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { StandardPicklistsBloc } from '../../../common/blocs/standard_picklists_bloc'
import { EntitySelector } from '../../../common/custom_widgets/entity_lookup/entity_selector'
import { DateTimeField } from '../../../common/custom_widgets/fields/date_time_field'
import { SearchableDropDown } from '../../../common/custom_widgets/fields/searchable_drop_down'
import { TextArea } from '../../../common/custom_widgets/fields/text_area'
import { Toggle } from '../../../common/custom_widgets/fields/toggle'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { TextInput } from '../../../common/custom_widgets/text_input'
import type { DraftInputProps, DraftSection } from '../../../common/form/draft_fields'
import { useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { type DateTime, formatDate, toDateTime } from '../../../core/utils/dates'
import { getTimezoneOffset } from '../../../core/utils/time_zones'
import type { MeetingDraft } from '../../../data/activities/meeting'
import {
  changeAllDay,
  changeDay,
  changeEnd,
  changeStart,
  changeTimezone,
  getKnownTimezones,
  isBeforeNow,
  isBeforeToday,
  isMultiDay,
  type MeetingTime,
} from '../../../data/activities/meeting_time'
import { S } from '../../../texts/l10n'
import { getEntityLookupPicklistValues } from './entity_lookup_picklist_values'
import { InviteesField } from './invitees_field'
import styles from './meeting_fields.module.css'

type InputProps = DraftInputProps<MeetingDraft>

/** The fields in the order of the form. Those that are checked at once hold the time. */
export const SECTIONS: readonly DraftSection<MeetingDraft>[] = [
  {
    heading: S.meetingForm_section_basicInfo,
    fields: [
      { name: 'title', Input: TitleField, check: checkTitle },
      { name: 'allDay', Input: AllDayField },
      { name: 'date', Input: DayField, check: checkDay, isCheckedAtOnce: true },
      { name: 'time', Input: HoursField, check: checkStart, isCheckedAtOnce: true },
      { name: 'timezone', Input: TimezoneField, check: checkTimezone },
      { name: 'location', Input: LocationField },
      { name: 'description', Input: DescriptionField },
    ],
  },
  {
    heading: S.meetingForm_section_invitees,
    fields: [
      { name: 'participants', Input: ParticipantsField, check: checkParticipants },
      { name: 'relatedTo', Input: RelatedToField },
    ],
  },
]

function TitleField({ draft, onChanged, error }: InputProps) {
  return (
    <TextInput
      label={S.meetingForm_label_title}
      value={draft.title}
      onChanged={(title) => onChanged({ title })}
      enterKeyHint="next"
      error={error}
    />
  )
}

function checkTitle({ title }: MeetingDraft) {
  const { length } = title.trim()
  if (!length) return S.formField_label_errorIsEmpty
  return length < 3 || length > 255 ? S.meetingForm_error_titleLength : undefined
}

function AllDayField({ draft: { time }, onChanged }: InputProps) {
  return (
    <Toggle
      label={S.dayEventField_label_allDayEvent}
      value={time.isAllDay}
      onChanged={(isAllDay) => onChanged({ time: changeAllDay(time, isAllDay) })}
    />
  )
}

/**
 * The time as it was when the input in use got the focus. A picker tells every hour on the way to the one that the user
 * wants, and the other end of the meeting must not follow them all.
 */
function useTimeBefore(time: MeetingTime) {
  const [held, hold] = useState<MeetingTime>()
  // The account's zones, and with them the zone of a new meeting, may come while the field has the focus.
  const before = held ? changeTimezone(held, time.timezone) : time
  return { before, use: { onFocus: () => hold(time), onBlur: () => hold(undefined) } }
}

function DayField({ draft: { time }, onChanged, error }: InputProps) {
  const { before, use } = useTimeBefore(time)
  return (
    <DateTimeField
      label={S.meetingForm_label_date}
      inputKind="date"
      format="dd MMM yyyy"
      value={time.start}
      onChanged={pickedBy((day) => onChanged({ time: changeDay(before, day) }))}
      {...use}
      error={error}
    />
  )
}

function checkDay({ time }: MeetingDraft) {
  return isBeforeToday(time) ? S.dayEventField_error_beforeToday : undefined
}

function HoursField({ draft: { time }, onChanged, error }: InputProps) {
  const { before, use } = useTimeBefore(time)
  const isEnabled = !time.isAllDay
  const lastsDays = isMultiDay(before)
  return (
    <div className={styles.hours} data-wide={lastsDays}>
      <DateTimeField
        label={S.dayEventField_timeLabel_timeType(S.dayEventField_timeLabel_from)}
        inputKind="time"
        value={time.start}
        onChanged={pickedBy((start) => onChanged({ time: changeStart(before, start) }))}
        {...use}
        isEnabled={isEnabled}
        error={error}
      />
      <DateTimeField
        label={S.dayEventField_timeLabel_timeType(S.dayEventField_timeLabel_to)}
        inputKind={lastsDays ? 'dateTime' : 'time'}
        format={lastsDays ? MINUTE : undefined}
        value={time.end}
        onChanged={pickedBy((end) => onChanged({ time: changeEnd(before, end) }))}
        {...use}
        isEnabled={isEnabled}
      />
    </div>
  )
}

const MINUTE = 'dd MMM yyyy, hh:mm a'

/** The phone's picker may offer to empty the field, too, but no meeting is without a time. */
const pickedBy = (onPicked: (moment: DateTime) => void) => (picked?: string) => {
  const moment = toDateTime(picked)
  if (moment) onPicked(moment)
}

/** The start of another day is wrong already for its day. */
function checkStart({ time }: MeetingDraft) {
  const isLate = !time.isAllDay && !isBeforeToday(time) && isBeforeNow(time)
  return isLate ? S.dayEventField_error_beforeNow : undefined
}

function TimezoneField({ draft: { time }, onChanged, error }: InputProps) {
  const picklists = useBloc(StandardPicklistsBloc)
  const outcome = useBlocState(picklists)
  const timezones = picklists.data?.TIMEZONE
  const options = useMemo(
    () => getKnownTimezones(timezones ?? []).map((value) => ({ value, text: value.name })),
    [timezones],
  )
  // To find the name of the phone's zone takes longer than the form may take to open.
  const hasName = useDeferredValue(true, false)
  const calendarNote = useMemo(() => describeInCalendar(time, hasName), [time, hasName])
  return (
    <>
      <SearchableDropDown
        label={S.meetingDetails_label_timezone}
        options={options}
        chosen={{ value: time.timezone, text: time.timezone.name }}
        onChanged={(timezone) => timezone && onChanged({ time: changeTimezone(time, timezone) })}
        error={error}
        helperText={calendarNote}
      />
      {outcome.kind === 'Error' && (
        <LoadAgain error={outcome.error} onPressed={() => picklists.getStandardPicklists()} />
      )}
    </>
  )
}

/** When the meeting takes place by the phone's clock. */
function describeInCalendar(time: MeetingTime, hasName: boolean): string {
  const [start, end] = [time.start, time.end].map((moment) =>
    moment.withTimeZone(Temporal.Now.timeZoneId()),
  ) as [DateTime, DateTime]
  const offset = hasName ? getTimezoneOffset(start) : start.offset
  return S.timezoneField_msg_duration(formatDate(start, MINUTE), formatDate(end, MINUTE), offset)
}

function checkTimezone({ time }: MeetingDraft) {
  return time.timezone.id === undefined ? S.formField_label_errorIsEmpty : undefined
}

function LocationField({ draft, onChanged }: InputProps) {
  return (
    <TextInput
      label={S.meetingDetails_label_location}
      value={draft.location ?? ''}
      onChanged={(location) => onChanged({ location })}
      enterKeyHint="next"
    />
  )
}

function DescriptionField({ draft, onChanged }: InputProps) {
  return (
    <TextArea
      label={S.meetingDetails_label_description}
      value={draft.description}
      onChanged={(description) => onChanged({ description })}
    />
  )
}

function ParticipantsField({ draft, onChanged, error }: InputProps) {
  const { participants, relatedTo } = draft
  const [first] = useState(participants)
  return (
    <InviteesField
      invitees={participants}
      relatedTo={relatedTo}
      onChanged={(participants, relatedTo) => onChanged({ participants, relatedTo })}
      // Whoever removes the last one needn't save to hear of it.
      error={participants === first ? error : checkParticipants(draft)}
    />
  )
}

function checkParticipants({ participants }: MeetingDraft) {
  return participants.length ? undefined : S.formField_label_errorIsEmpty
}

function RelatedToField({ draft: { participants, relatedTo }, onChanged }: InputProps) {
  const permissions = useWatched(PermissionsBloc)
  const labels = useWatched(EntityLabelsBloc)
  return (
    <EntitySelector
      label={S.meetingForm_label_relatedTo}
      entityTypes={getEntityLookupPicklistValues(permissions, labels)}
      relatedEntities={relatedTo}
      onChanged={(relatedTo) => onChanged({ relatedTo })}
      invitees={participants}
      multiplePerType
    />
  )
}
