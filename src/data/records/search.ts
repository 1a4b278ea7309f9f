import * as v from 'valibot'
import { text } from '../../core/utils/models'

/** A node of the tree that selects records: a test on one field, or a group of nodes. */
export interface JsonRule {
  id?: string
  operator?: string
  field?: string
  type?: string
  value?: unknown
  condition?: string
  valid?: boolean
  rules?: JsonRule[]
}
const JsonRule: v.GenericSchema<unknown, JsonRule> = v.object({
  id: v.optional(v.string()),
  operator: v.optional(v.string()),
  field: v.optional(v.string()),
  type: v.optional(v.string()),
  value: v.optional(v.unknown()),
  condition: v.optional(v.string()),
  valid: v.optional(v.boolean()),
  rules: v.optional(v.array(v.lazy(() => JsonRule))),
})

/** A smart list: rules that were saved under a name. */
export type SmartFilterResponse = v.InferOutput<typeof SmartFilterResponse>
export const SmartFilterResponse = v.object({
  name: text,
  searchRequest: v.optional(v.object({ jsonRule: v.optional(JsonRule) })),
})

export interface SortParam {
  by: string
  order: 'asc' | 'desc'
}

export const defaultSortParam: SortParam = { by: 'updatedAt', order: 'desc' }

const BLANK = {
  id: undefined,
  operator: undefined,
  field: undefined,
  type: undefined,
  value: undefined,
  condition: undefined,
  valid: undefined,
  rules: undefined,
}

/** The service wants every key of every node, those without a value as null. */
export function writeRule(rule: JsonRule): JsonRule {
  return { ...BLANK, ...rule, rules: rule.rules?.map(writeRule) }
}
