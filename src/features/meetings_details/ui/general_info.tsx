import { ActivityInfos } from '../../../common/activities/activity_infos'
import { formatDate } from '../../../core/utils/dates'
import { getTimezoneOffset, isSameTimezone } from '../../../core/utils/time_zones'
import type { Meeting } from '../../../data/activities/meeting'
import { isMultiDay, type MeetingTime, toShownTime } from '../../../data/activities/meeting_time'
import { S } from '../../../texts/l10n'

export function GeneralInfo({ meeting }: { meeting: Meeting }) {
  const { time, location, description } = meeting
  return (
    <ActivityInfos
      missing={S.field_label_emptyTextData}
      values={[
        ...(time.isAllDay ? describeDays(time) : describeTime(time)),
        [S.meetingDetails_label_timezone, time.timezone.name],
        [S.meetingDetails_label_location, location],
        [S.meetingDetails_label_description, description],
      ]}
    />
  )
}

type Values = readonly [label: string, value: string][]

/** An all-day meeting has the days of its own zone. */
function describeDays({ start, end }: MeetingTime): Values {
  const first = formatDate(start, "do MMMM yyyy 'at' hh:mm a")
  const last = formatDate(end, "d MMMM yyyy 'at' hh:mm a")
  return [[S.meetingDetails_label_dateAndTime, S.meetingDetails_text_allDay(first, last)]]
}

/** Any other has the days and the clock of the phone, which says so if the meeting has another zone. */
function describeTime(time: MeetingTime): Values {
  const shown = toShownTime(time)
  const { start, end, timezone } = shown
  const days = (isMultiDay(shown) ? [start, end] : [start]).map((day) =>
    formatDate(day, 'EEEE, do MMMM yyyy'),
  )
  const times = [start, end].map((moment) => formatDate(moment, 'hh:mm a')).join(' - ')
  return [
    [S.meetingDetails_label_date, days.join(' - ')],
    [
      S.meetingDetails_label_time,
      isSameTimezone(timezone.name, start.timeZoneId)
        ? times
        : S.meetingDetails_text_phoneTime(times, getTimezoneOffset(start)),
    ],
  ]
}
