import { dialledTextOf, textOf } from '../../data/records/phone_texts'
import type { FieldListValueItem } from '../../data/records/record_values'
import { launchMailApp, launchTelApp, launchWhatsApp } from '../../platform/launcher'
import { S } from '../../texts/l10n'

/** The ways of reaching a person. */
export type ContactMode = 'Call' | 'Sms' | 'Email' | 'WhatsApp'

interface Way {
  /** The field of a record that holds what is needed. */
  field: 'phoneNumbers' | 'emails'
  launch: (entry: FieldListValueItem) => void
  /** Heads the choice between several numbers or addresses. */
  title: (name: string) => string
  /** Says that there is no number or address for a record of this kind. */
  missing: (label: string) => string
}

export const CONTACT_MODES: Record<ContactMode, Way> = {
  Call: {
    field: 'phoneNumbers',
    launch: (number) => launchTelApp(dialledTextOf(number)),
    title: S.associatedContactsDialog_title_call,
    missing: (label) => S.addContactDialog_content_noContact(label, 'call.'),
  },
  Sms: {
    field: 'phoneNumbers',
    launch: (number) => launchTelApp(dialledTextOf(number), 'sms:'),
    title: S.associatedContactsDialog_title_sms,
    missing: (label) => S.addContactDialog_content_noContact(label, 'message.'),
  },
  Email: {
    field: 'emails',
    launch: (address) => launchMailApp(textOf(address)),
    title: S.associatedContactsDialog_title_email,
    missing: S.addContactDialog_content_noEmailAddress,
  },
  WhatsApp: {
    field: 'phoneNumbers',
    launch: (number) => launchWhatsApp(dialledTextOf(number)),
    title: S.associatedContactsDialog_title_whatsApp,
    missing: S.addContactDialog_content_noWhatsAppNumber,
  },
}

/** Of several that are marked so, the last one. */
export const findPrimary = (entries: readonly FieldListValueItem[]) =>
  entries.findLast(({ primary }) => primary)
