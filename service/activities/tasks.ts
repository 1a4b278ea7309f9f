import { type Context, Hono } from 'hono'
import * as v from 'valibot'
import { TENANT } from '../account_data'
import type { Account, Entity } from '../records/account'
import { KINDS } from '../records/kinds'
import { columnsLayout, createLayout, editLayout } from '../records/layouts'
import { TASK_STATUSES } from '../records/pick_lists'
import { may } from '../records/rights'
import { writeRecord } from '../records/rows'
import { type Rule, SentRule } from '../records/rule'
import { draft, update } from '../records/save'
import { findPage } from '../records/search'
import type { Scope } from '../records/values'
import { refuse } from '../refuse'
import { body, type Env } from '../sign_in'
import { relatedTo, targetOf } from './related_to'

const Search = v.object({ jsonRule: SentRule })
const Body = v.record(v.string(), v.unknown())

/** The requests for tasks, which have paths of their own. */
export function tasks(account: Account) {
  const { task } = KINDS
  const [open, , completed] = TASK_STATUSES.map(({ id }) => id)

  return new Hono<Env>()
    .post('/tasks/search', async (request) => {
      const { jsonRule } = await body(request, Search)
      return request.json(findTasks(jsonRule, request))
    })
    .get('/tasks/relation', (request) => {
      const { filterParam = '', ...query } = request.req.query()
      const target = targetOf(query, 'task', request.get('user'), account)
      const filter = filters()[filterParam] ?? refuse(400, '000004', `No tasks are "${filterParam}"`)
      return request.json(findTasks({ condition: 'AND', rules: [relatedTo(target), ...filter] }, request))
    })
    .get('/ui/layouts/list/task', (request) => request.json(columnsLayout(task)))
    .get('/ui/layouts/CREATE/TASK', (request) => request.json(createLayout(task)))
    .get('/ui/layouts/EDIT/TASK', (request) => request.json(editLayout(task)))
    .post('/tasks', async (request) => {
      const sent = await body(request, Body)
      const record = draft({ ...sent, status: sent.status ?? open }, scopeOf(request))
      return request.json(writeTask(account.add('task', record), request), 201)
    })
    .get(`/tasks/${ID}`, (request) => request.json(writeTask(found(request), request)))
    .put(`/tasks/${ID}`, async (request) => {
      update(found(request), await body(request, Body), scopeOf(request))
      return request.body(null, 204)
    })
    .put(`/tasks/${ID}/complete`, (request) => {
      update(found(request), { status: completed }, scopeOf(request))
      return request.body(null, 204)
    })
    .delete(`/tasks/${ID}`, (request) => {
      const record = found(request)
      if (!may('delete', request.get('user'), task, record))
        refuse(403, '02001001', 'You may not delete this task')
      account.remove('task', record)
      return request.body(null, 204)
    })

  function scopeOf(request: Context<Env>): Scope {
    return { account, kind: task, user: request.get('user') }
  }

  function found(request: Context<Env>): Entity {
    const record = account.find('task', Number(request.req.param('id')))
    if (record && may('read', request.get('user'), task, record)) return record
    return refuse(404, '404', 'There is no such task')
  }

  function writeTask(record: Entity, request: Context<Env>) {
    return { ...writeRecord(record, scopeOf(request)), tenantId: TENANT.id }
  }

  /** Rows hold the due time in milliseconds, and 0 for none. */
  function findTasks(rule: Rule | null | undefined, request: Context<Env>) {
    const { content, ...page } = findPage(rule, request.req.query(), scopeOf(request))
    const rows = content.map((row) => ({
      ...row,
      dueDate: row.dueDate ? Date.parse(String(row.dueDate)) : 0,
    }))
    return { content: rows, ...page }
  }
}

/** The tasks of a record that can be asked for. A task that is overdue is still pending. */
function filters(): Record<string, Rule[]> {
  const status = (operator: string): Rule => ({ field: 'status', operator, value: 'COMPLETED' })
  const pending = status('not_equal')
  return {
    '': [],
    pending: [pending],
    overdue: [pending, { field: 'dueDate', operator: 'less', value: Date.now() }],
    completed: [status('equal')],
  }
}

const ID = ':id{[0-9]+}'
