import * as v from 'valibot'
import {
  finiteNumber,
  flagOrTrue,
  int,
  intOrZero,
  maybe,
  memberOrOther,
  text,
  wholeListOf,
} from '../../core/utils/models'
import { NoteResponse } from '../activities/notes_repository'
import { IdStore } from '../records/record_values'

/** How calls end, as the service names it. */
export const CALL_OUTCOMES = ['connected', 'busy', 'rejected', 'no_answer', 'missed_call'] as const
export type CallOutcome = (typeof CALL_OUTCOMES)[number]

/** Who called whom. */
export const CALL_TYPES = ['outgoing', 'incoming'] as const
export type CallType = (typeof CALL_TYPES)[number]

/** A record that a call belongs to, and the number under which the call reached it. */
export type CalledRecord = v.InferOutput<typeof CalledRecord>
const CalledRecord = v.object({
  id: int,
  entity: text,
  name: maybe(v.string()),
  phoneNumber: maybe(v.string()),
})

/** A call as the service sends it, in lists and alone. */
export type Call = v.InferOutput<typeof Call>
export const Call = v.object({
  id: int,
  outcome: memberOrOther(CALL_OUTCOMES),
  callType: memberOrOther(CALL_TYPES),
  startTime: maybe(v.string()),
  phoneNumber: maybe(v.string()),
  notesCount: intOrZero,
  /** Only a call that was asked for alone has them for certain. */
  notes: wholeListOf(NoteResponse),
  createdBy: maybe(IdStore),
  owner: maybe(IdStore),
  callRecording: maybe(v.object({ id: int, fileName: text, url: maybe(v.string()) })),
  /** In seconds. */
  duration: maybe(finiteNumber),
  /** The record that the call was logged on, and those that it is associated with. */
  relatedTo: wholeListOf(CalledRecord),
  /** Whether somebody has logged the call by hand. */
  isManual: flagOrTrue,
})

/** The body that logs a call, or edits one. */
export interface CallRequest {
  id?: number
  outcome: string
  callType: string
  /** In UTC. */
  startTime: string
  phoneNumber: string
  /** In seconds, whatever the type says. */
  duration?: string
  durationType?: string
  isManual: boolean
  notes?: readonly NoteResponse[]
  relatedTo: SentRecord
  associatedTo: readonly SentRecord[]
  /** Names the file, which follows in a request of its own. */
  callRecording?: { fileName: string }
}

/** The service takes ids as numbers and as texts. */
export type SentRecord = Omit<CalledRecord, 'id'> & { id: number | string }
