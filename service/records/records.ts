import { type Context, Hono } from 'hono'
import * as v from 'valibot'
import { refuse } from '../refuse'
import { body, type Env } from '../sign_in'
import type { Account, Entity } from './account'
import { Conversion, convert } from './conversion'
import { estimatedValues } from './estimated_values'
import type { RecordKind } from './fields'
import { KINDS } from './kinds'
import { columnsLayout, conversionLayout, createLayout, editLayout } from './layouts'
import { logoOf } from './logo'
import { may } from './rights'
import { writeRecord, writeRows } from './rows'
import { SentRule } from './rule'
import { draft, update } from './save'
import { duplicatesOf, findPage } from './search'
import { Activation, activate, writePipeline } from './stages'
import type { Scope } from './values'

const Body = v.record(v.string(), v.unknown())
const Search = v.object({
  fields: v.nullish(v.array(v.string())),
  jsonRule: SentRule,
})
const NewOwner = v.object({ ownerId: v.pipe(v.number(), v.safeInteger()) })

/** The requests for leads, deals, contacts and companies. */
export function records(account: Account) {
  const { lead, deal, contact, company } = KINDS
  const routes = new Hono<Env>()

  for (const kind of [lead, deal, contact, company]) {
    const { name, plural } = kind
    routes
      .post(`/search/${name}`, async (request) => {
        const { fields, jsonRule } = await body(request, Search)
        return request.json(findPage(jsonRule, request.req.query(), scopeOf(request, kind), fields))
      })
      .get(`/${plural}/layout/list`, (request) => request.json(columnsLayout(kind)))
      .get(`/${plural}/layout`, (request) => {
        const { view, mode } = request.req.query()
        if (view === 'lead-conversion') return request.json(conversionLayout(kind, mode))
        return request.json(view === 'create' ? createLayout(kind) : editLayout(kind))
      })
      .get(`/ui/layouts/CREATE/${name.toUpperCase()}`, (request) => request.json(createLayout(kind)))
      .get(`/ui/layouts/EDIT/${name.toUpperCase()}`, (request) => request.json(editLayout(kind)))
      .post(`/${plural}`, async (request) => {
        const scope = scopeOf(request, kind)
        const record = account.add(name, draft(await body(request, Body), scope))
        if (kind !== contact) return request.json(writeRecord(record, scope), 201)
        const { content, metaData } = writeRows([record], scope)
        return request.json({ ...content[0], metaData }, 201)
      })
      .get(`/${plural}/${ID}`, (request) => {
        const record = writeRecord(found(request, kind), scopeOf(request, kind))
        // A lead that is asked for alone has its id as text.
        return request.json(kind === lead ? { ...record, id: String(record.id) } : record)
      })
      .put(`/${plural}/${ID}`, async (request) => {
        update(found(request, kind), await body(request, Body), scopeOf(request, kind))
        return request.body(null, 204)
      })
      .put(`/${plural}/${ID}/owner`, async (request) => {
        const { ownerId } = await body(request, NewOwner)
        update(found(request, kind), { [kind.owner]: ownerId }, scopeOf(request, kind))
        return request.body(null, 204)
      })
  }

  for (const kind of [lead, deal])
    routes
      .get(`/${kind.plural}/${ID}/pipeline`, (request) =>
        request.json(writePipeline(found(request, kind), scopeOf(request, kind))),
      )
      .post(`/${kind.plural}/${ID}/pipeline-stages/:stageId{[0-9]+}/activate`, async (request) => {
        const record = found(request, kind)
        const scope = scopeOf(request, kind)
        activate(record, Number(request.req.param('stageId')), await body(request, Activation), scope)
        return request.json(writePipeline(record, scope))
      })

  return routes
    .get(`/leads/${ID}/duplicates`, (request) => {
      const scope = scopeOf(request, lead)
      const { content, metaData } = writeRows(duplicatesOf(found(request, lead), scope), scope)
      return request.json({ records: content, metaData })
    })
    .post(`/leads/${ID}/convert`, async (request) =>
      request.json(convert(found(request, lead), await body(request, Conversion), scopeOf(request, lead))),
    )
    .get('/deals/estimated-value', (request) =>
      request.json(estimatedValues(request.req.query(), scopeOf(request, deal))),
    )
    .get('/contacts', (request) => {
      const { companyId, stakeholder } = request.req.query()
      const rules = [{ field: 'company', operator: 'equal', value: companyId }]
      if (stakeholder === 'true') rules.push({ field: 'stakeholder', operator: 'equal', value: stakeholder })
      return request.json(
        findPage({ condition: 'AND', rules }, request.req.query(), scopeOf(request, contact)),
      )
    })
    .get(`/companies/${ID}/logo`, (request) => {
      const logo = logoOf(found(request, company)) ?? refuse(404, '404', 'This company has no logo')
      return request.body(logo, 200, { 'content-type': 'image/svg+xml' })
    })

  function scopeOf(request: Context<Env>, kind: RecordKind): Scope {
    return { account, kind, user: request.get('user') }
  }

  /** A record that the user may not see is answered for like one that doesn't exist. */
  function found(request: Context<Env>, kind: RecordKind): Entity {
    const record = account.find(kind.name, Number(request.req.param('id')))
    if (record && may('read', request.get('user'), kind, record)) return record
    return refuse(404, '404', `There is no such ${kind.name}`)
  }
}

const ID = ':id{[0-9]+}'
