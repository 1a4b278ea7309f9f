import { type DateTime, formatToUtcString, toDateTime } from '../../../core/utils/dates'
import { getDurationFromSeconds, type TimeDuration } from '../../../core/utils/durations'
import { readNumber, writeNumber } from '../../../core/utils/numbers'
import type { Call, CalledRecord, CallRequest, SentRecord } from '../../../data/calls/call'
import { isSameReference, toEntityType } from '../../../data/records/entity_type'
import type { FieldListValueItem } from '../../../data/records/record_values'
import type { RecordReference } from '../../../data/records/records_repository'

/** A call as its form holds it. Texts are empty until the user has chosen or typed something. */
export type CallDraft = {
  callType: string
  outcome: string
  phoneNumber: string
  /** Those of the person whom the call was with. */
  phoneNumbers: readonly FieldListValueItem[]
  startTime: DateTime
  durationType?: DurationType
  /** As it is typed, in units of that type. */
  duration: string
  recording?: Recording
  /** On a deal: the contact that the call was with. */
  contact?: AssociatedRecord
  /** On a contact: the deals that the call was about. */
  deals: readonly AssociatedRecord[]
  /** Only the deals of a call that was not logged by hand can be changed, and a missing recording be added. */
  isManual: boolean
}

type DurationType = TimeDuration['durationType']
export const DURATION_TYPES: readonly DurationType[] = ['Seconds', 'Minutes', 'Hours']

export interface Recording {
  fileName: string
  /** Missing where the service has the recording already. */
  file?: File
}

/** A contact or deal of the call, beside the record on whose page its form stands. */
export interface AssociatedRecord {
  id: number
  /** Empty where the service has left it out. */
  name: string
}

export interface AssociatedContact extends AssociatedRecord {
  phoneNumbers: readonly FieldListValueItem[]
}

export const newCallDraft = (phoneNumbers: readonly FieldListValueItem[]): CallDraft => ({
  callType: '',
  outcome: '',
  ...withNumbers(phoneNumbers),
  startTime: Temporal.Now.zonedDateTimeISO(),
  duration: '',
  deals: [],
  isManual: true,
})

/** The call is taken to have used the primary number, unless the user says otherwise. */
function withNumbers(phoneNumbers: readonly FieldListValueItem[]) {
  const entry = phoneNumbers.find(({ primary }) => primary) ?? phoneNumbers[0]
  return { phoneNumbers, phoneNumber: String(entry?.value ?? '') }
}

export function toCallDraft(call: Call, phoneNumbers: readonly FieldListValueItem[]): CallDraft {
  const {
    callType,
    outcome,
    phoneNumber = '',
    startTime,
    duration,
    callRecording,
    relatedTo,
    isManual,
  } = call
  const recordsOf = (kind: string) =>
    relatedTo.filter(isOfKind(kind)).map(({ id, name }) => ({ id, name: name ?? '' }))
  const [contact] = recordsOf('contact')
  const length = duration === undefined ? undefined : getDurationFromSeconds(duration)
  return {
    callType,
    outcome,
    phoneNumber,
    phoneNumbers,
    startTime: toDateTime(startTime) ?? Temporal.Now.zonedDateTimeISO(),
    durationType: length?.durationType,
    duration: length ? writeNumber(length.value) : '',
    recording: callRecording && { fileName: callRecording.fileName },
    contact,
    deals: recordsOf('deal'),
    isManual,
  }
}

export const changeContact = (contact?: AssociatedContact): Partial<CallDraft> => ({
  contact: contact && { id: contact.id, name: contact.name },
  ...withNumbers(contact?.phoneNumbers ?? []),
})

/** Only people who have talked have a length and a recording. A call that came with them keeps them until then. */
export function changeOutcome({ outcome: former }: CallDraft, outcome: string): Partial<CallDraft> {
  if (outcome === former || isConnected({ outcome })) return { outcome }
  return { outcome, durationType: undefined, duration: '', recording: undefined }
}

export const isConnected = ({ outcome }: Pick<CallDraft, 'outcome'>) => outcome === 'connected'

const UNITS: Record<DurationType, number> = { Seconds: 1, Minutes: 60, Hours: 3600 }

/**
 * The body for the service. `record` is the one on whose page the form was opened. An edited call keeps its other records,
 * but for those that the form shows: there, the user decides.
 */
export function writeCall(draft: CallDraft, record: RecordReference, call?: Call): CallRequest {
  const { callType, outcome, phoneNumber, durationType, duration, recording, isManual } = draft
  const seconds = durationType && Number(readNumber(duration)) * UNITS[durationType]
  const shown = getShownRecords(draft, record)
  const former = call ? getShownRecords(toCallDraft(call, []), record) : []
  const isListed = (one: CalledRecord) =>
    [{ entity: record.kind, id: record.id }, ...shown, ...former].some((other) => isSameReference(one, other))
  return {
    ...(call && { id: call.id }),
    outcome,
    callType,
    startTime: formatToUtcString(draft.startTime),
    phoneNumber,
    ...(seconds !== undefined && {
      duration: String(Math.round(seconds)),
      durationType: durationType?.toLowerCase(),
    }),
    isManual,
    ...(call?.notes.length && { notes: call.notes }),
    relatedTo: { ...named(record), id: String(record.id), entity: record.kind, phoneNumber },
    associatedTo: [...shown, ...(call?.relatedTo ?? []).filter((one) => !isListed(one))],
    ...(recording && { callRecording: { fileName: recording.fileName } }),
  }
}

/** The other records of the call that its form shows on the page of this one. */
function getShownRecords(
  { phoneNumber, contact, deals }: CallDraft,
  { kind }: RecordReference,
): SentRecord[] {
  if (kind === 'contact')
    return deals.map((deal) => ({ ...named(deal), id: String(deal.id), entity: 'deal', phoneNumber }))
  if (kind === 'deal' && contact)
    return [{ ...named(contact), id: contact.id, entity: 'contact', phoneNumber }]
  return []
}

const named = ({ name }: AssociatedRecord) => (name ? { name } : {})

const isOfKind = (kind: string) => (record: CalledRecord) => toEntityType(record.entity) === kind
