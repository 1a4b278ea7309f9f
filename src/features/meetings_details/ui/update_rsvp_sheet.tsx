import { type FormEvent, useId, useState } from 'react'
import { ANSWERS } from '../../../common/activities/answers'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { useFailureToast } from '../../../common/common_error_handler'
import { BottomSheet } from '../../../common/custom_widgets/bottom_sheet'
import { Button } from '../../../common/custom_widgets/button'
import { TextArea } from '../../../common/custom_widgets/fields/text_area'
import { Toggle } from '../../../common/custom_widgets/fields/toggle'
import { useProgressDialog } from '../../../common/custom_widgets/progress_dialog'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { useUnsavedChanges } from '../../../core/navigation/back_button'
import { useRoute } from '../../../core/navigation/navigator'
import { getInvitee, type Invitee, type Meeting, type Rsvp } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'
import { UpdateRsvpBloc } from '../blocs/update_rsvp_bloc'
import styles from './update_rsvp_sheet.module.css'

interface Props {
  meeting: Meeting
  userId: number
}

/** The user answers an invitation, with a message or without. */
export function UpdateRsvpSheet(props: Props) {
  return (
    <Provide blocs={(find) => [new UpdateRsvpBloc(find(RecordChangesBloc))]}>
      <BottomSheet title={S.updateRsvp_title_updateRsvp}>
        <UpdateRsvp {...props} />
      </BottomSheet>
    </Provide>
  )
}

type Answer = Pick<Invitee, 'rsvp' | 'rsvpMessage'>

const NO_ANSWER: Answer = { rsvp: 'undefined', rsvpMessage: '' }

function UpdateRsvp({ meeting, userId }: Props) {
  const route = useRoute()
  const update = useBloc(UpdateRsvpBloc)
  const outcome = useBlocState(update)
  useFailureToast(outcome)
  useProgressDialog(outcome)
  /** Only what the user has chosen or typed can be sent. */
  const [changed, change] = useState<Answer>()
  const { rsvp, rsvpMessage } = changed ?? getInvitee(meeting, userId) ?? NO_ANSWER
  const [notifyOrganiser, setNotifying] = useState(false)
  const isEnabled = changed !== undefined && (rsvp !== 'undefined' || rsvpMessage.trim() !== '')
  useUnsavedChanges(changed !== undefined)

  async function send(event: FormEvent) {
    event.preventDefault()
    await update.updateRsvp({
      meetingId: meeting.id,
      participantId: userId,
      rsvp,
      notifyOrganiser,
      rsvpMessage,
    })
    if (update.state.kind === 'Success') route.close()
  }

  return (
    <form className={styles.form} onSubmit={send}>
      <Answers selected={rsvp} onSelected={(picked) => change({ rsvp: picked, rsvpMessage })} />
      <Toggle label={S.updateRsvp_label_notifyOrganiser} value={notifyOrganiser} onChanged={setNotifying} />
      <TextArea
        label={S.updateRsvp_label_optionalMessage}
        value={rsvpMessage}
        onChanged={(typed) => change({ rsvp, rsvpMessage: typed })}
      />
      <Button label={S.meetingDetails_buttonLabel_updateResponse} allCaps={false} isEnabled={isEnabled} />
    </form>
  )
}

const OFFERED = ['yes', 'no', 'may_be'] as const

function Answers({ selected, onSelected }: { selected: Rsvp; onSelected: (rsvp: Rsvp) => void }) {
  const name = useId()
  return (
    <div role="radiogroup" aria-labelledby={name} className={styles.answers}>
      <p id={name}>{S.updateRsvp_label_response}</p>
      {OFFERED.map((rsvp) => (
        <label key={rsvp}>
          <input type="radio" name={name} checked={rsvp === selected} onChange={() => onSelected(rsvp)} />
          {ANSWERS[rsvp]}
        </label>
      ))}
    </div>
  )
}
