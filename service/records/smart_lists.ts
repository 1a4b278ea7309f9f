import { Hono } from 'hono'
import { refuse } from '../refuse'
import type { Env } from '../sign_in'
import { wholeList } from '../whole_list'
import type { Rule } from './rule'

/** A search that somebody has saved under a name. */
export interface SmartList {
  name: string
  entityType: string
  /** Chosen when the listing opens. */
  isPreferred?: boolean
  jsonRule: Rule | null
}

export function smartLists(lists: readonly SmartList[]) {
  const written = ({ name, jsonRule }: SmartList) => ({ name, searchRequest: { fields: [], jsonRule } })
  return new Hono<Env>()
    .get('/search-lists/preferred', (request) => {
      const entityType = request.req.query('entityType')
      const preferred = lists.find((list) => list.isPreferred && list.entityType === entityType)
      return request.json(written(preferred ?? refuse(404, '404', 'No list is preferred')))
    })
    .get('/search-lists/:kind', (request) => {
      const entityType = request.req.param('kind').toUpperCase()
      const found = lists.filter((list) => list.entityType === entityType)
      return request.json(wholeList(found.map(written)))
    })
}
