import { MeetingInternals } from '../../../common/activities/meeting_internals'
import { BottomSheet } from '../../../common/custom_widgets/bottom_sheet'
import { InkWellIconButton } from '../../../common/custom_widgets/ink_well_icon_button'
import { InfoIcon } from '../../../common/res/icons'
import { navigator } from '../../../core/navigation/navigator'
import type { Meeting } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'

/** Opens a sheet that tells who has made and changed the meeting. */
export function InternalsButton({ meeting }: { meeting: Meeting }) {
  const open = () =>
    navigator.push(
      <BottomSheet title={S.editMeeting_title_internals}>
        <MeetingInternals meeting={meeting} />
      </BottomSheet>,
      'sheet',
    )
  return <InkWellIconButton icon={InfoIcon} label={S.editMeeting_title_internals} onTap={open} />
}
