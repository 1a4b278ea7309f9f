import { PipelineStagesBloc } from '../blocs/pipeline_stages_bloc'
import type { ChosenPipeline } from '../custom_widgets/pipeline/pipeline_selector'
import { Field } from './field'

/** Holds a pipeline and a stage of it. A newly chosen one gets its first open stage, whether or not it is shown. */
export class PipelineField extends Field<ChosenPipeline> {
  /** The open ones of the pipeline. */
  readonly stages = new PipelineStagesBloc()
  #loading?: Promise<void>

  override get value(): ChosenPipeline | undefined {
    return super.value
  }

  override set value(value: ChosenPipeline | undefined) {
    const isOther = value?.id !== this.value?.id
    super.value = value
    if (isOther) this.getStages()
  }

  readonly getStages = (): void => {
    if (this.value) this.#loading = this.#load(this.value.id)
  }

  async #load(pipelineId: number): Promise<void> {
    await this.stages.getPipelineStages(pipelineId)
    const { state } = this.stages
    const first = state.kind === 'Success' ? state.data[0] : undefined
    if (this.value && this.#isWaiting && first)
      super.value = { ...this.value, stage: { id: first.id, name: first.name } }
  }

  /** A stored pipeline without a stage is left as it is. */
  get #isWaiting(): boolean {
    return this.isChanged && this.value !== undefined && !this.value.stage
  }

  override async settle(): Promise<void> {
    if (!this.#isWaiting) return
    if (this.stages.state.kind === 'Error') this.getStages()
    await this.#loading
    if (this.stages.state.kind === 'Error') throw this.stages.state.error
  }
}
