import { formatDate } from '../../core/utils/dates'
import type { Meeting } from '../../data/activities/meeting'
import { S } from '../../texts/l10n'
import { ActivityInfos } from './activity_infos'

/** Who has made and changed a meeting, and when. */
export function MeetingInternals({ meeting }: { meeting: Meeting }) {
  const { createdBy, createdAt, updatedBy, updatedAt, owner } = meeting
  return (
    <ActivityInfos
      missing={S.field_label_emptyTextData}
      values={[
        [S.editMeeting_internalsTitle_createdBy, createdBy?.name],
        [S.editMeeting_internalsTitle_createdAt, formatDate(createdAt, MINUTE)],
        [S.editMeeting_internalsTitle_updatedBy, updatedBy?.name],
        [S.editMeeting_internalsTitle_updatedAt, formatDate(updatedAt, MINUTE)],
        [S.editMeeting_internalsTitle_organiser, owner?.name],
      ]}
    />
  )
}

const MINUTE = "do MMM yyyy 'at' h:mm a"
