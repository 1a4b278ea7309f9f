import { RequestBloc } from '../../core/bloc/request_bloc'
import { UiState } from '../../core/bloc/states_events'
import { ContentNotFoundException } from '../../data/network/exceptions'
import {
  type Closing,
  type PipelineResponse,
  PipelinesRepository,
} from '../../data/records/pipelines_repository'
import type { RecordChangesBloc } from '../blocs/record_changes_bloc'
import type { RecordDetailsBloc } from '../record/record_details_bloc'

/** The pipeline of one record. */
export class PipelineBloc extends RequestBloc<PipelineResponse> {
  readonly #repository = new PipelinesRepository()
  /** Whether every change of the record is followed. Otherwise the pipeline is asked for again when it is next needed. */
  isFollowing = false
  #isShowingReply = false
  /** What the record said of its pipeline when the user moved it. */
  #former?: unknown

  constructor(
    readonly record: RecordDetailsBloc,
    private readonly changes: RecordChangesBloc,
  ) {
    super()
  }

  override start(): void {
    this.follow(this.changes, (change) => {
      const isOwn = change?.kind === this.record.kind && change.id === this.record.id
      if (!isOwn || this.#isShowingReply) return
      if (this.isFollowing) this.request(this.#load)
      else this.emit(UiState.Default)
    })
  }

  getPipeline(): Promise<void> {
    return this.requestOnce(this.#load)
  }

  /** The old stages stay on show until the new ones are there, but not if these don't come. */
  get shown(): PipelineResponse | undefined {
    return this.state.kind === 'Error' ? undefined : this.data
  }

  /** Whether the record still has to be loaded again after a move, and so names its former stage. */
  get isAhead(): boolean {
    return this.#former !== undefined && this.#former === this.record.data?.entity.pipeline
  }

  /** Moves the record. The reply holds the whole pipeline, which needn't be asked for again. */
  async activateStage(stageId: number, closing?: Closing): Promise<void> {
    const { kind, id } = this.record
    const moved = await this.#repository.activateStage(kind, id, stageId, closing)
    this.#former = this.record.data?.entity.pipeline
    this.request(async () => moved ?? this.#load())
    this.#isShowingReply = true
    this.announceChange()
    this.#isShowingReply = false
  }

  announceChange(): void {
    this.changes.announce({ kind: this.record.kind, id: this.record.id })
  }

  readonly #load = async (): Promise<PipelineResponse> => {
    try {
      return await this.#repository.getPipeline(this.record.kind, this.record.id)
    } catch (error) {
      // Either the record is gone, or it has no pipeline any more: its page must know which.
      if (error instanceof ContentNotFoundException) this.record.getDetails()
      throw error
    }
  }
}
