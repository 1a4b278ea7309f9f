import * as v from 'valibot'

/** A node of the tree that selects records: a test on one field, or a group of nodes. */
export interface Rule {
  id?: string | null
  type?: string | null
  field?: string | null
  operator?: string | null
  value?: unknown
  condition?: string | null
  rules?: Rule[] | null
}

/** As a search sends it, if it does. */
export const SentRule = v.nullish(v.custom<Rule>((sent) => typeof sent === 'object'))
