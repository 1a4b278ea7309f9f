import { refuse } from '../refuse'
import { users } from '../users'
import { type Entity, forecastingTypeAt } from './account'
import { demand, demandChange } from './rights'
import { moveTo } from './stages'
import { readValue, type Scope, writeValue } from './values'

export type Body = Record<string, unknown>

/** A new record, checked but not yet in the account. */
export function draft(body: Body, scope: Scope): Entity {
  const { account, kind, user } = scope
  demand('write', user, kind)
  const forecastingType = forecastingTypeAt(undefined, kind.name)
  const record: Entity = { id: account.nextId(), [kind.owner]: user.id, forecastingType }
  change(record, body, scope)
  return { ...record, createdAt: record.updatedAt, createdBy: user.id }
}

export function update(record: Entity, body: Body, scope: Scope): void {
  demandChange(scope.user, scope.kind, record)
  change(record, body, scope)
}

/** Takes over all that was sent, or nothing. What was not sent stays. */
function change(record: Entity, body: Body, scope: Scope): void {
  const { kind, user } = scope
  const changes: Body = {}
  for (const field of kind.fields) {
    const { id, label, isCustom, isReadOnly, isRequired, keptIn = id } = field
    const sent = (isCustom ? (body.customFieldValues as Body | null) : body)?.[id]
    const fieldScope = { ...scope, field }
    if (isReadOnly) continue
    if (isBlank(sent)) {
      if (isRequired && (sent !== undefined || record[keptIn] === undefined))
        refuse(400, '000002', `${label} is required`)
      const isCleared = sent !== undefined && record[keptIn] !== undefined
      // Every record has an owner.
      if (isCleared && id !== kind.owner) changes[keptIn] = undefined
    } else if (!isSame(sent, writeValue(record[keptIn], fieldScope)))
      changes[keptIn] = readValue(sent, fieldScope)
  }
  if (kind.owner in changes) checkOwner(changes[kind.owner], scope)
  if ('pipelineStage' in changes) moveTo(changes.pipelineStage, record, scope)
  Object.assign(record, changes, { updatedAt: new Date().toISOString(), updatedBy: user.id })
}

const isBlank = (sent: unknown) =>
  sent === undefined || sent === null || sent === '' || (Array.isArray(sent) && !sent.length)

/** An untouched value comes back as it went out. It is accepted even if it is on offer no more. */
const isSame = (sent: unknown, written: unknown) => JSON.stringify(sent) === JSON.stringify(written)

function checkOwner(id: unknown, { kind }: Scope): void {
  const owner = users.find((user) => user.id === id)
  if (!owner?.rights[kind.name].update) refuse(400, '000017', `This user may not own ${kind.plural}`)
}
