/*
 * Shows the player for a call's recording, whose code is fetched only when there is a recording to
 * play. CallRecording provides the CodeBloc that loads this code, and Player follows its state:
 * nothing while it loads, a way to try again on an error, and the player on success.
 */
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { InfoSection } from '../../../common/info/info_section'
import { PlayIcon } from '../../../common/res/icons'
import { CodeBloc } from '../../../core/bloc/code_bloc'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import type { Call } from '../../../data/calls/call'
import { CallRepository } from '../../../data/calls/call_repository'
import { S } from '../../../texts/l10n'
import styles from './call_recording.module.css'

// Calls without a recording do without the player's code.
const loadPlayer = () => import('../../../common/conversations/recording_player')

/**
 * Drawn from the type of the import alone, which is erased at build, so naming it here doesn't
 * pull in the player's code.
 */
type RecordingPlayer = Awaited<ReturnType<typeof loadPlayer>>['default']

/** Plays the recording of a call, if there is one. */
export function CallRecording({ call }: { call: Call }) {
  if (!call.callRecording) return
  return (
    <InfoSection heading={S.sectionHeader_label_callRecording} icon={PlayIcon}>
      <div className={styles.player}>
        <Provide blocs={() => [new CodeBloc(loadPlayer)]}>
          <Player callId={call.id} recording={call.callRecording} />
        </Provide>
      </div>
    </InfoSection>
  )
}

function Player({ callId, recording }: { callId: number; recording: NonNullable<Call['callRecording']> }) {
  const { id, fileName, url } = recording
  const code = useBloc<CodeBloc<RecordingPlayer>>(CodeBloc)
  const outcome = useBlocState(code)
  if (outcome.kind === 'Error') return <LoadAgain error={outcome.error} onPressed={() => code.load()} />
  if (outcome.kind !== 'Success') return
  const RecordingPlayer = outcome.data
  // Handed over as a function, so the repository is asked only when the player calls it and not on
  // each render.
  const getRecording = () => new CallRepository().getRecording(callId, id)
  // With the id as its key, another recording gets a fresh player instead of the state of the one
  // before.
  return <RecordingPlayer key={id} fileName={fileName} url={url} getRecording={getRecording} />
}
