import { Hono } from 'hono'
import * as v from 'valibot'
import { type Account, type Entity, nameOf } from '../records/account'
import type { Referable } from '../records/fields'
import { TIME_ZONES } from '../records/pick_lists'
import type { Rule } from '../records/rule'
import { refuse } from '../refuse'
import { body, type Env } from '../sign_in'
import type { User } from '../users'

/** A person or a record that a meeting names. */
interface Named {
  id: number
  entity: 'user' | 'lead' | 'contact' | 'deal'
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
  participants: (Named & { rsvpResponse?: 'YES' | 'NO' | 'MAY_BE'; rsvpMessage?: string })[]
  relatedTo: Named[]
}

const Search = v.object({ jsonRule: v.nullish(v.custom<Rule>((sent) => typeof sent === 'object')) })
const RelatedRecord = v.object({ id: v.union([v.string(), v.number()]), entity: v.string() })

/** Finds meetings by the record that they are about. */
export function meetings(account: Account) {
  return new Hono<Env>().post('/meetings/search', async (request) => {
    const { jsonRule } = await body(request, Search)
    const { page = '1', size = '10', sort = 'from,desc' } = request.req.query()
    const isSelected = testOf(jsonRule)
    const found = (account.all('meeting') as Meeting[])
      .filter((meeting) => maySee(request.get('user'), meeting) && isSelected(meeting))
      .sort((one, other) => Date.parse(one.from) - Date.parse(other.from) || one.id - other.id)
    if (sort.endsWith(',desc')) found.reverse()
    const end = Number(page) * Number(size)
    const content = found.slice(end - Number(size), end).map((meeting) => write(meeting, account))
    return request.json({
      content,
      totalElements: found.length,
      totalPages: Math.ceil(found.length / Number(size)),
      numberOfElements: content.length,
      first: page === '1',
      last: end >= found.length,
      page: { no: Number(page), size: Number(size) },
    })
  })
}

/** Whoever may not read all meetings sees those that they own or are invited to. */
function maySee({ id, rights }: User, { ownerId, participants }: Meeting): boolean {
  const isInvited = participants.some((invited) => invited.entity === 'user' && invited.id === id)
  return rights.meeting.readAll || ownerId === id || isInvited
}

function testOf(rule?: Rule | null): (meeting: Meeting) => boolean {
  if (!rule) return () => true
  if (rule.rules) {
    const tests = rule.rules.map(testOf)
    return (meeting) => tests.every((test) => test(meeting))
  }
  const { success, output } = v.safeParse(RelatedRecord, rule.value)
  if (rule.field !== 'related_to' || !success)
    return refuse(400, '000004', `Meetings can't be searched by "${rule.field}"`)
  return ({ relatedTo }) =>
    relatedTo.some(({ id, entity }) => id === Number(output.id) && entity === output.entity.toLowerCase())
}

function write({ ownerId, timezone, participants, relatedTo, ...meeting }: Meeting, account: Account) {
  const find = ({ entity, id }: Named) => account.find(entity satisfies Referable, id)
  const withName = <One extends Named>(one: One) => ({ ...one, name: nameOf(find(one) as Entity) })
  return {
    ...meeting,
    owner: { id: ownerId, name: nameOf(account.find('user', ownerId) as Entity) },
    timezone: { id: timezone, name: TIME_ZONES.find(({ id }) => id === timezone)?.name },
    participants: participants.map((one) => ({ ...withName(one), email: emailOf(find(one)) })),
    relatedTo: relatedTo.map(withName),
  }
}

/** Users have one address, people outside the company a list of them. */
function emailOf(person?: Entity): unknown {
  const [first] = (person?.emails as { value: string }[] | undefined) ?? []
  return person?.email ?? first?.value
}
