import { type Context, Hono } from 'hono'
import * as v from 'valibot'
import { type Account, type Entity, nameOf, userWith } from '../records/account'
import { field, type RecordKind, type Referable } from '../records/fields'
import { TIME_ZONES } from '../records/pick_lists'
import { demand, may, maySee } from '../records/rights'
import { SentRule } from '../records/rule'
import { pageOf, sorted, testOf } from '../records/search'
import { refuse } from '../refuse'
import { body, type Env } from '../sign_in'
import type { User } from '../users'
import { withTextIds } from './conversations'
import { type HeldNote, newNote, SentNote, writeNote } from './held_notes'
import { readMoment } from './read_moment'

/** A person or a record that a meeting names. */
interface Named {
  id: number
  entity: 'user' | 'lead' | 'contact' | 'deal'
}

/** A record that a meeting is about, under the name that it was sent with, if any. */
interface RelatedByName extends Named {
  name?: string
}

/** A meeting as it is kept. An all-day one lasts from midnight to midnight in its own zone. */
export interface Meeting extends Entity {
  title: string
  status: 'SCHEDULED' | 'CANCELLED'
  ownerId: number
  allDay: boolean
  from: string
  to: string
  /** The id of a time zone. */
  timezone: number
  location?: string
  description?: string
  /** Those who were invited. The owner is one of them only if invited, too. */
  participants: Participant[]
  relatedTo: RelatedByName[]
  /** The newest first. */
  notes?: HeldNote[]
  createdAt: string
  updatedAt: string
  createdBy: number
  updatedBy: number
}

export interface Participant extends Named {
  rsvpResponse?: 'YES' | 'NO' | 'MAY_BE'
  rsvpMessage?: string
}

/** By what meetings are searched. The service publishes no layouts for them. */
const MEETING: RecordKind = {
  name: 'meeting',
  plural: 'meetings',
  holdsIds: false,
  owner: 'ownerId',
  searchedBy: [],
  fields: [
    field('allDay', 'All Day Event', 'TOGGLE'),
    field('from', 'From', 'DATETIME_PICKER'),
    field('to', 'To', 'DATETIME_PICKER'),
    field('location', 'Location', 'TEXT_FIELD'),
    field('status', 'Status', 'TEXT_FIELD'),
    field('participants', 'Invitees', 'PARTICIPANT_LOOKUP'),
    field('related_to', 'Related To', 'PARTICIPANT_LOOKUP', { keptIn: 'relatedTo' }),
  ],
}

const Search = v.object({ jsonRule: SentRule })
const Answer = v.object({
  rsvpResponse: v.picklist(['YES', 'NO', 'MAY_BE', '']),
  notifyOrganiser: v.boolean(),
  rsvpMessage: v.nullish(v.string()),
  id: v.number(),
})

