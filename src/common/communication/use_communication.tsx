import { useBloc } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { ToastUtils } from '../../core/utils/toasts'
import type { ActionCategories } from '../../data/account/actions_api_service'
import type { FieldListValueItem } from '../../data/records/record_values'
import type { RecordReference } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { ActionsBloc } from '../blocs/actions_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { confirm } from '../custom_widgets/confirmation_alert'
import { CONTACT_MODES, type ContactMode } from './contact_mode'

/** The record whose people are to be reached. */
export interface CommunicationArgs extends RecordReference {
  phoneNumbers: readonly FieldListValueItem[]
  emails: readonly FieldListValueItem[]
  /** Nothing can be added to a converted lead. */
  isConverted: boolean
  /** Whether the user may update this record. */
  mayUpdate: boolean
}

/**
 * Handles taps on buttons that call, text, e-mail or chat. Their page checks whether the user may do that. `onAdded` is
 * called when the user has added the number or address that was missing.
 */
export function useCommunication(record: CommunicationArgs, onAdded?: () => void) {
  const actions = useBloc(ActionsBloc)
  const labels = useBloc(EntityLabelsBloc)
  const reach = (mode: ContactMode) => () => {
    const tap = {
      record,
      mode,
      entries: record[CONTACT_MODES[mode].field],
      installed: actions.getEntityAction(record.kind),
      label: labels.getLabel(record.kind),
      onAdded,
    }
    takeFirst(STEPS[mode], tap)
  }
  return {
    onCallTap: reach('Call'),
    onMessageTap: reach('Sms'),
    onEmailTap: reach('Email'),
    onWhatsAppTap: reach('WhatsApp'),
  }
}

export type Communications = ReturnType<typeof useCommunication>

interface Tap {
  record: CommunicationArgs
  mode: ContactMode
  /** The record's numbers, or its addresses. */
  entries: readonly FieldListValueItem[]
  installed?: ActionCategories
  /** The account's name for this kind of records. */
  label: string
  onAdded?: () => void
}

const isDeal = ({ record }: Tap) => record.kind === 'deal'
const hasNone = ({ entries }: Tap) => entries.length === 0
const hasOne = ({ entries }: Tap) => entries.length === 1
const hasSeveral = ({ entries }: Tap) => entries.length > 1
const hasCallApps = ({ installed }: Tap) => Boolean(installed?.CLICK_TO_CALL?.length)
const hasMessageApps = ({ installed }: Tap) => Boolean(installed?.MESSAGING_ACTION?.length)

type Step = [fits: (tap: Tap) => boolean, take: (tap: Tap) => void]

const BY_PHONE: Step[] = [
  [hasOne, launch],
  [hasSeveral, choose],
]

/** A tap takes the first step that fits. A deal has no numbers, but installed apps know whom to write to. */
const STEPS: Record<ContactMode, Step[]> = {
  Call: [[hasNone, offerToAdd], [hasCallApps, openClickToCall], ...BY_PHONE],
  Sms: [
    [(tap) => isDeal(tap) && !hasMessageApps(tap), sayThatAppsAreMissing],
    [(tap) => !isDeal(tap) && hasNone(tap), offerToAdd],
    [hasMessageApps, openClickToMessage],
    ...BY_PHONE,
  ],
  Email: [[hasNone, offerToAdd], ...BY_PHONE],
  WhatsApp: [[hasNone, offerToAdd], ...BY_PHONE],
}

const takeFirst = (steps: Step[], tap: Tap) => steps.find(([fits]) => fits(tap))?.[1](tap)

function launch({ mode, entries: [entry] }: Tap): void {
  if (entry) CONTACT_MODES[mode].launch(entry)
}

function sayThatAppsAreMissing(): void {
  ToastUtils.showCustomToast({ message: S.communications_toast_no_marketplace_actions })
}

async function offerToAdd({ mode, label, record, onAdded }: Tap): Promise<void> {
  const { field, missing } = CONTACT_MODES[mode]
  const { kind, id, mayUpdate, isConverted } = record
  const mayAdd = mayUpdate && !isConverted
  const what =
    field === 'emails' ? S.addContactDialog_missing_emailAddress : S.addContactDialog_missing_phoneNumber
  const wantsToAdd = await confirm({
    title: S.addContactDialog_label_noContact(what),
    message: missing(label),
    positiveButtonLabel: S.addContactDialog_button_addContact(what),
    negativeButtonLabel: mayAdd ? S.addContactDialog_button_later : S.addContactDialog_button_ok,
    hasPositiveButton: mayAdd,
  })
  if (wantsToAdd && (await navigator.open('home/entity_form', { kind, id, field }))) onAdded?.()
}

/** A number can be called without a connection, if the code is there. */
export const loadChoice = () => import('./communication_details_dialog')
const loadClickToCall = () => import('./click_to_call_dialog')
const loadClickToMessage = () => import('./click_to_message_dialog')

async function choose({ mode, entries, label, record }: Tap): Promise<void> {
  const code = await navigator.load(loadChoice)
  const isNamed = mode === 'Call' || mode === 'Sms'
  const name = (isNamed && record.name) || label
  if (code) navigator.push(<code.CommunicationDetailsDialog {...{ mode, entries, name }} />, 'overlay')
}

async function openClickToCall({ record, entries }: Tap): Promise<void> {
  const code = await navigator.load(loadClickToCall)
  if (code) navigator.push(<code.ClickToCallDialog record={record} phoneNumbers={entries} />, 'overlay')
}

async function openClickToMessage(tap: Tap): Promise<void> {
  const code = await navigator.load(loadClickToMessage)
  const byPhone = () => takeFirst(BY_PHONE, tap)
  if (code)
    navigator.push(<code.ClickToMessageDialog record={tap.record} onStandardChosen={byPhone} />, 'overlay')
}
