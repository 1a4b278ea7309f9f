import * as z from 'zod/mini'
import { memberOf, text } from '../../core/utils/json'
import { BaseApiService, encoded } from '../network/base_api_service'
import { type EntityType, pluralOf } from './entity_type'
import { pageOf } from './record_values'
import { SmartFilterResponse } from './search'

const EntityLabel = z.object({ displayName: text, displayNamePlural: text })

/** What the account calls its record kinds. */
export type EntityLabelsResponse = z.output<typeof EntityLabelsResponse>
const EntityLabelsResponse = z.object({
  LEAD: z.optional(EntityLabel),
  CONTACT: z.optional(EntityLabel),
  DEAL: z.optional(EntityLabel),
  COMPANY: z.optional(EntityLabel),
  TASK: z.optional(EntityLabel),
  USER: z.optional(EntityLabel),
})

export type PipelineStage = z.output<typeof PipelineStage>
const PipelineStage = z.object({
  id: z.int(),
  name: text,
  status: memberOf(['IN_PROGRESS', 'COMPLETED', 'SKIPPED', 'UNEXPLORED', 'undefined']),
  forecastingType: memberOf(['OPEN', 'CLOSED_WON', 'CLOSED_LOST', 'CLOSED_UNQUALIFIED', 'undefined']),
  position: z._default(z.int(), 0),
  startedAt: z.optional(z.string()),
  completedAt: z.optional(z.string()),
  description: text,
  reason: text,
})

const ProductDetailsResponse = z.object({
  id: z.int(),
  name: text,
  price: z.optional(
    z.object({
      currency: z.optional(z.object({ id: z.int(), code: text })),
      value: z.optional(z.number()),
    }),
  ),
  description: text,
})

/** The kinds whose records have an owner that can be changed. */
const OWNED: readonly EntityType[] = ['lead', 'contact', 'deal', 'company']

/** What all record kinds share: their names, stages, products, saved searches, owners. */
export class EntityRepository extends BaseApiService {
  getEntityLabels() {
    return this.send('GET', 'entities/label', { reply: EntityLabelsResponse })
  }

  async reassignEntity(kind: EntityType, id: number, ownerId: number): Promise<void> {
    if (!OWNED.includes(kind)) throw new Error(`A ${kind} has no owner`)
    await this.send('PUT', encoded`${pluralOf(kind)}/${id}/owner`, { body: { ownerId } })
  }

  getPipelineStages(pipelineId: number) {
    return this.send('GET', encoded`pipelines/${pipelineId}/stages`, { reply: z.array(PipelineStage) })
  }

  getProductDetails(ids: readonly number[]) {
    return this.send('GET', 'products/', {
      query: { id: ids.join() },
      reply: z.array(ProductDetailsResponse),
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
