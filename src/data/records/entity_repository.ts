import * as v from 'valibot'
import { finiteNumber, int, memberOf, text } from '../../core/utils/models'
import { BaseApiService, encoded } from '../network/base_api_service'
import { type EntityType, pluralOf } from './entity_type'
import { pageOf } from './record_values'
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
  description: text,
  reason: text,
})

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
