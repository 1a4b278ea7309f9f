import type * as v from 'valibot'
import { rateOf, standardPicklists } from '../currencies'
import { select } from './search'
import type { Money, Scope } from './values'

/** How deals can have ended. Those without a pipeline count as open. */
const GROUPS = ['OPEN', 'CLOSED_WON', 'CLOSED_LOST', 'CLOSED_UNQUALIFIED']

/** How many deals a contact or company has, and what they are worth together in one currency. */
export function estimatedValues(query: Record<string, string>, scope: Scope) {
  const { contactId, companyId, baseCurrencyId, forecastingType, includeDealsWithoutPipeline } = query
  // Not every user's own currency is one of the account's.
  const currencyId = Number(baseCurrencyId ?? standardPicklists.CURRENCY[0]?.id)
  const rate = rateOf(currencyId)
  const deals = select(
    contactId
      ? { field: 'associatedContacts', operator: 'equal', value: contactId }
      : { field: 'company', operator: 'equal', value: companyId },
    scope,
  ).filter((deal) => deal.pipelineStage || includeDealsWithoutPipeline === 'true')

  return (forecastingType ? [forecastingType] : GROUPS).map((groupId) => {
    const group = deals.filter((deal) => (deal.forecastingType ?? 'OPEN') === groupId)
    const total = group
      .flatMap(({ estimatedValue }) => (estimatedValue as v.InferOutput<typeof Money>) ?? [])
      .reduce((sum, { value = 0, currencyId }) => sum + (value * rateOf(currencyId)) / rate, 0)
    const totalEstimatedValue = { currencyId, value: Math.round(total * 100) / 100 }
    return { numberOfDeals: group.length, totalEstimatedValue, groupId }
  })
}
