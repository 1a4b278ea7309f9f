import * as v from 'valibot'
import { finiteNumber, int, listOf, memberOf, text } from '../../core/utils/models'
import { BaseApiService, encoded } from '../network/base_api_service'
import { type EntityType, pluralOf } from './entity_type'
import { type MoneyResponse, pageOf } from './record_values'
import type { RecordKind } from './records_repository'
import { SmartFilterResponse } from './search'

const EntityLabel = v.object({ displayName: text, displayNamePlural: text })

/** The account's own names for its record kinds. */
export type EntityLabelsResponse = v.InferOutput<typeof EntityLabelsResponse>
const EntityLabelsResponse = v.object({
  LEAD: v.optional(EntityLabel),
  CONTACT: v.optional(EntityLabel),
  DEAL: v.optional(EntityLabel),
  COMPANY: v.optional(EntityLabel),
  TASK: v.optional(EntityLabel),
  USER: v.optional(EntityLabel),
})

export type PipelineStage = v.InferOutput<typeof PipelineStage>
const PipelineStage = v.object({
  id: int,
  name: text,
  status: memberOf(['IN_PROGRESS', 'COMPLETED', 'SKIPPED', 'UNEXPLORED', 'undefined']),
  forecastingType: memberOf(['OPEN', 'CLOSED_WON', 'CLOSED_LOST', 'CLOSED_UNQUALIFIED', 'undefined']),
  position: v.optional(int, 0),
  startedAt: v.optional(v.string()),
  completedAt: v.optional(v.string()),
  description: v.optional(v.string()),
  reason: text,
})

/** A record's pipeline with all its stages, and how far the record has come. */
export type PipelineResponse = v.InferOutput<typeof PipelineResponse>
const PipelineResponse = v.object({
  id: v.optional(int),
  name: text,
  unqualifiedReasons: listOf(v.string()),
  lostReasons: listOf(v.string()),
  stages: v.array(PipelineStage),
})

/** Why a record is closed, and what a won deal has brought in. */
export interface Closing {
  reasonForClosing?: string
  actualValue?: MoneyResponse
}

export type ProductDetailsResponse = v.InferOutput<typeof ProductDetailsResponse>
const ProductDetailsResponse = v.object({
  id: int,
  name: text,
  price: v.optional(
    v.object({
      currency: v.optional(v.object({ id: int, code: text })),
      value: v.optional(finiteNumber),
    }),
  ),
  description: text,
})

/** The kinds whose records have an owner that can be changed. */
const OWNED: readonly EntityType[] = ['lead', 'contact', 'deal', 'company']

/** Requests that all record kinds share: for names, stages, products, smart lists and owners. */
export class EntityRepository extends BaseApiService {
  getEntityLabels() {
    return this.send('GET', 'entities/label', { reply: EntityLabelsResponse })
  }

  async reassignEntity(kind: EntityType, id: number, ownerId: number): Promise<void> {
    if (!OWNED.includes(kind)) throw new Error(`A ${kind} has no owner`)
    await this.send('PUT', encoded`${pluralOf(kind)}/${id}/owner`, { body: { ownerId } })
  }

  getPipelineStages(pipelineId: number) {
    return this.send('GET', encoded`pipelines/${pipelineId}/stages`, { reply: v.array(PipelineStage) })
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

  getProductDetails(ids: readonly number[]) {
    return this.send('GET', 'products/', {
      query: { id: ids.join() },
      reply: v.array(ProductDetailsResponse),
    })
  }

  async getSmartLists(kind: EntityType): Promise<SmartFilterResponse[]> {
    const query = { sort: 'createdAt,desc', size: 50 }
    const { content } = await this.send('GET', `search-lists/${kind}`, {
      query,
      reply: pageOf(SmartFilterResponse),
    })
    return content
  }

  getPreferredFilter(kind: EntityType): Promise<SmartFilterResponse> {
    const query = { entityType: kind.toUpperCase() }
    return this.send('GET', 'search-lists/preferred', { query, reply: SmartFilterResponse })
  }
}