/** The requests for meetings, their notes and the people who can be invited. */
export function meetings(account: Account) {
  return new Hono<Env>()
    .post('/meetings/search', async (request) => {
      const { jsonRule } = await body(request, Search)
      const { sort = 'from,desc', ...query } = request.req.query()
      const scope = { account, user: request.get('user'), kind: MEETING }
      const isSelected = jsonRule ? testOf(jsonRule, scope) : () => true
      const found = (account.indexed('meeting') as Meeting[]).filter(
        (meeting) => isVisible(meeting, scope.user) && isSelected(meeting),
      )
      const { content, ...page } = pageOf(sorted(found, sort, scope), query, 1)
      return request.json({ content: content.map((meeting) => writeRow(meeting, account)), ...page })
    })
    .get(`/meetings/${ID}`, (request) => {
      const meeting = found(request)
      const { createdAt, updatedAt } = meeting
      const [createdBy, updatedBy] = [meeting.createdBy, meeting.updatedBy].map((id) => userWith(id, account))
      return request.json({ ...write(meeting, account), createdAt, updatedAt, createdBy, updatedBy })
    })
    .post('/meetings', async (request) => {
      const { id: ownerId } = request.get('user')
      demand('write', request.get('user'), MEETING)
      const sent = readMeeting(await body(request, Body), account)
      const meeting = account.add<Meeting>('meeting', {
        ...sent,
        id: account.nextId(),
        status: 'SCHEDULED',
        ownerId,
        ...changedBy(ownerId),
        createdAt: new Date().toISOString(),
        createdBy: ownerId,
      })
      return request.json(write(meeting, account), 201)
    })
    .put(`/meetings/${ID}`, async (request) => {
      const meeting = owned(request)
      demandScheduled(meeting)
      const { participants, ...sent } = readMeeting(await body(request, Body), account)
      const known = (one: Named) => meeting.participants.find((other) => isSame(one, other))
      Object.assign(meeting, sent, changedBy(meeting.ownerId), {
        participants: participants.map((one) => known(one) ?? one),
      })
      return request.body(null, 204)
    })
    .post(`/meetings/${ID}/cancel`, (request) => {
      const meeting = owned(request)
      Object.assign(meeting, { status: 'CANCELLED' }, changedBy(meeting.ownerId))
      return request.body(null, 204)
    })
    .delete(`/meetings/${ID}`, (request) => {
      const meeting = found(request)
      if (!may('delete', request.get('user'), MEETING, meeting))
        refuse(403, '02001001', 'You may not delete this meeting')
      account.remove('meeting', meeting)
      return request.body(null, 204)
    })
    .post(`/meetings/${ID}/rsvp`, async (request) => {
      const meeting = found(request)
      const { id, rsvpResponse, rsvpMessage } = await body(request, Answer)
      if (id !== request.get('user').id || id === meeting.ownerId)
        refuse(403, '02001001', 'You may answer for yourself, and not your own invitation')
      demandScheduled(meeting)
      const user: Participant = { id, entity: 'user' }
      const answer = { rsvpResponse: rsvpResponse || undefined, rsvpMessage: rsvpMessage ?? undefined }
      const invited = meeting.participants.some((one) => isSame(one, user))
        ? meeting.participants
        : [...meeting.participants, user]
      meeting.participants = invited.map((one) => (isSame(one, user) ? { ...one, ...answer } : one))
      return request.body(null, 204)
    })
    .get(`/meetings/${ID}/notes`, (request) => {
      const { content, ...page } = pageOf(found(request).notes ?? [], request.req.query(), 1)
      return request.json({ content: content.map((note) => writeNote(note, account)), ...page })
    })
    .post(`/meetings/${ID}/notes`, async (request) => {
      const meeting = found(request)
      const note = newNote(await body(request, SentNote), request.get('user'), account)
      meeting.notes = [note, ...(meeting.notes ?? [])]
      return request.json(writeNote(note, account), 201)
    })
    .get('/search/meeting-invitee/lookup', (request) => {
      const typed = (request.req.query('q') ?? '').replace('key:', '').trim().toLowerCase()
      const people = (['user', 'lead', 'contact'] as const).flatMap((entity) =>
        account
          .indexed(entity)
          .filter((person) => maySee(request.get('user'), entity, person))
          .map((person) => ({ id: person.id, entity, name: nameOf(person), emails: emailsOf(person) }))
          .filter(({ name, emails }) =>
            [name, ...emails.map(({ value }) => value)].some((text) => text.toLowerCase().includes(typed)),
          )
          .slice(0, LONGEST_LIST),
      )
      return request.json(people)
    })

  function found(request: Context<Env>): Meeting {
    const meeting = account.find('meeting', Number(request.req.param('id'))) as Meeting | undefined
    return meeting && isVisible(meeting, request.get('user'))
      ? meeting
      : refuse(404, '404', 'There is no such meeting')
  }

  /** Only the owner changes a meeting. */
  function owned(request: Context<Env>): Meeting {
    const meeting = found(request)
    demand('update', request.get('user'), MEETING)
    if (meeting.ownerId !== request.get('user').id) refuse(403, '02001001', 'This is not your meeting')
    return meeting
  }
}

const ID = ':id{[0-9]+}'
/** Of each kind. Whoever searches for more types another letter. */
const LONGEST_LIST = 50

