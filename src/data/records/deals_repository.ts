import {
  anything,
  arrayOf,
  int,
  listOf,
  mapOf,
  object,
  optional,
  string,
  text,
  withDefault,
} from '../../core/utils/model'
import { IdStore, MoneyResponse, PipelineFieldResponse, RecordActions } from './record_values'
import { RecordsRepository } from './records_repository'
import type { JsonRule } from './search'

export type DealResponse = ReturnType<typeof DealResponse>
const DealResponse = object({
  id: int,
  name: text,
  pipelineStage: optional(IdStore),
  product: optional(IdStore),
  company: optional(IdStore),
  estimatedValue: optional(MoneyResponse),
  ownedBy: optional(IdStore),
  estimatedClosureOn: optional(string),
})

export type DealDetailsResponse = ReturnType<typeof DealDetailsResponse>
export const DealDetailsResponse = object({
  id: int,
  name: text,
  estimatedValue: optional(MoneyResponse),
  actualValue: optional(MoneyResponse),
  estimatedClosureOn: optional(string),
  forecastingType: optional(string),
  associatedContacts: listOf(IdStore),
  product: optional(IdStore),
  company: optional(IdStore),
  ownedBy: optional(IdStore),
  createdBy: optional(IdStore),
  updatedBy: optional(IdStore),
  createdAt: optional(string),
  updatedAt: optional(string),
  actualClosureDate: optional(string),
  pipeline: optional(PipelineFieldResponse),
  source: optional(IdStore),
  campaign: optional(IdStore),
  customFieldValues: mapOf(anything),
  recordActions: optional(RecordActions),
})

/** The deals of one forecasting type: how many, and what they are worth together. */
const EstimatedValueResponse = object({
  numberOfDeals: withDefault(int, 0),
  totalEstimatedValue: optional(MoneyResponse),
  groupId: text,
})

/** The record whose deals are added up, and the currency to do that in. */
interface DealsOf {
  entityType: 'contact' | 'company'
  entityId: number
  baseCurrencyId: number
}

const ROW = ['name', 'company', 'product', 'pipelineStage', 'estimatedValue', 'estimatedClosureOn']

export class DealsRepository extends RecordsRepository<DealResponse> {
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
      reply: arrayOf(EstimatedValueResponse),
    })
  }
}
