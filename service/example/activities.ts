import type { Meeting } from '../activities/meetings'
import { type Entity, nameOf } from '../records/account'
import { KINDS } from '../records/kinds'
import { PRIORITIES, REMINDERS, TASK_STATUSES, TASK_TYPES, TIME_ZONES } from '../records/pick_lists'
import { users } from '../users'
import { type Example, HOUR, optionId } from './example'

type RelatedType = 'lead' | 'contact' | 'deal'

/** A record that has tasks, notes and meetings. */
interface Host {
  type: RelatedType
  record: Entity
  ownerId: number
  /** The person or company that texts about the record name. */
  subject: string
}

/** How many records at the top of each list have activities. */
const HOSTS = 20
/** The second lead has several pages of everything. */
const BUSY_HOST = 1
const MANY = 45

/** For each time that a task can be due, tasks that take turns. */
const TASKS: Record<'overdue' | 'today' | 'tomorrow' | 'never' | 'completed', readonly string[]> = {
  overdue: ['Call {} about the lift', 'Send {} the fabric samples', 'Ask {} for the floor plan'],
  today: ['Confirm the visit with {}', 'Send {} the quote', 'Call {} back'],
  tomorrow: ['Show {} the new lino tops', 'Book a van for {}', 'Tell {} the delivery date'],
  never: ['Find out who signs for {}', 'Invite {} to the showroom party', 'Look for a spare key for {}'],
  completed: ['Send {} the catalogue', 'Thank {} for the visit', 'Check the phone number of {}'],
}

const DESCRIPTIONS = [
  undefined,
  'The porter knows the way.',
  'Before the call:\n- look at the last quote\n- ask the workshop for a date',
  'Use the <b>new</b> price list, not the one of last year.',
]

/** The last one is the newest. */
const NOTES = [
  'Met at the fair. Wants to see the lino tops before anything else.',
  'Open questions:\n1. Who pays for the old furniture to be taken away?\n2. Is there a goods lift?\n3. May the van stand in the yard?\n4. Who has the key on Saturday?',
  'Their website says <b>closed on Mondays</b>, and 3 < 5 desks fit into the van.',
  '{} would like everything in place before the summer party. The old desks are too low for half of the team, and the chairs came from three different suppliers, so that no spare part fits any other. The budget is agreed, but it has to be spent this quarter. We should bring samples of oak and lino to the next visit, and somebody who can measure the bay window: the last supplier got it wrong twice, and nobody there has forgotten it.',
  'Asked about delivery. I promised an answer this week.',
]

/** The tasks, notes and meetings of the records that the lists open with. */
export function addActivities(example: Example, taskCount = 0): void {
  const hosts = (['lead', 'contact', 'deal'] as const).flatMap((type) => hostsOf(type, example))
  example.account.addLater(['task', 'note', 'meeting'], () => {
    addTasks(example, hosts, taskCount)
    addNotes(example, hosts)
    addMeetings(example, hosts)
  })
}

function hostsOf(type: RelatedType, example: Example): Host[] {
  return example
    .latest(type)
    .slice(0, HOSTS)
    .map((record) => {
      const company = example.account.find('company', type === 'deal' ? record.company : undefined)
      const subject = String(record.firstName ?? nameOf(company ?? record))
      return { type, record, ownerId: record[KINDS[type].owner] as number, subject }
    })
}

function addTasks(example: Example, hosts: readonly Host[], count: number): void {
  const { random } = example
  const dueDates = {
    overdue: () => example.time(-random.between(1, 9), random.between(9, 17)),
    today: () => example.laterToday(),
    tomorrow: () => example.time(1, random.between(9, 17)),
    never: () => undefined,
    completed: () => example.time(-random.between(1, 9), random.between(9, 17)),
  }
  const task = (name: string, ownerId: number, dueDate: string | undefined, relation?: object[]) => ({
    name,
    description: random.pick(...DESCRIPTIONS),
    type: random.pick(...TASK_TYPES).id,
    status: random.pick(...TASK_STATUSES.slice(0, 2)).id,
    priority: random.pick(...PRIORITIES).id,
    dueDate,
    reminder: dueDate && random.pick(...REMINDERS).id,
    ownerId,
    assignedTo: random.pick(ownerId, ownerId, 1, 2),
    relation,
    ...example.history(random.between(1, 200) * HOUR),
    createdBy: ownerId,
  })

  const tasks = hosts.flatMap((host, index) =>
    Object.entries(TASKS).map(([due, names], turn) => {
      const name = (names[(index + turn) % names.length] as string).replace('{}', host.subject)
      const dueDate = dueDates[due as keyof typeof TASKS]()
      const made = task(name, host.ownerId, dueDate, [referenceTo(host)])
      return due === 'completed' ? { ...made, status: optionId(TASK_STATUSES, 'Completed') } : made
    }),
  )
  const busy = hosts[BUSY_HOST]
  if (busy)
    for (let floor = 1; floor <= MANY; floor++)
      tasks.push(
        task(`Measure floor ${floor}`, busy.ownerId, example.time(floor + 1, 10), [referenceTo(busy)]),
      )
  const firsts = (['lead', 'deal', 'contact'] as const).flatMap(
    (type) => hosts.find((host) => host.type === type) ?? [],
  )
  tasks.push(task('Agree on a day for the showroom', 1, example.time(2, 11), firsts.map(referenceTo)))
  while (tasks.length < count)
    tasks.push(task(`Count chairs in room ${tasks.length}`, 1, example.time(tasks.length % 300, 9)))
  example.add('task', tasks)
}

