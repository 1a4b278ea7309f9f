import { type Context, Hono } from 'hono'
import * as v from 'valibot'
import { type Account, type Entity, userWith } from '../records/account'
import { field, type RecordKind } from '../records/fields'
import { KINDS } from '../records/kinds'
import { may, maySee } from '../records/rights'
import { SentRule } from '../records/rule'
import { pageOf, sorted, testOf } from '../records/search'
import { refuse } from '../refuse'
import type { SharedFiles } from '../shared_files'
import { body, type Env } from '../sign_in'
import type { User } from '../users'
import { isSame, RELATED, type RelatedByPhone, withTextIds } from './conversations'
import { type HeldNote, newNote, SentNote, writeNote } from './held_notes'
import { readMoment } from './read_moment'
import { type Recording, uploadedFile, writeRecording } from './recordings'

/** The app knows all but the last. */
const OUTCOMES = ['connected', 'busy', 'rejected', 'no_answer', 'missed_call', 'voicemail'] as const
const TYPES = ['outgoing', 'incoming'] as const

/** A call as it is kept. */
export interface Call extends Entity {
  outcome: (typeof OUTCOMES)[number]
  callType: (typeof TYPES)[number]
  startTime: string
  phoneNumber: string
  /** In seconds. */
  duration?: number
  /** Logged by hand, and not by a phone system. */
  isManual: boolean
  /** The call is found from each of them. */
  relatedTo: readonly [RelatedByPhone, ...RelatedByPhone[]]
  notes: HeldNote[]
  recording?: Recording
  ownerId: number
  createdBy: number
}

/** By what calls are searched, and whose they are. The service publishes no layouts for them. */
const CALL: RecordKind = {
  name: 'call',
  plural: 'calls',
  holdsIds: false,
  owner: 'ownerId',
  assignee: 'createdBy',
  searchedBy: [],
  fields: [
    field('outcome', 'Outcome', 'TEXT_FIELD'),
    field('call_type', 'Type', 'TEXT_FIELD', { keptIn: 'callType' }),
    field('startTime', 'Start', 'DATETIME_PICKER'),
    field('related_to', 'Related To', 'PARTICIPANT_LOOKUP', { keptIn: 'relatedTo' }),
  ],
}

const Search = v.object({ jsonRule: SentRule })
const NewNotes = v.object({ notes: v.array(SentNote) })

