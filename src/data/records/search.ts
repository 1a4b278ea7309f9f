import * as z from 'zod/mini'
import { text } from '../../core/utils/json'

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
const JsonRule: z.ZodMiniType<JsonRule> = z.object({
  id: z.optional(z.string()),
  operator: z.optional(z.string()),
  field: z.optional(z.string()),
  type: z.optional(z.string()),
  value: z.optional(z.unknown()),
  condition: z.optional(z.string()),
  valid: z.optional(z.boolean()),
  get rules() {
    return z.optional(z.array(JsonRule))
  },
})

/** A search that was saved under a name. */
export type SmartFilterResponse = z.output<typeof SmartFilterResponse>
export const SmartFilterResponse = z.object({
  name: text,
  searchRequest: z.optional(z.object({ jsonRule: z.optional(JsonRule) })),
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
