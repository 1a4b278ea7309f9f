import * as v from 'valibot'
import { int, intOrZero, maybe, replyListOf, text } from '../../core/utils/models'
import { IdStore, MoneyResponse } from './record_values'
import { RecordsRepository, type Search } from './records_repository'

export type DealResponse = v.InferOutput<typeof DealResponse>
const DealResponse = v.object({
  id: int,
  name: text,
  pipelineStage: maybe(IdStore),
  product: maybe(IdStore),
  company: maybe(IdStore),
  estimatedValue: maybe(MoneyResponse),
  ownedBy: maybe(IdStore),
  estimatedClosureOn: maybe(v.string()),
})

/** The deals of one forecasting type: how many, and what they are worth together. */
export type EstimatedValueResponse = v.InferOutput<typeof EstimatedValueResponse>
const EstimatedValueResponse = v.object({
  numberOfDeals: intOrZero,
  totalEstimatedValue: maybe(MoneyResponse),
  groupId: text,
})

/** The record whose deals are added up, and the currency to do that in. */
interface DealsOf {
  entityType: 'contact' | 'company'
  entityId: number
  /** Left out where the account doesn't have the user's currency: the service takes the account's first one. */
  baseCurrencyId?: number
}

const ROW = ['name', 'company', 'product', 'pipelineStage', 'estimatedValue', 'estimatedClosureOn']

export class DealsRepository extends RecordsRepository<DealResponse> {
  constructor() {
    super('deal', DealResponse, ROW)
  }

  /** The deals of a contact or company, the most valuable first. */
  getAssociatedDeals(search: Search) {
    return this.search({
      ...search,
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
      query: {
        [`${entityType}Id`]: entityId,
        ...(baseCurrencyId !== undefined && { baseCurrencyId }),
        ...groups,
      },
      reply: replyListOf(EstimatedValueResponse),
    })
  }
}
