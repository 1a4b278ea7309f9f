import * as v from 'valibot'
import type { Account } from '../records/account'
import type { Referable } from '../records/fields'
import { maySee } from '../records/rights'
import type { Rule } from '../records/rule'
import { refuse } from '../refuse'
import type { User } from '../users'

/** How requests name the record whose tasks or notes they are about. Its id comes as text. */
export const Target = v.object({
  targetEntityType: v.picklist(['LEAD', 'CONTACT', 'DEAL', 'TASK']),
  targetEntityId: v.pipe(v.union([v.string(), v.number()]), v.transform(Number)),
})
export type Target = v.InferOutput<typeof Target>

/** The record that a request names, if the user may see it and have such activities on it. */
export function targetOf(sent: unknown, activity: 'task' | 'note', user: User, account: Account): Target {
  const { success, output: target } = v.safeParse(Target, sent)
  if (!success) return refuse(400, '000001', 'The request names no record')
  const type = target.targetEntityType.toLowerCase() as Lowercase<Target['targetEntityType']>
  if (!user.rights[type][activity]) refuse(403, '02001001', `You may have no ${activity}s on a ${type}`)
  const record = account.find(type satisfies Referable, target.targetEntityId)
  return record && maySee(user, type, record) ? target : refuse(404, '404', `There is no such ${type}`)
}

export const relatedTo = (value: Target): Rule => ({ field: 'relation', operator: 'equal', value })
