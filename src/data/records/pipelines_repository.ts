import * as v from 'valibot'
import { int, intOrZero, listOf, maybe, memberOf, replyListOf, text } from '../../core/utils/models'
import { BaseApiService, encoded } from '../network/base_api_service'
import { pluralOf } from './entity_type'
import { ForecastingType, type MoneyResponse } from './record_values'
import type { RecordKind } from './records_repository'

export type PipelineStage = v.InferOutput<typeof PipelineStage>
const PipelineStage = v.object({
  id: int,
  name: text,
  status: memberOf(['IN_PROGRESS', 'COMPLETED', 'SKIPPED', 'UNEXPLORED', 'undefined']),
  forecastingType: ForecastingType,
  position: intOrZero,
  startedAt: maybe(v.string()),
  completedAt: maybe(v.string()),
  description: maybe(v.string()),
  reason: text,
})

/** A record's pipeline with all its stages, and how far the record has come. */
export type PipelineResponse = v.InferOutput<typeof PipelineResponse>
const PipelineResponse = v.object({
  id: maybe(int),
  name: text,
  unqualifiedReasons: listOf(v.string()),
  lostReasons: listOf(v.string()),
  stages: listOf(PipelineStage),
})

/** Why a record is closed, and what a won deal has brought in. */
export interface Closing {
  reasonForClosing?: string
  actualValue?: MoneyResponse
}

/** The pipelines of all record kinds, and how their records move through them. */
export class PipelinesRepository extends BaseApiService {
  getPipelineStages(pipelineId: number) {
    return this.send('GET', encoded`pipelines/${pipelineId}/stages`, { reply: replyListOf(PipelineStage) })
  }

  getPipeline(kind: RecordKind, id: number) {
    return this.send('GET', encoded`${pluralOf(kind)}/${id}/pipeline`, { reply: PipelineResponse })
  }

  /** Moves a record within its pipeline. At a closing stage, that closes it. */
  activateStage(
    kind: RecordKind,
    id: number,
    stageId: number,
    closing?: Closing,
  ): Promise<PipelineResponse | undefined> {
    return this.send('POST', encoded`${pluralOf(kind)}/${id}/pipeline-stages/${stageId}/activate`, {
      body: closing ?? {},
      reply: PipelineResponse,
      isReplyOptional: true,
    })
  }
}
