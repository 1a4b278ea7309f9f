import {
  arrayOf,
  int,
  memberOf,
  number,
  object,
  optional,
  string,
  text,
  withDefault,
} from '../../core/utils/model'
import { BaseApiService, encoded } from '../network/base_api_service'
import { type EntityType, pluralOf } from './entity_type'
import { pageOf } from './record_values'
import { SmartFilterResponse } from './search'

const EntityLabel = object({ displayName: text, displayNamePlural: text })

/** What the account calls its record kinds. */
export type EntityLabelsResponse = ReturnType<typeof EntityLabelsResponse>
const EntityLabelsResponse = object({
  LEAD: optional(EntityLabel),
  CONTACT: optional(EntityLabel),
  DEAL: optional(EntityLabel),
  COMPANY: optional(EntityLabel),
  TASK: optional(EntityLabel),
  USER: optional(EntityLabel),
})

export type PipelineStage = ReturnType<typeof PipelineStage>
const PipelineStage = object({
  id: int,
  name: text,
  status: memberOf(['IN_PROGRESS', 'COMPLETED', 'SKIPPED', 'UNEXPLORED', 'undefined']),
  forecastingType: memberOf(['OPEN', 'CLOSED_WON', 'CLOSED_LOST', 'CLOSED_UNQUALIFIED', 'undefined']),
  position: withDefault(int, 0),
  startedAt: optional(string),
  completedAt: optional(string),
  description: text,
  reason: text,
})

const ProductDetailsResponse = object({
  id: int,
  name: text,
  price: optional(
    object({
      currency: optional(object({ id: int, code: text })),
      value: optional(number),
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
    return this.send('GET', encoded`pipelines/${pipelineId}/stages`, { reply: arrayOf(PipelineStage) })
  }

  getProductDetails(ids: readonly number[]) {
    return this.send('GET', 'products/', {
      query: { id: ids.join() },
      reply: arrayOf(ProductDetailsResponse),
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
