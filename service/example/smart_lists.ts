import type { Rule } from '../records/rule'
import type { SmartList } from '../records/smart_lists'

const all = (...rules: Rule[]): Rule => ({ condition: 'AND', rules })

const rule = (field: string, operator: string, type: string, value: unknown): Rule => {
  return { id: field.replace('customFieldValues.', ''), operator, field, type, value }
}

const OPEN = rule('forecastingType', 'equal', 'string', 'OPEN')

/** Holds the deals without a pipeline, too. */
const NOT_CLOSED = rule('forecastingType', 'not_in', 'string', [
  'CLOSED_WON',
  'CLOSED_LOST',
  'CLOSED_UNQUALIFIED',
])

/** Searches that the company's people have saved. Not every one can be made in the app. */
export const SMART_LISTS: readonly SmartList[] = [
  { entityType: 'LEAD', name: 'Open Leads', isPreferred: true, jsonRule: all(OPEN) },
  { entityType: 'LEAD', name: 'All Leads', jsonRule: null },
  {
    entityType: 'LEAD',
    name: 'New This Week',
    jsonRule: all(rule('createdAt', 'last_days', 'relative_date', 7)),
  },
  {
    entityType: 'LEAD',
    name: 'Big or Urgent',
    jsonRule: {
      condition: 'OR',
      rules: [
        rule('customFieldValues.cfDesks', 'greater_or_equal', 'double', 50),
        rule('customFieldValues.cfMoveInDate', 'less', 'date', Date.now() + 30 * 86_400_000),
      ],
    },
  },
  {
    entityType: 'LEAD',
    name: 'Budget of 100,000 and More',
    jsonRule: all(OPEN, rule('requirementBudget', 'greater_or_equal', 'double', 100_000)),
  },
  { entityType: 'DEAL', name: 'Open Deals', isPreferred: true, jsonRule: all(NOT_CLOSED) },
  { entityType: 'DEAL', name: 'All Deals', jsonRule: null },
  {
    entityType: 'CONTACT',
    name: 'Stakeholders',
    jsonRule: all(rule('stakeholder', 'equal', 'boolean', true)),
  },
]
