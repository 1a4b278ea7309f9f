import type { JsonRule } from '../../data/records/search'

/** Selects the records of a listing: the rules of its filters, then the search. */
export function getJsonRule(rules: readonly JsonRule[], searched: string): JsonRule | undefined {
  const all = searched ? [...rules, searchRule(searched)] : [...rules]
  return all.length ? { condition: 'AND', valid: true, rules: all } : undefined
}

/**
 * The rules of a smart list. They go back to the service as they were saved. One that is more than a list of
 * tests stays whole: taken apart, it would select other records than its name says.
 */
export function getSavedRules(saved: JsonRule | undefined): readonly JsonRule[] {
  if (!saved?.rules?.length) return []
  const isPlain = saved.condition !== 'OR' && saved.rules.every(({ rules }) => !rules?.length)
  return isPlain ? saved.rules : [saved]
}

/** Selects records by one of their fields. */
export function fieldRule(field: string, type: string, operator: string, value: unknown): JsonRule {
  return { id: field, operator, field, type, value }
}

function searchRule(searched: string): JsonRule {
  return {
    id: 'multi_field',
    operator: 'multi_field',
    field: 'multi_field',
    type: 'multi_field',
    value: searched,
  }
}