function addNotes(example: Example, hosts: readonly Host[]): void {
  const notes = hosts.flatMap((host, index) => {
    const texts = index === BUSY_HOST ? [...manyNotes(), ...NOTES] : NOTES
    return texts.map((text, place) => {
      const createdAt = example.ago((texts.length - place) * 7 * HOUR + index * HOUR)
      const description = text.replace('{}', host.subject)
      const { ownerId } = host
      return { description, relation: [referenceTo(host)], ownerId, createdBy: ownerId, createdAt }
    })
  })
  example.add('note', notes)
}

const manyNotes = () => Array.from({ length: MANY }, (_, index) => `Floor ${index + 1} is measured.`)

type MeetingPlan = Pick<Meeting, 'title' | 'ownerId' | 'from'> & {
  hours: number
  zone?: string
} & Partial<Meeting>

function addMeetings(example: Example, hosts: readonly Host[]): void {
  const plans = [
    ...hosts.flatMap((host, index) => meetingsOf(host, index, example)),
    ...teamMeetings(example),
  ]
  const meetings = plans.map(({ hours, zone = 'Asia/Calcutta', ...plan }) => ({
    status: 'SCHEDULED',
    allDay: false,
    to: new Date(Date.parse(plan.from) + hours * HOUR).toISOString(),
    timezone: optionId(TIME_ZONES, zone),
    location: example.random.pick(undefined, 'Showroom', 'At the customer’s'),
    description: example.random.pick(...DESCRIPTIONS),
    relatedTo: [],
    ...example.history(example.random.between(1, 200) * HOUR),
    ...plan,
    createdBy: plan.ownerId,
    updatedBy: plan.ownerId,
  }))
  example.add('meeting', meetings)
}

function meetingsOf(
  { type, record, ownerId, subject }: Host,
  index: number,
  example: Example,
): MeetingPlan[] {
  const contacts = type === 'deal' ? ((record.associatedContacts as number[] | undefined) ?? []) : [record.id]
  const meeting = (title: string, from: string, hours: number): MeetingPlan => ({
    title,
    ownerId,
    from,
    hours,
    participants: [
      { id: ownerId, entity: 'user' },
      { id: ownerId === 1 ? 2 : 1, entity: 'user', rsvpResponse: 'YES' },
      ...contacts.map((id) => ({ id, entity: type === 'lead' ? 'lead' : 'contact' }) as const),
    ],
    relatedTo: [{ id: record.id, entity: type, name: nameOf(record) }],
  })
  const isBusy = index === BUSY_HOST
  const notes = (isBusy ? manyNotes() : NOTES.slice(0, 2)).map((description, place) => {
    return {
      id: example.account.nextId(),
      description,
      createdAt: example.ago(place * HOUR),
      createdBy: ownerId,
    }
  })
  const weeks = isBusy ? Array.from({ length: MANY }, (_, week) => week) : []
  return [
    { ...meeting(`First talk with ${subject}`, example.time(-6, 10), 1), notes },
    { ...meeting(`Showroom visit of ${subject}`, example.time(2, 15), 2), status: 'CANCELLED' },
    { ...meeting(`Delivery to ${subject}`, example.midnightAt(5.5, 4), 24), allDay: true },
    // From another calendar, which knows the records by their ids alone.
    {
      ...meeting(`Night shift at ${subject}`, example.time(5, 22), 4),
      relatedTo: [{ id: record.id, entity: type }],
    },
    ...weeks.map((week) => meeting(`Weekly call ${week + 1}`, example.time(week * 7 - 70, 9), 0.5)),
  ]
}

/** Everybody invites everybody else, from zones on both sides of the date line. */
function teamMeetings(example: Example): MeetingPlan[] {
  return users.flatMap((owner) => {
    const others = users.filter((user) => user !== owner)
    const participants = [owner, ...others].map(({ id }) => ({ id, entity: 'user' }) as const)
    const shared = { ownerId: owner.id, participants }
    const { firstName } = owner
    return [
      {
        ...shared,
        title: `${firstName}’s open hours`,
        from: example.time(0, new Date().getHours() - 1),
        hours: 3,
        zone: 'Europe/Berlin',
      },
      {
        ...shared,
        title: `Trade fair with ${firstName}`,
        from: example.midnightAt(-10, owner.id * 7),
        hours: 72,
        allDay: true,
        zone: 'Pacific/Honolulu',
      },
      {
        ...shared,
        title: `Stocktaking with ${firstName}`,
        from: example.time(-owner.id, 8),
        hours: 56,
        zone: 'Asia/Tokyo',
      },
    ]
  })
}

const referenceTo = ({ type, record }: Host) => {
  return { targetEntityType: type.toUpperCase(), targetEntityId: record.id }
}
