import * as z from 'zod/mini'
import { flag, listOf, text } from '../../core/utils/json'
import { FieldListValueItem, Metadata, pageOf, RecordActions } from './record_values'
import { type Entity, RecordsRepository } from './records_repository'
import type { JsonRule } from './search'

export type ContactResponse = z.output<typeof ContactResponse>
const ContactResponse = z.object({
  id: z.int(),
  firstName: text,
  lastName: text,
  company: z.optional(z.int()),
  ownerId: z.optional(z.int()),
  designation: text,
  department: text,
  stakeholder: flag,
  associatedDeals: listOf(z.int()),
  salutation: z.optional(z.int()),
  phoneNumbers: listOf(FieldListValueItem),
  emails: listOf(FieldListValueItem),
  dnd: flag,
  metaData: z.optional(Metadata),
  recordActions: z.optional(RecordActions),
})

const STAKEHOLDERS_FIRST = { by: 'stakeholder', order: 'desc' } as const

export class ContactsRepository extends RecordsRepository<typeof ContactResponse> {
  constructor() {
    super('contact', ContactResponse, [
      'id',
      'firstName',
      'lastName',
      'company',
      'designation',
      'stakeholder',
      'associatedDeals',
    ])
  }

  getDealAssociatedContacts(jsonRule: JsonRule, page = 0) {
    const fields = ['firstName', 'lastName', 'designation', 'department', 'stakeholder', 'phoneNumbers']
    return this.search({ jsonRule, page, sortParam: STAKEHOLDERS_FIRST, fields })
  }

  getDealAssociatedContactsPhoneNumbers(jsonRule: JsonRule, size = 10) {
    return this.search({ jsonRule, size, sortParam: STAKEHOLDERS_FIRST, fields: ['phoneNumbers'] })
  }

  getCompanyAssociatedContacts(companyId: number, { isStakeholder = false, page = 0 } = {}) {
    return this.send('GET', 'contacts', {
      query: {
        companyId,
        sort: 'updatedAt,desc',
        page,
        size: 10,
        ...(isStakeholder && { stakeholder: 'true' }),
      },
      reply: pageOf(ContactResponse),
    })
  }

  /** Gives the new contact: whoever adds one from another form wants to go on with it. */
  override save(contact: Entity): Promise<ContactResponse> {
    return this.send('POST', 'contacts/', { body: contact, reply: ContactResponse })
  }
}
