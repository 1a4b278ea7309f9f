import { RequestBloc } from '../../core/bloc/request_bloc'
import type { Closing } from '../../data/records/pipelines_repository'
import { isUnanswered } from '../form/save_entity_bloc'
import type { PipelineBloc } from './pipeline_bloc'

/** Moves a record to another stage, once for each dialog, however often the user taps. */
export class UpdatePipelineBloc extends RequestBloc<void> {
  constructor(private readonly pipeline: PipelineBloc) {
    super()
  }

  activateStage(stageId: number, closing?: Closing): Promise<void> {
    return this.requestOnce(() => this.pipeline.activateStage(stageId, closing))
  }

  /** The reply was lost, and the user doesn't try again: the record may have moved all the same. */
  override stop(): void {
    if (this.state.kind === 'Error' && isUnanswered(this.state.error)) this.pipeline.announceChange()
    super.stop()
  }
}
