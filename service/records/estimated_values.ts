import { exchange, type Money } from '../currencies'
import { select } from './search'
import type { Scope } from './values'

/** How deals can have ended. Those without a pipeline are open. */
const GROUPS = ['OPEN', 'CLOSED_WON', 'CLOSED_LOST', 'CLOSED_UNQUALIFIED']

/** How many deals a contact or company has, and what they are worth together in one currency. */
export function estimatedValues(query: Record<string, string>, scope: Scope) {
  const { contactId, companyId, baseCurrencyId, forecastingType, includeDealsWithoutPipeline } = query
  const currencyId = Number(baseCurrencyId)
  const deals = select(
    contactId
      ? { field: 'associatedContacts', operator: 'equal', value: contactId }
      : { field: 'company', operator: 'equal', value: companyId },
    scope,
  ).filter((deal) => deal.pipelineStage || includeDealsWithoutPipeline === 'true')

  return (forecastingType ? [forecastingType] : GROUPS).map((groupId) => {
    const group = deals.filter((deal) => deal.forecastingType === groupId)
    const total = group
      .map((deal) => deal.estimatedValue as Partial<Money> | undefined)
      .reduce((sum, amount) => sum + (amount?.value ? exchange(amount as Money, currencyId) : 0), 0)
    const totalEstimatedValue = { currencyId, value: Math.round(total * 100) / 100 }
    return { numberOfDeals: group.length, totalEstimatedValue, groupId }
  })
}