/** The requests for calls, their notes and their recordings. */
export function calls(account: Account, files: SharedFiles) {
  return new Hono<Env>()
    .post('/call-logs/search', async (request) => {
      const { jsonRule } = await body(request, Search)
      const scope = { account, user: request.get('user'), kind: CALL }
      const isSelected = jsonRule ? testOf(jsonRule, scope) : () => true
      const found = (account.indexed('call') as Call[]).filter(
        (call) => isSelected(call) && isVisible(call, scope.user),
      )
      const { content, ...page } = pageOf(sorted(found, 'startTime,desc', scope), request.req.query(), 1)
      return request.json({ content: content.map((call) => writeRow(call, request)), ...page })
    })
    .get(`/call-logs/${ID}`, (request) => request.json(write(found(request), request)))
    .post('/call-logs', async (request) => {
      const user = request.get('user')
      const { notes, ...sent } = await body(request, NewCall)
      const values = readCall(sent, user)
      const [{ entity }] = values.relatedTo
      if (!user.rights[entity].call) refuse(403, '02001001', `You may not log calls on a ${entity}`)
      const call = account.add<Call>('call', {
        isManual: true,
        ...values,
        id: account.nextId(),
        notes: (notes ?? []).map((note) => newNote(note, user, account)),
        ownerId: user.id,
        createdBy: user.id,
      })
      return request.json(write(call, request), 201)
    })
    .put(`/call-logs/${ID}`, async (request) => {
      const call = changeable(request)
      const sent = await body(request, SentCall)
      Object.assign(call, readCall(sent, request.get('user'), call))
      if (!sent.callRecording) call.recording = undefined
      return request.body(null, 204)
    })
    .patch(`/call-logs/${ID}`, async (request) => {
      if (request.req.header('content-type')?.startsWith('multipart/')) {
        const call = changeable(request)
        call.recording = { id: account.nextId(), ...(await uploadedFile(request)) }
      } else {
        const call = found(request)
        const { notes } = await body(request, NewNotes)
        const added = notes.map((note) => newNote(note, request.get('user'), account))
        call.notes = [...added, ...call.notes]
      }
      return request.body(null, 204)
    })
    .delete(`/call-logs/${ID}`, (request) => {
      const call = found(request)
      if (!may('delete', request.get('user'), CALL, call))
        refuse(403, '02001001', 'You may not delete this call')
      account.remove('call', call)
      return request.body(null, 204)
    })
    .delete(`/call-logs/${ID}/notes/:noteId`, (request) => {
      const call = found(request)
      const note = call.notes.find(({ id }) => id === Number(request.req.param('noteId')))
      if (!note) refuse(404, '404', 'There is no such note')
      if (!may('delete', request.get('user'), NOTE, { ...note }))
        refuse(403, '02001001', 'You may not delete this note')
      call.notes = call.notes.filter((other) => other !== note)
      return request.body(null, 204)
    })
    .get(`/call-logs/${ID}/call-recordings/:recordingId`, (request) => {
      const { recording } = found(request)
      if (recording?.id !== Number(request.req.param('recordingId')))
        refuse(404, '404', 'There is no such recording')
      return request.json({ file_name: recording.fileName, url: files.share(recording, request) })
    })

  function found(request: Context<Env>): Call {
    const call = account.find('call', Number(request.req.param('id'))) as Call | undefined
    return call && isVisible(call, request.get('user')) ? call : refuse(404, '404', 'There is no such call')
  }

  function changeable(request: Context<Env>): Call {
    const call = found(request)
    return may('update', request.get('user'), CALL, call)
      ? call
      : refuse(403, '02001001', 'You may not change this call')
  }

  /** Whoever may read one of its records sees the call. */
  function isVisible({ relatedTo }: Call, user: User): boolean {
    return relatedTo.some(({ entity, id }) => maySee(user, entity, account.find(entity, id) as Entity))
  }

  /** Takes the place of all that `call` holds, but for its notes and its recording. */
  function readCall(sent: v.InferOutput<typeof SentCall>, user: User, call?: Call) {
    const { phoneNumber, duration, isManual } = sent
    if (duration && !/^\d+$/.test(duration)) refuse(400, '000003', `"${duration}" are no whole seconds`)
    const related = ({ id, entity, ...rest }: v.InferOutput<typeof Reference>): RelatedByPhone => {
      const kind = RELATED.find((kind) => kind === entity)
      const record = kind && account.find(kind, id)
      const isKept = call?.relatedTo.some((other) => isSame({ id, entity }, other))
      if (!record || !(isKept || maySee(user, kind, record)))
        return refuse(400, '000003', `There is no ${entity} ${id}`)
      const { name, phoneNumber } = rest
      return { id, entity: kind, name: name ?? undefined, phoneNumber: phoneNumber ?? undefined }
    }
    const first = related(sent.relatedTo)
    const others = (sent.associatedTo ?? []).map(related)
    const isNew = (one: RelatedByPhone, index: number) =>
      ![first, ...others.slice(0, index)].some((other) => isSame(one, other))
    return {
      outcome: oneOf(OUTCOMES, sent.outcome, 'outcome'),
      callType: oneOf(TYPES, sent.callType, 'type'),
      startTime: readMoment(sent.startTime),
      phoneNumber,
      duration: duration ? Number(duration) : undefined,
      relatedTo: [first, ...others.filter(isNew)] as const,
      ...(typeof isManual === 'boolean' && { isManual }),
    }
  }

  function write(call: Call, request: Context) {
    return { ...writeRow(call, request), relatedTo: withTextIds(call.relatedTo) }
  }

  function writeRow(call: Call, request: Context) {
    const { id, outcome, callType, startTime, phoneNumber, duration, isManual, notes, recording } = call
    return {
      ...{ id, outcome, callType, startTime, phoneNumber, duration, isManual },
      notesCount: notes.length,
      notes: notes.map((note) => writeNote(note, account)),
      callRecording: recording && writeRecording(recording, files, request),
      relatedTo: call.relatedTo,
      owner: userWith(call.ownerId, account),
      createdBy: userWith(call.createdBy, account),
    }
  }
}

const ID = ':id{[0-9]+}'
/** These notes have no owner but their writer. */
const NOTE: RecordKind = { ...KINDS.note, owner: 'createdBy' }

const oneOf = <Name extends string>(names: readonly Name[], sent: string, what: string): Name =>
  names.find((name) => name === sent) ?? refuse(400, '000003', `A call has no ${what} "${sent}"`)

const Reference = v.object({
  id: v.pipe(v.union([v.string(), v.number()]), v.transform(Number)),
  entity: v.string(),
  name: v.nullish(v.string()),
  phoneNumber: v.nullish(v.string()),
})

/** A recording is only named here. Its upload follows. */
const SentCall = v.object({
  outcome: v.string(),
  callType: v.string(),
  startTime: v.string(),
  phoneNumber: v.pipe(v.string(), v.nonEmpty()),
  /** In seconds, whatever `durationType` says. */
  duration: v.nullish(v.string()),
  isManual: v.nullish(v.boolean()),
  relatedTo: Reference,
  associatedTo: v.nullish(v.array(Reference)),
  callRecording: v.nullish(v.object({ fileName: v.string() })),
})
const NewCall = v.object({ ...SentCall.entries, notes: v.nullish(v.array(SentNote)) })
