import type { IconNode } from 'lucide'
import { capitalize } from '../../core/utils/strings'
import { CALL_OUTCOMES, CALL_TYPES, type CallOutcome, type CallType } from '../../data/calls/call'
import { S } from '../../texts/l10n'
import { Icon } from '../custom_widgets/icon'
import {
  BusyCallIcon,
  ConnectedCallIcon,
  IncomingCallIcon,
  MissedCallIcon,
  OutgoingCallIcon,
  RejectedCallIcon,
  UnansweredCallIcon,
} from '../res/icons'
import styles from './call_looks.module.css'

interface OutcomeLook {
  text: string
  icon: IconNode
  color: string
}

const OUTCOMES: Record<CallOutcome, OutcomeLook> = {
  connected: {
    text: S.callItem_label_callOutcomeConnected,
    icon: ConnectedCallIcon,
    color: 'var(--valid)',
  },
  busy: { text: S.callItem_label_callOutcomeBusy, icon: BusyCallIcon, color: 'var(--neutral)' },
  rejected: {
    text: S.callItem_label_call_outcome_Rejected,
    icon: RejectedCallIcon,
    color: 'var(--invalid)',
  },
  no_answer: {
    text: S.callItem_label_callOutcomeNotAnswered,
    icon: UnansweredCallIcon,
    color: 'var(--neutral)',
  },
  missed_call: {
    text: S.callItem_label_callOutcomeMissedCall,
    icon: MissedCallIcon,
    color: 'var(--invalid)',
  },
}

const TYPES: Record<CallType, { getText: (label: string) => string; icon: IconNode }> = {
  outgoing: {
    getText: (label) => S.call_label_callTypeOutgoing(label.toLowerCase()),
    icon: OutgoingCallIcon,
  },
  incoming: { getText: S.call_label_callTypeIncoming, icon: IncomingCallIcon },
}

/** An outcome that the app doesn't know is called by its name, and looks like a connected call. */
const lookOf = (outcome: string): OutcomeLook =>
  OUTCOMES[outcome as CallOutcome] ?? { ...OUTCOMES.connected, text: readable(outcome) }

const readable = (name: string) => capitalize(name.replaceAll('_', ' '))

export const getOutcomeText = (outcome: string) => lookOf(outcome).text

/** Says who called whom. `label` is the account's word for the person. */
export const getCallTypeText = (callType: string, label: string) =>
  TYPES[callType as CallType]?.getText(label) ?? readable(callType)

export function OutcomeIcon({ outcome, size = 16 }: { outcome: string; size?: number }) {
  const { icon, color } = lookOf(outcome)
  return <Icon shape={icon} size={size} color={color} />
}

/** The outcome in a circle of its colour. */
export function OutcomeMark({ outcome }: { outcome: string }) {
  const { color } = lookOf(outcome)
  return (
    <span className={styles.mark} style={{ color }}>
      <OutcomeIcon outcome={outcome} />
    </span>
  )
}

/** Points up for calls that were made, and down for those that came in; green where people have talked. */
export function CallTypeIcon({ callType, outcome = 'connected' }: { callType: string; outcome?: string }) {
  const hasTalked = lookOf(outcome).icon === ConnectedCallIcon
  const { icon } = TYPES[callType as CallType] ?? TYPES.outgoing
  return <Icon shape={icon} size={16} color={hasTalked ? 'var(--valid)' : 'var(--invalid)'} />
}

// A call may hold a value that the app doesn't know: it is offered, too, until another one is chosen.

export const getOutcomeOptions = (held?: string) =>
  withHeld(CALL_OUTCOMES, held).map((outcome) => ({
    value: outcome,
    text: getOutcomeText(outcome),
    icon: <OutcomeIcon outcome={outcome} />,
  }))

export const getCallTypeOptions = (label: string, held?: string) =>
  withHeld(CALL_TYPES, held).map((callType) => ({
    value: callType,
    text: getCallTypeText(callType, label),
    icon: <CallTypeIcon callType={callType} />,
  }))

const withHeld = (known: readonly string[], held?: string) =>
  held && !known.includes(held) ? [...known, held] : known
