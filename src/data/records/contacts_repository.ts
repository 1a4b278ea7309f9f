import * as v from 'valibot'
import { flag, int, listOf, maybe, text } from '../../core/utils/models'
import { FieldListValueItem, Metadata, pageOf, RecordActions } from './record_values'
import { type Entity, PAGE_SIZE, RecordsRepository, type Search } from './records_repository'
import type { JsonRule } from './search'

export type ContactResponse = v.InferOutput<typeof ContactResponse>
const ContactResponse = v.object({
  id: int,
  firstName: text,
  lastName: text,
  company: maybe(int),
  ownerId: maybe(int),
  designation: text,
  department: text,
  stakeholder: flag,
  associatedDeals: listOf(int),
  salutation: maybe(int),
  phoneNumbers: listOf(FieldListValueItem),
  emails: listOf(FieldListValueItem),
  dnd: flag,
  metaData: maybe(Metadata),
  recordActions: maybe(RecordActions),
})

const STAKEHOLDERS_FIRST = { by: 'stakeholder', order: 'desc' } as const

export class ContactsRepository extends RecordsRepository<ContactResponse> {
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

  getDealAssociatedContacts(search: Search) {
    const fields = ['firstName', 'lastName', 'designation', 'department', 'stakeholder', 'phoneNumbers']
    return this.search({ ...search, sortParam: STAKEHOLDERS_FIRST, fields })
  }

  getDealAssociatedContactsPhoneNumbers(jsonRule: JsonRule, size = 10) {
    return this.search({ jsonRule, size, sortParam: STAKEHOLDERS_FIRST, fields: ['phoneNumbers'] })
  }

  getCompanyAssociatedContacts(
    companyId: number,
    { isStakeholder = false, page = 0, size = PAGE_SIZE } = {},
  ) {
    return this.send('GET', 'contacts', {
      query: {
        companyId,
        sort: 'updatedAt,desc',
        page,
        size,
        ...(isStakeholder && { stakeholder: 'true' }),
      },
      reply: pageOf(ContactResponse),
    })
  }

  /** Gives the new contact, if the reply can be read: whoever adds one from another form wants to go on with it. */
  override save(contact: Entity): Promise<ContactResponse | undefined> {
    return this.send('POST', 'contacts/', { body: contact, reply: ContactResponse, isReplyOptional: true })
  }
}