/** Whoever may not read all meetings sees their own, and those that they are invited to. */
const isVisible = ({ ownerId, participants }: Meeting, { id, rights }: User): boolean =>
  rights.meeting.readAll || ownerId === id || participants.some((one) => isSame(one, { id, entity: 'user' }))

const isSame = (one: Named, other: Named) => one.id === other.id && one.entity === other.entity

function demandScheduled({ status }: Meeting): void {
  if (status === 'CANCELLED') refuse(400, '000005', 'This meeting is cancelled')
}

const changedBy = (updatedBy: number) => ({ updatedAt: new Date().toISOString(), updatedBy })

const Reference = v.object({
  id: v.pipe(v.string(), v.transform(Number)),
  entity: v.string(),
  name: v.nullish(v.string()),
})
const Body = v.object({
  title: v.string(),
  allDay: v.boolean(),
  from: v.string(),
  to: v.string(),
  timezone: v.object({ id: v.number() }),
  participants: v.array(Reference),
  location: v.nullish(v.string()),
  description: v.nullish(v.string()),
  relatedTo: v.array(Reference),
})

/** What is sent for a new meeting, or for an edited one. */
function readMeeting(sent: v.InferOutput<typeof Body>, account: Account) {
  const { title, allDay, timezone, location, description } = sent
  if (title.length < 3 || title.length > 255) refuse(400, '000002', 'A title has 3 to 255 characters')
  if (!sent.participants.length) refuse(400, '000002', 'Nobody is invited')
  const [from, to] = [sent.from, sent.to].map(readMoment) as [string, string]
  if (Date.parse(to) < Date.parse(from)) refuse(400, '000003', 'A meeting must not end before it starts')
  if (!TIME_ZONES.some(({ id }) => id === timezone.id)) refuse(400, '000003', 'There is no such time zone')
  const known =
    (entities: readonly string[]) =>
    ({ id, entity }: v.InferOutput<typeof Reference>): Named =>
      entities.includes(entity) && account.find(entity as Referable, id)
        ? { id, entity: entity as Named['entity'] }
        : refuse(400, '000003', `There is no ${entity} ${id}`)
  const isAbout = known(['lead', 'deal', 'contact'])
  return {
    title,
    allDay,
    from,
    to,
    timezone: timezone.id,
    location: location || undefined,
    description: description || undefined,
    participants: sent.participants.map(known(['user', 'lead', 'contact'])),
    relatedTo: sent.relatedTo.map((one) => ({ ...isAbout(one), name: one.name ?? undefined })),
  }
}

/** A row names the records that the meeting is about in another way than the meeting alone. */
function writeRow(meeting: Meeting, account: Account) {
  const relatedTo = meeting.relatedTo.map(({ id, entity, name }) => ({
    targetEntityId: id,
    targetEntityType: entity.toUpperCase(),
    targetEntityName: name,
  }))
  return { ...write(meeting, account), relatedTo }
}

function write({ ownerId, timezone, participants, relatedTo, ...meeting }: Meeting, account: Account) {
  const { id, title, status, allDay, from, to, location, description } = meeting
  const find = ({ entity, id }: Named) => account.find(entity satisfies Referable, id)
  return {
    id,
    title,
    status,
    owner: userWith(ownerId, account),
    allDay,
    from,
    to,
    timezone: { id: timezone, name: TIME_ZONES.find(({ id }) => id === timezone)?.name },
    location,
    description,
    participants: participants.map((one) => {
      const person = find(one) as Entity
      return { ...one, name: nameOf(person), email: emailsOf(person)[0]?.value }
    }),
    relatedTo: withTextIds(relatedTo),
  }
}

/** Users have one address, people outside the company a list of them. The primary one comes first. */
function emailsOf({ email, emails = [] }: Entity) {
  if (email) return [{ value: String(email), primary: true }]
  const sent = (emails as { value: string; primary?: boolean }[]).map(({ value, primary = false }) => ({
    value,
    primary,
  }))
  return sent.sort((one, other) => Number(other.primary) - Number(one.primary))
}
