import { Hono } from 'hono'
import * as v from 'valibot'
import type { Account, Entity } from '../records/account'
import { KINDS } from '../records/kinds'
import { writeRows } from '../records/rows'
import { draft } from '../records/save'
import { findPage } from '../records/search'
import { body, type Env } from '../sign_in'
import { relatedTo, Target, targetOf } from './related_to'

const NewNote = v.object({ ...Target.entries, sourceEntity: v.object({ description: v.string() }) })

/** The notes on leads, contacts, deals and tasks. */
export function notes(account: Account) {
  return new Hono<Env>()
    .get('/notes/relation', (request) => {
      const user = request.get('user')
      const { page, size, ...sent } = request.req.query()
      const rule = relatedTo(targetOf(sent, 'note', user, account))
      const query = { page, size, sort: 'createdAt,desc' }
      const { content, ...rest } = findPage(rule, query, { account, user, kind: KINDS.note })
      return request.json({ content: content.map(withMilliseconds), ...rest })
    })
    .post('/notes/relation', async (request) => {
      const user = request.get('user')
      const { sourceEntity, ...sent } = await body(request, NewNote)
      const relation = [targetOf(sent, 'note', user, account)]
      const scope = { account, user, kind: KINDS.note }
      const note = account.add('note', draft({ ...sourceEntity, relation }, scope))
      const { content, metaData } = writeRows([note], scope)
      return request.json({ ...content.map(withMilliseconds)[0], metaData }, 201)
    })
}

const withMilliseconds = (note: Entity) => ({ ...note, createdAt: Date.parse(String(note.createdAt)) })
