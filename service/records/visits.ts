import type { Account, Entity, Stage, StageOfPipeline } from './account'

/** When a record was at a stage. */
export interface Visit {
  stageId: number
  startedAt: string
  /** Missing while the record is there. */
  completedAt?: string
  /** Why the record was closed. */
  reason?: string
}

/** The stages that a record has been at, in their order. */
export function visitsOf(record: Entity, account: Account): Visit[] {
  const present = account.stage(record.pipelineStage)
  if (!present) return []
  return (record.visits as Visit[] | undefined) ?? presumedVisits(record, present)
}

/** At a closing stage, a visit ends as it begins. */
export function arrival({ id, forecastingType }: Stage, startedAt: string, reason?: string): Visit {
  const visit = { stageId: id, startedAt }
  return forecastingType === 'OPEN' ? visit : { ...visit, completedAt: startedAt, reason }
}

export const openStagesBefore = ({ stage, pipeline }: StageOfPipeline): Stage[] =>
  pipeline.stages.filter(
    ({ forecastingType, position }) => forecastingType === 'OPEN' && position < stage.position,
  )

/** On offer to whoever closes a record at the stage. */
export function reasonsFor({ stage, pipeline }: StageOfPipeline): readonly string[] {
  if (stage.forecastingType === 'CLOSED_LOST') return pipeline.lostReasons
  return stage.forecastingType === 'CLOSED_UNQUALIFIED' ? pipeline.unqualifiedReasons : []
}

/**
 * An example record only keeps `movedAt`, when it came to its stage: thousands of them are made at the start.
 * Its earlier visits divide the time since `createdAt` evenly, and some records have skipped a stage.
 */
function presumedVisits({ id, createdAt, movedAt }: Entity, present: StageOfPipeline): Visit[] {
  const passed = openStagesBefore(present).filter(({ position }) => position === 1 || (id + position) % 4 > 0)
  const start = Date.parse(String(createdAt))
  const stay = (Date.parse(String(movedAt)) - start) / Math.max(1, passed.length)
  const timeAfter = (stays: number) => new Date(start + stays * stay).toISOString()
  const reasons = reasonsFor(present)
  return [
    ...passed.map((stage, index) => ({
      ...arrival(stage, timeAfter(index)),
      completedAt: timeAfter(index + 1),
    })),
    arrival(present.stage, timeAfter(passed.length), reasons[id % reasons.length]),
  ]
}
