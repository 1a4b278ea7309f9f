import { RequestBloc } from '../../core/bloc/request_bloc'
import { UiState } from '../../core/bloc/states_events'
import { same } from '../../core/utils/same'
import type { Call } from '../../data/calls/call'
import { ContactsRepository } from '../../data/records/contacts_repository'
import { toEntityType } from '../../data/records/entity_type'
import type { FieldListValueItem } from '../../data/records/record_values'
import type { RecordChange, RecordChangesBloc } from '../blocs/record_changes_bloc'
import { fieldRule, getJsonRule } from '../listing/json_rules'
import type { RecordDetailsBloc } from '../record/record_details_bloc'

type PhoneNumbers = readonly FieldListValueItem[]

/**
 * The phone numbers of the people who are called about a record, by their ids. A lead or a contact is such a person
 * itself. A deal has its contacts, whose numbers are asked for when they are first needed.
 */
export class CalledPeopleBloc extends RequestBloc<Readonly<Record<number, PhoneNumbers>>> {
  constructor(
    readonly record: RecordDetailsBloc,
    private readonly changes: RecordChangesBloc,
  ) {
    super()
  }

  override start(): void {
    const { record } = this
    this.follow(record, ({ kind }) => {
      if (record.kind === 'deal') this.#update()
      else if (kind === 'Success')
        this.emit(UiState.Success({ [record.id]: record.data?.phoneNumbers ?? [] }))
    })
    // The deal itself stays the same when one of its contacts gets another number.
    if (record.kind !== 'deal') return
    this.follow(this.changes, (change) => change?.kind === 'contact' && this.#takeSaved(change))
    this.follow(this.changes.found, (change) => change?.kind === 'contact' && this.#update())
  }

  #takeSaved({ id, saved }: RecordChange): void {
    const { state } = this
    if (state.kind === 'Success' && id !== undefined && state.data[id] && saved?.phoneNumbers)
      this.emit(UiState.Success({ ...state.data, [id]: saved.phoneNumbers }))
  }

  #update(): void {
    if (this.state.kind === 'Success') this.refresh(() => this.#ask())
  }

  async getPhoneNumbers(): Promise<void> {
    if (this.record.kind === 'deal') await this.requestOnce(() => this.#ask())
  }

  hasPhoneNumber(): boolean {
    return Object.values(this.data ?? {}).some((numbers) => numbers.length > 0)
  }

  /** The numbers of the person whom a call was with. For a new call about a deal, nobody knows yet who that is. */
  getPhoneNumbersOf(call?: Pick<Call, 'relatedTo'>): PhoneNumbers {
    const { kind, id } = this.record
    const contact = call?.relatedTo.find(({ entity }) => toEntityType(entity) === 'contact')
    const person = kind === 'deal' ? contact?.id : id
    return (person !== undefined && this.data?.[person]) || []
  }

  async #ask(): Promise<Record<number, PhoneNumbers>> {
    const ids = this.#getContactIds()
    if (!ids.length) return {}
    const rule = getJsonRule([fieldRule('id', 'long', 'in', ids.join())], '') ?? {}
    const { content } = await new ContactsRepository().getDealAssociatedContactsPhoneNumbers(rule, ids.length)
    // The deal may have got others meanwhile.
    if (!same(ids, this.#getContactIds())) return this.#ask()
    return Object.fromEntries(content.map(({ id, phoneNumbers }) => [id, phoneNumbers]))
  }

  #getContactIds(): number[] {
    return (this.record.data?.associatedContacts ?? []).flatMap(({ id }) => id ?? [])
  }
}
