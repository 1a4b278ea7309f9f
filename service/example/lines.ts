import type { Related, RelatedByPhone } from '../activities/conversations'
import { type Account, type Entity, nameOf } from '../records/account'
import type { Example } from './example'

/** Somebody to call or to write to, and the records that this is about. */
export interface Line {
  /** Empty where the record holds none. */
  phoneNumber: string
  relatedTo: readonly [Related, ...Related[]]
}

/** A number that no record holds. */
export const UNKNOWN_NUMBER = '+442079460999'

/** How many leads at the top of the list write messages and e-mails. */
const WRITING_LEADS = 20

export type Lines = ReturnType<typeof findLines>

/** In the order of the lists: the lines to call, and those who write messages and e-mails, with a number or without. */
export function findLines(example: Example) {
  const leads = linesOf('lead', example)
  const contacts = linesOf('contact', example)
  // A deal is talked about with one of its contacts.
  const deals = example.latest('deal').flatMap(({ id, associatedContacts = [] }): Line[] => {
    const ids = associatedContacts as number[]
    const theirs = contacts.filter(({ relatedTo: [contact] }) => ids.includes(contact.id))
    const line = theirs.find(hasNumber) ?? theirs[0]
    return line ? [{ ...line, relatedTo: [{ id, entity: 'deal' }, ...line.relatedTo] }] : []
  })
  return {
    leads: leads.filter(hasNumber),
    contacts: contacts.filter(hasNumber),
    deals: deals.filter(hasNumber),
    writers: [...leads.slice(0, WRITING_LEADS), ...contacts.map((contact) => withDeals(contact, deals))],
  }
}

/** Adds the deals that are talked about with this contact. */
export function withDeals({ phoneNumber, relatedTo: [contact] }: Line, deals: readonly Line[]): Line {
  const theirs = deals.flatMap(({ relatedTo: [deal, other] }) => (other === contact ? deal : []))
  return { phoneNumber, relatedTo: [contact, ...theirs] }
}

const hasNumber = ({ phoneNumber }: Line) => phoneNumber !== ''

/** As calls and messages hold the records of a line. */
export function relatedBy({ phoneNumber, relatedTo }: Line, account: Account) {
  const [first, ...others] = relatedTo.map((one): RelatedByPhone => {
    return { ...one, name: nameOf(account.find(one.entity, one.id) as Entity), phoneNumber }
  })
  return [first as RelatedByPhone, ...others] as const
}

/** With the first numbers of the records and their dial codes. */
function linesOf(entity: 'lead' | 'contact', example: Example): Line[] {
  return example.latest(entity).map(({ id, phoneNumbers }) => {
    const [phone] = (phoneNumbers ?? []) as { value: string; dialCode?: string }[]
    return { phoneNumber: phone ? (phone.dialCode ?? '') + phone.value : '', relatedTo: [{ id, entity }] }
  })
}
