import type { Call } from '../activities/calls'
import { type Example, HOUR } from './example'
import { type Line, type Lines, relatedBy, UNKNOWN_NUMBER, withDeals } from './lines'
import { amr, type Sound, tunes } from './sounds'

interface Plan extends Partial<Pick<Call, 'outcome' | 'callType' | 'duration' | 'isManual'>> {
  line: Line
  hoursAgo: number
  sound?: Sound
  texts?: readonly string[]
}

/** How often the first lead is called again with each outcome. */
const ROUNDS = 5

const NOTES = [
  'Wants to know whether the desks fit through a door of 80 cm, who carries them up to the third floor, and what happens to the old ones. The porter has the key to the yard, but only until four.',
  'Asked for the price list.\nCalls back on Friday.',
]

/** The calls of every lead, contact and deal with a number, made when somebody first asks for calls. */
export function addCalls(example: Example, { leads, contacts, deals }: Lines): void {
  example.account.addLater(['call'], () => {
    const sounds = tunes()
    const plans = [...leads, ...contacts, ...deals].flatMap((line, index) => usualCalls(line, index, sounds))
    const [lead] = leads
    if (lead) {
      for (let round = 1; round <= ROUNDS; round++) plans.push(...usualCalls(lead, round, sounds, round))
      plans.push(...specialCalls(lead, sounds))
    }
    const [contact] = contacts
    if (contact) plans.push(...specialCalls(withDeals(contact, deals), sounds))
    for (const [index, plan] of plans.entries()) example.account.add('call', callFrom(plan, index, example))
  })
}

/** One with each outcome. Every fourth talk was not recorded. */
function usualCalls(line: Line, index: number, sounds: readonly Sound[], round = 0): Plan[] {
  const hoursAgo = 20 + (index % 12) + round * 200
  const sound = sounds[index % (sounds.length + 1)]
  return [
    { line, hoursAgo, outcome: 'connected', duration: 246 + index * 61, sound, texts: NOTES },
    { line, hoursAgo: hoursAgo + 30, outcome: 'busy' },
    { line, hoursAgo: hoursAgo + 75, outcome: 'rejected' },
    { line, hoursAgo: hoursAgo + 105, outcome: 'no_answer', texts: NOTES.slice(1) },
    { line, hoursAgo: hoursAgo + 150, outcome: 'missed_call', callType: 'incoming' },
  ]
}

/** To a mailbox, logged by a phone system, to a number that the record has no more, and recorded in a format that browsers don't play. */
function specialCalls(line: Line, [sound]: readonly Sound[]): Plan[] {
  return [
    { line, hoursAgo: 2, outcome: 'voicemail' },
    { line, hoursAgo: 3, outcome: 'connected', callType: 'incoming', isManual: false, sound },
    { line: { ...line, phoneNumber: UNKNOWN_NUMBER }, hoursAgo: 4, outcome: 'busy' },
    { line, hoursAgo: 5, outcome: 'connected', sound: amr() },
  ]
}

function callFrom(plan: Plan, index: number, example: Example): Call {
  const { line, hoursAgo, outcome = 'connected', callType = 'outgoing', isManual = true, sound } = plan
  // Calls begin with a whole second.
  const startTime = example.ago(hoursAgo * HOUR).replace(/\.\d+/, '.000')
  // Asha and Ravi take turns.
  const userId = 1 + (index % 2)
  const nextId = () => example.account.nextId()
  return {
    id: nextId(),
    outcome,
    callType,
    // Phone systems write the zone, and know the records by their ids alone.
    startTime: isManual ? startTime : startTime.replace('Z', '+0000'),
    phoneNumber: line.phoneNumber,
    duration: sound?.seconds ?? plan.duration,
    isManual,
    relatedTo: isManual ? relatedBy(line, example.account) : line.relatedTo,
    recording: sound && { ...sound, id: nextId() },
    notes: (plan.texts ?? []).map((description) => ({
      id: nextId(),
      description,
      createdAt: startTime,
      createdBy: userId,
    })),
    ownerId: userId,
    createdBy: userId,
  }
}
