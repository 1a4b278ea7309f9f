import { RequestBloc } from '../../../core/bloc/request_bloc'
import { navigator } from '../../../core/navigation/navigator'

const loadPlayer = () => import('../../../common/conversations/recording_player')

type RecordingPlayer = Awaited<ReturnType<typeof loadPlayer>>['default']

/** The code of the player. Calls without a recording do without it. */
export class PlayerCodeBloc extends RequestBloc<RecordingPlayer> {
  override start(): void {
    this.loadCode()
  }

  loadCode(): Promise<void> {
    return this.request(async () => (await navigator.fetchCode(loadPlayer)).default)
  }
}
