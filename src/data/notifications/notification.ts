import * as v from 'valibot'
import { formatToSpacedString, toDateTime } from '../../core/utils/dates'
import { int } from '../../core/utils/models'

/** A key that is missing is there all the same, as undefined: `writeJson` writes it back as null. */
const orNothing = <Schema extends v.GenericSchema>(schema: Schema) => v.optional(schema, () => undefined)

/** The service's word on what somebody has done with a record. */
export type Notification = v.InferOutput<typeof Notification>
export const Notification = v.object({
  id: orNothing(int),
  read: orNothing(v.boolean()),
  action: orNothing(v.string()),
  /** The task, note or meeting that it is about. */
  activityDetail: orNothing(
    v.object({
      activityId: orNothing(int),
      activityEntity: orNothing(v.string()),
      activityName: orNothing(v.string()),
    }),
  ),
  entity: orNothing(v.string()),
  entityId: orNothing(int),
  entityName: orNothing(v.string()),
  oldValue: orNothing(v.string()),
  newValue: orNothing(v.string()),
  performedBy: orNothing(v.object({ id: orNothing(int), name: orNothing(v.string()) })),
  title: orNothing(v.string()),
  sentAt: orNothing(v.pipe(v.string(), v.transform(toSentMoment))),
})

/** Undefined for a text that is no date. */
function toSentMoment(text: string): string | undefined {
  const dateTime = toDateTime(text)
  return dateTime && formatToSpacedString(dateTime)
}
