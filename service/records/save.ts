import { refuse } from '../refuse'
import { users } from '../users'
import type { Entity } from './account'
import { demand, may } from './rights'
import { type Asked, readValue, writeValue } from './values'

export type Body = Record<string, unknown>

/** A new record, checked but not yet in the account. */
export function draft(body: Body, asked: Asked): Entity {
  const { account, kind, user } = asked
  demand('write', user, kind)
  const record: Entity = { id: account.nextId(), [kind.owner]: user.id }
  change(record, body, asked)
  return { ...record, createdAt: record.updatedAt, createdBy: user.id }
}

export function update(record: Entity, body: Body, asked: Asked): void {
  const { kind, user } = asked
  if (!may('update', user, kind, record)) refuse(403, '02001001', `You may not change this ${kind.name}`)
  change(record, body, asked)
}

/** Takes over all that was sent, or nothing. What was not sent stays. */
function change(record: Entity, body: Body, asked: Asked): void {
  const { account, kind, user } = asked
  const changes: Body = {}
  for (const field of kind.fields) {
    const { id, label, isCustom, isReadOnly, isRequired, keptIn = id } = field
    const sent = (isCustom ? (body.customFieldValues as Body | null) : body)?.[id]
    const askedField = { ...asked, field }
    if (isReadOnly) continue
    if (isBlank(sent)) {
      if (isRequired && (sent !== undefined || record[keptIn] === undefined))
        refuse(400, '000002', `${label} is required`)
      const isCleared = sent !== undefined && record[keptIn] !== undefined
      // Every record has an owner.
      if (isCleared && id !== kind.owner) changes[keptIn] = undefined
    } else if (!isSame(sent, writeValue(record[keptIn], askedField)))
      changes[keptIn] = readValue(sent, askedField)
  }
  if (kind.owner in changes) checkOwner(changes[kind.owner], asked)
  if ('pipelineStage' in changes)
    changes.forecastingType = account.stage(changes.pipelineStage)?.stage.forecastingType
  Object.assign(record, changes, { updatedAt: new Date().toISOString(), updatedBy: user.id })
}

const isBlank = (sent: unknown) =>
  sent === undefined || sent === null || sent === '' || (Array.isArray(sent) && !sent.length)

/** What the user left alone comes back as it went out, and is good even if it couldn't be chosen any more. */
const isSame = (sent: unknown, written: unknown) => JSON.stringify(sent) === JSON.stringify(written)

function checkOwner(id: unknown, { kind }: Asked): void {
  const owner = users.find((user) => user.id === id)
  if (!owner?.rights[kind.name].update) refuse(400, '000017', `This user may not own ${kind.plural}`)
}
