import * as v from 'valibot'
import { refuse } from '../refuse'
import { type Entity, forecastingTypeAt, type Pipeline } from './account'
import { demandChange } from './rights'
import { Money, type Scope } from './values'
import { arrival, openStagesBefore, reasonsFor, type Visit, visitsOf } from './visits'

export const Activation = v.object({
  reasonForClosing: v.nullish(v.string()),
  actualValue: v.nullish(Money),
})

/** Moves a record within its pipeline, if the user may and the stage allows it. */
export function activate(
  record: Entity,
  stageId: number,
  { reasonForClosing, actualValue }: v.InferOutput<typeof Activation>,
  scope: Scope,
): void {
  const { kind, user } = scope
  const pipeline = pipelineOf(record, scope)
  demandChange(user, kind, record)
  const stage =
    pipeline.stages.find(({ id }) => id === stageId) ??
    refuse(400, '000005', `"${pipeline.name}" has no such stage`)
  const reasons = reasonsFor({ stage, pipeline })
  if (!(reasons.length ? reasons : ['']).includes(reasonForClosing ?? ''))
    refuse(400, '000005', `This reason is not on offer for "${stage.name}"`)

  moveTo(stageId, record, scope, reasonForClosing || undefined)
  if (kind.name === 'deal' && stage.forecastingType === 'CLOSED_WON' && actualValue)
    record.actualValue = actualValue
}

/** Puts a record at a stage of any pipeline, or takes it out of its pipeline. */
export function moveTo(stageId: unknown, record: Entity, scope: Scope, reason?: string): void {
  const { account, kind, user } = scope
  if (stageId === record.pipelineStage && !reason) return
  const now = new Date().toISOString()
  const next = account.stage(stageId)
  const passed = next ? openStagesBefore(next).map(({ id }) => id) : []
  const visits = visitsOf(record, account)
    .filter((visit) => passed.includes(visit.stageId))
    .map((visit) => ({ completedAt: now, ...visit }))
  const forecastingType = forecastingTypeAt(next?.stage, kind.name)
  Object.assign(record, {
    pipelineStage: stageId,
    forecastingType,
    visits: next && [...visits, arrival(next.stage, now, reason)],
    updatedAt: now,
    updatedBy: user.id,
  })
  if (kind.name === 'deal') record.actualClosureDate = forecastingType?.startsWith('CLOSED') ? now : undefined
}

/** A record's pipeline, and how far the record has come. */
export function writePipeline(record: Entity, scope: Scope) {
  const { id, name, lostReasons, unqualifiedReasons, stages } = pipelineOf(record, scope)
  const visits = new Map(visitsOf(record, scope.account).map((visit) => [visit.stageId, visit]))
  const furthest = stages.findLastIndex((stage) => stage.forecastingType === 'OPEN' && visits.has(stage.id))
  const written = stages.map((stage, index) => {
    const { stageId, ...visit } = visits.get(stage.id) ?? {}
    return { ...stage, ...visit, status: statusOf(visit, index < furthest) }
  })
  return { id, name, lostReasons, unqualifiedReasons, stages: written }
}

function statusOf({ startedAt, completedAt }: Partial<Visit>, isPassed: boolean) {
  if (startedAt) return completedAt ? 'COMPLETED' : 'IN_PROGRESS'
  return isPassed ? 'SKIPPED' : 'UNEXPLORED'
}

function pipelineOf({ pipelineStage }: Entity, { account, kind }: Scope): Pipeline {
  return account.stage(pipelineStage)?.pipeline ?? refuse(404, '404', `This ${kind.name} has no pipeline`)
}
