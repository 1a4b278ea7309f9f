import * as v from 'valibot'
import { maybe, text } from '../../core/utils/models'
import { BaseApiService, encoded } from '../network/base_api_service'
import { type EntityType, pluralOf } from './entity_type'
import { pageOf } from './record_values'
import { SmartFilterResponse } from './search'

const EntityLabel = v.object({ displayName: text, displayNamePlural: text })

/** The account's own names for its record kinds. */
export type EntityLabelsResponse = v.InferOutput<typeof EntityLabelsResponse>
const EntityLabelsResponse = v.object({
  LEAD: maybe(EntityLabel),
  CONTACT: maybe(EntityLabel),
  DEAL: maybe(EntityLabel),
  COMPANY: maybe(EntityLabel),
  TASK: maybe(EntityLabel),
  USER: maybe(EntityLabel),
})

/** The kinds whose records have an owner that can be changed. */
const OWNED: readonly EntityType[] = ['lead', 'contact', 'deal', 'company']

/** Requests that all record kinds share: for names, smart lists and owners. */
export class EntityRepository extends BaseApiService {
  getEntityLabels() {
    return this.send('GET', 'entities/label', { reply: EntityLabelsResponse })
  }

  async reassignEntity(kind: EntityType, id: number, ownerId: number): Promise<void> {
    if (!OWNED.includes(kind)) throw new Error(`A ${kind} has no owner`)
    await this.send('PUT', encoded`${pluralOf(kind)}/${id}/owner`, { body: { ownerId } })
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
