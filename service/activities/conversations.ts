import type { Context } from 'hono'
import * as v from 'valibot'
import type { Account, Entity } from '../records/account'
import { maySee } from '../records/rights'
import { pageOf } from '../records/search'
import { refuse } from '../refuse'
import { body, type Env } from '../sign_in'

/** The kinds whose records have calls, messages and e-mails. */
export const RELATED = ['lead', 'contact', 'deal'] as const

/** A record that a call, a message or an e-mail belongs to. */
export interface Related {
  id: number
  entity: (typeof RELATED)[number]
}

/** With the name and the number that were sent, if any. */
export interface RelatedByPhone extends Related {
  name?: string
  phoneNumber?: string
}

/** Found from each of its records. */
interface Sent extends Entity {
  sentAt: string
  relatedTo: readonly Related[]
}

/** Whoever has the right to send them may also read them. */
const SENT = {
  message: { right: 'sms', plural: 'messages' },
  emailThread: { right: 'email', plural: 'e-mails' },
} as const
type SentType = keyof typeof SENT

const Search = v.object({
  jsonRule: v.object({
    rules: v.strictTuple([
      v.object({
        field: v.literal('related_to'),
        operator: v.literal('equal'),
        value: v.object({
          id: v.pipe(v.union([v.string(), v.number()]), v.transform(Number)),
          entity: v.picklist(RELATED),
        }),
      }),
    ]),
  }),
})

/** One page of what belongs to the record that a search names, the newest first. */
export async function findRelated<Found extends Sent, Row>(
  type: SentType,
  write: (found: Found, record: Related) => Row,
  request: Context<Env>,
  account: Account,
) {
  const { jsonRule } = await body(request, Search)
  const record = jsonRule.rules[0].value
  if (!account.find(record.entity, record.id)) refuse(404, '404', `There is no such ${record.entity}`)
  demandReadable(type, [record], request, account)
  const found = (account.all(type) as Found[])
    .filter(({ relatedTo }) => relatedTo.some((one) => isSame(one, record)))
    .sort((one, other) => Date.parse(other.sentAt) - Date.parse(one.sentAt) || other.id - one.id)
  const { content, ...page } = pageOf(found, request.req.query(), 1)
  return { content: content.map((one) => write(one, record)), ...page }
}

/** The first of the records whose messages or e-mails the user may read. */
export function demandReadable(
  type: SentType,
  records: readonly Related[],
  request: Context<Env>,
  account: Account,
): Related {
  const { right, plural } = SENT[type]
  const user = request.get('user')
  const isReadable = ({ entity, id }: Related) =>
    user.rights[entity][right] && maySee(user, entity, account.find(entity, id) as Entity)
  const refusal = `You may not read the ${plural} of this ${records[0]?.entity}`
  return records.find(isReadable) ?? refuse(403, '02001001', refusal)
}

export const isSame = (one: { id: number; entity: string }, other: Related) =>
  one.id === other.id && one.entity === other.entity

/** A call, message or meeting that is asked for alone has the ids of its records as texts; in rows, they are numbers. */
export const withTextIds = <One extends { id: number }>(relatedTo: readonly One[]) =>
  relatedTo.map((one) => ({ ...one, id: String(one.id) }))
