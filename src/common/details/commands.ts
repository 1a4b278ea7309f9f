import type { IconNode } from 'lucide'
import { navigator } from '../../core/navigation/navigator'
import type { RecordKind } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { activityFeed, meetings } from '../activities/activity_feed_panes'
import { openNoteEditor } from '../activities/open_note_editor'
import type { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import type { PermissionsBloc } from '../blocs/permissions_bloc'
import type { RecordRights } from '../blocs/record_rights'
import type { Communications } from '../communication/use_communication'
import type { CalledPeopleBloc } from '../conversations/called_people_bloc'
import { conversations } from '../conversations/conversations_pane'
import type { EntityDetailsNavigationBloc } from '../record/entity_details_navigation_bloc'
import type { RecordDetailsBloc } from '../record/record_details_bloc'
import {
  CallIcon,
  ChatIcon,
  ConvertedIcon,
  EditIcon,
  EmailIcon,
  LogCallIcon,
  MeetingsIcon,
  MessageIcon,
  NoteIcon,
  ReassignIcon,
  TasksIcon,
} from '../res/icons'

/** Something that the user can do with a record. */
export interface Command {
  label: string
  icon: IconNode
  color?: string
  kinds: readonly RecordKind[]
  isAllowed: (rights: RecordRights, record: RecordDetailsBloc) => boolean
  start: (tools: Tools) => void
}

interface Tools {
  record: RecordDetailsBloc
  people: CalledPeopleBloc
  permissions: PermissionsBloc
  labels: EntityLabelsBloc
  navigation: EntityDetailsNavigationBloc
  communications: Communications
  closeSheet: () => void
}

const PEOPLE = ['lead', 'contact'] as const

const loadLogCall = () => import('../conversations/log_call')

const WHATSAPP: Command = {
  label: S.activitySheet_label_whatsApp,
  icon: ChatIcon,
  color: 'var(--valid)',
  kinds: PEOPLE,
  isAllowed: (rights) => rights.hasCallAccess(),
  start: ({ communications }) => communications.onWhatsAppTap(),
}
const CALL: Command = {
  label: S.associatedContactsDialog_label_call,
  icon: CallIcon,
  kinds: PEOPLE,
  isAllowed: (rights) => rights.hasCallAccess(),
  start: ({ communications }) => communications.onCallTap(),
}
const EMAIL: Command = {
  label: S.associatedContactsDialog_label_email,
  icon: EmailIcon,
  kinds: PEOPLE,
  isAllowed: (rights) => rights.hasEmailAccess(),
  start: ({ communications }) => communications.onEmailTap(),
}
const MESSAGE: Command = {
  label: S.associatedContactsDialog_label_sms,
  icon: MessageIcon,
  kinds: [...PEOPLE, 'deal'],
  isAllowed: (rights) => rights.hasSMSAccess(),
  start: ({ communications }) => communications.onMessageTap(),
}

const NOTES: Command = {
  label: S.activitySheet_label_notes,
  icon: NoteIcon,
  kinds: [...PEOPLE, 'deal'],
  isAllowed: (rights) => rights.mayAddNotes(),
  async start({ record, navigation, closeSheet }) {
    closeSheet()
    if (await openNoteEditor(record.getReference())) navigation.select(activityFeed)
  },
}
const TASKS: Command = {
  label: S.activitySheet_label_tasks,
  icon: TasksIcon,
  kinds: [...PEOPLE, 'deal'],
  isAllowed: (rights, record) => !record.isConverted() && rights.mayAddTasks(),
  start({ record, closeSheet }) {
    closeSheet()
    navigator.open('home/entity_form', { kind: 'task', relatedTo: record.getReference() })
  },
}

const mayUpdate = (rights: RecordRights, record: RecordDetailsBloc) =>
  rights.hasActivitySheetUpdateAccess({ isConverted: record.isConverted() })

const REASSIGN: Command = {
  label: S.reassignEntityDialog_button_reassign,
  icon: ReassignIcon,
  kinds: [...PEOPLE, 'deal'],
  isAllowed: mayUpdate,
  async start({ record, closeSheet }) {
    closeSheet()
    if (await navigator.open('home/reassign_entity', record.getReference())) record.mayBeGone = true
  },
}
const MEETING: Command = {
  label: S.activitySheet_label_meeting,
  icon: MeetingsIcon,
  kinds: ['lead'],
  isAllowed: (rights, record) => !record.isConverted() && rights.hasMeetingAccess(),
  async start({ record, navigation, closeSheet }) {
    closeSheet()
    const relatedTo = { ...record.getReference(), emails: record.data?.emails ?? [] }
    if (await navigator.open('home/meeting_form', { relatedTo })) navigation.select(meetings)
  },
}
const CONVERT: Command = {
  label: S.activitySheet_label_convert,
  icon: ConvertedIcon,
  kinds: ['lead'],
  isAllowed: mayUpdate,
  start({ record, permissions, closeSheet }) {
    closeSheet()
    const { id, data } = record
    const lead = {
      id,
      name: record.getFullName(),
      stage: data?.pipeline?.stage?.name ?? '',
      owner: record.getOwnerName(),
      entity: data?.entity ?? {},
    }
    const canBecomeRecord = permissions.getConversionKinds().length > 0
    navigator.open(canBecomeRecord ? 'home/lead_conversion' : 'home/lead_conversion_alert', { lead })
  },
}
const LOG_CALL: Command = {
  label: S.logCallFormScreen_label_logCall,
  icon: LogCallIcon,
  kinds: [...PEOPLE, 'deal'],
  isAllowed: (rights) => rights.hasCallAccess(),
  async start({ people, labels, navigation, closeSheet }) {
    closeSheet()
    const code = await navigator.load(loadLogCall)
    if (await code?.logCall(people, labels)) navigation.select(conversations)
  },
}
const EDIT: Command = {
  label: S.activitySheet_label_edit,
  icon: EditIcon,
  kinds: [...PEOPLE, 'deal', 'company'],
  isAllowed: mayUpdate,
  async start({ record, closeSheet }) {
    closeSheet()
    const { kind, id } = record
    if (await navigator.open('home/entity_form', { kind, id })) record.mayBeGone = true
  },
}

interface Section {
  title: string
  commands: readonly Command[]
}

/** The sections of the sheet, in their order. */
const SECTIONS: readonly Section[] = [
  { title: S.activitySheet_label_activity, commands: [NOTES, TASKS, REASSIGN, MEETING, CONVERT, LOG_CALL] },
  { title: S.activitySheet_label_communications, commands: [WHATSAPP, CALL, EMAIL, MESSAGE] },
  { title: S.activitySheet_label_actions, commands: [EDIT] },
]

/** The bar at the foot of a person's page. */
export const BAR: readonly Command[] = [WHATSAPP, CALL, EMAIL, NOTES]

export const isOffered = ({ kinds, isAllowed }: Command, record: RecordDetailsBloc) =>
  kinds.includes(record.kind) && isAllowed(record.getRights(), record)

export function getOfferedSections(record: RecordDetailsBloc): Section[] {
  return SECTIONS.map(({ title, commands }) => ({
    title,
    commands: commands.filter((command) => isOffered(command, record)),
  })).filter(({ commands }) => commands.length > 0)
}
