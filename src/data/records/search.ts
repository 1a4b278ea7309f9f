import {
  anything,
  arrayOf,
  boolean,
  type Model,
  object,
  optional,
  string,
  text,
} from '../../core/utils/model'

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
const JsonRule: Model<JsonRule> = object({
  id: optional(string),
  operator: optional(string),
  field: optional(string),
  type: optional(string),
  value: optional(anything),
  condition: optional(string),
  valid: optional(boolean),
  rules: optional(arrayOf((rule) => JsonRule(rule))),
})

/** A search that was saved under a name. */
export type SmartFilterResponse = ReturnType<typeof SmartFilterResponse>
export const SmartFilterResponse = object({
  name: text,
  searchRequest: optional(object({ jsonRule: optional(JsonRule) })),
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
