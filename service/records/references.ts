import { Hono } from 'hono'
import { refuse } from '../refuse'
import type { Env } from '../sign_in'
import { type Account, type Entity, nameOf, type Pipeline } from './account'
import type { Referable } from './fields'
import { maySee } from './rights'

/** Look-ups by name, and the products and pipelines that records refer to. */
export function references(account: Account) {
  const found = (type: Referable, id: string): Entity =>
    account.find(type, Number(id)) ?? refuse(404, '404', `There is no such ${type}`)

  return new Hono<Env>()
    .get('/search/:type/lookup', (request) => {
      const type = request.req.param('type') as Referable
      const { q = '', converted, entityType } = request.req.query()
      const typed = q
        .slice(q.indexOf(':') + 1)
        .trim()
        .toLowerCase()
      const content = account
        .indexed(type)
        .filter((entity) => !entityType || entity.entityType === entityType)
        .filter((entity) => converted !== 'false' || !entity.convertedAt)
        .filter((entity) => maySee(request.get('user'), type, entity))
        .map((entity) => ({ id: entity.id, name: nameOf(entity) }))
        .filter(({ name }) => name.toLowerCase().includes(typed))
      return request.json({ content: content.slice(0, LONGEST_LIST) })
    })
    .get('/products', (request) => {
      // Encoded commas separate nothing.
      const ids = /[?&]id=([^&]*)/.exec(request.req.url)?.[1]?.split(',') ?? []
      return request.json(ids.flatMap((id) => account.find('product', Number(id)) ?? []))
    })
    .get('/products/:id', (request) => request.json(found('product', request.req.param('id'))))
    .get('/pipelines/:id', (request) => {
      const { id, name } = found('pipeline', request.req.param('id'))
      return request.json({ id, name })
    })
    .get('/pipelines/:id/stages', (request) => {
      const { stages } = found('pipeline', request.req.param('id')) as Pipeline
      // The service tells them in no particular order.
      return request.json(stages.toReversed())
    })
}

/** Whoever searches for more types another letter. */
const LONGEST_LIST = 50
