import * as z from 'zod/mini'
import { listOf, text } from '../../core/utils/json'
import { IdStore, MoneyResponse, PipelineFieldResponse, RecordActions } from './record_values'
import { RecordsRepository } from './records_repository'
import type { JsonRule } from './search'

export type DealResponse = z.output<typeof DealResponse>
const DealResponse = z.object({
  id: z.int(),
  name: text,
  pipelineStage: z.optional(IdStore),
  product: z.optional(IdStore),
  company: z.optional(IdStore),
  estimatedValue: z.optional(MoneyResponse),
  ownedBy: z.optional(IdStore),
  estimatedClosureOn: z.optional(z.string()),
})

export type DealDetailsResponse = z.output<typeof DealDetailsResponse>
export const DealDetailsResponse = z.object({
  id: z.int(),
  name: text,
  estimatedValue: z.optional(MoneyResponse),
  actualValue: z.optional(MoneyResponse),
  estimatedClosureOn: z.optional(z.string()),
  forecastingType: z.optional(z.string()),
  associatedContacts: listOf(IdStore),
  product: z.optional(IdStore),
  company: z.optional(IdStore),
  ownedBy: z.optional(IdStore),
  createdBy: z.optional(IdStore),
  updatedBy: z.optional(IdStore),
  createdAt: z.optional(z.string()),
  updatedAt: z.optional(z.string()),
  actualClosureDate: z.optional(z.string()),
  pipeline: z.optional(PipelineFieldResponse),
  source: z.optional(IdStore),
  campaign: z.optional(IdStore),
  customFieldValues: z._default(z.record(z.string(), z.unknown()), () => ({})),
  recordActions: z.optional(RecordActions),
})

/** The deals of one forecasting type: how many, and what they are worth together. */
const EstimatedValueResponse = z.object({
  numberOfDeals: z._default(z.int(), 0),
  totalEstimatedValue: z.optional(MoneyResponse),
  groupId: text,
})

/** The record whose deals are added up, and the currency to do that in. */
interface DealsOf {
  entityType: 'contact' | 'company'
  entityId: number
  baseCurrencyId: number
}

const ROW = ['name', 'company', 'product', 'pipelineStage', 'estimatedValue', 'estimatedClosureOn']

export class DealsRepository extends RecordsRepository<typeof DealResponse> {
  constructor() {
    super('deal', DealResponse, ROW)
  }

  /** The deals of a contact or company, the most valuable first. */
  getAssociatedDeals(jsonRule: JsonRule, page = 0) {
    return this.search({
      jsonRule,
      page,
      sortParam: { by: 'estimatedValue', order: 'desc' },
      fields: [...ROW, 'ownedBy'],
    })
  }

  getEstimatedValues(deals: DealsOf, { dealsWithoutPipeline }: { dealsWithoutPipeline: boolean }) {
    return this.#getValues(deals, {
      groupBy: 'forecastingType',
      includeDealsWithoutPipeline: String(dealsWithoutPipeline),
    })
  }

  /** The open deals alone. */
  getTotalDeals(deals: DealsOf) {
    return this.#getValues(deals, { forecastingType: 'OPEN' })
  }

  #getValues({ entityType, entityId, baseCurrencyId }: DealsOf, groups: Record<string, string>) {
    return this.send('GET', 'deals/estimated-value', {
      query: { [`${entityType}Id`]: entityId, baseCurrencyId, ...groups },
      reply: z.array(EstimatedValueResponse),
    })
  }
}
