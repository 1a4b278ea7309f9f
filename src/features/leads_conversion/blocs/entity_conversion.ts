import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { Bloc } from '../../../core/bloc/bloc'
import { ContactsRepository } from '../../../data/records/contacts_repository'
import { DealsRepository } from '../../../data/records/deals_repository'
import type { LookupContent } from '../../../data/records/lookup_repository'
import { type IdStore, referenceIn } from '../../../data/records/record_values'
import type { Entity } from '../../../data/records/records_repository'
import { ExistingRecordBloc } from './existing_record_bloc'
import { NewRecordForm, type Sources } from './new_record_form'

export type ConversionMode = 'new' | 'existing'

/** An existing record that the user has picked. */
interface Picked extends LookupContent {
  /** The company that it belongs to; null for none, undefined until that is known. */
  company?: IdStore | null
}

interface Choice {
  mode: ConversionMode
  pick?: Picked
  /** Whether the user has seen this tab. */
  isOpened: boolean
}

type Choices = Partial<Record<PreviewKind, Choice>>

/** What a lead is to become: a new or an existing record of each chosen kind. Both are kept, whichever the tab shows. */
export class EntityConversion extends Bloc<Choices> {
  readonly forms: Readonly<Record<PreviewKind, NewRecordForm>>
  readonly lookups: Readonly<Record<PreviewKind, ExistingRecordBloc>>
  /** By the record that belongs to the company. */
  readonly #companies = new Map<string, Promise<IdStore | undefined>>()

  constructor(
    readonly kinds: readonly PreviewKind[],
    lead: Entity,
    sources: Sources,
  ) {
    const choose = (kind: PreviewKind): Choice => ({
      mode: sources.permissions.hasWriteAccess(kind) ? 'new' : 'existing',
      isOpened: false,
    })
    super(Object.fromEntries(kinds.map((kind) => [kind, choose(kind)])))
    this.forms = ofEachKind((kind) => new NewRecordForm(kind, lead, sources))
    this.lookups = ofEachKind((kind) => new ExistingRecordBloc(kind))
  }

  /** The forms come together. */
  override start(): void {
    for (const kind of this.kinds) if (this.state[kind]?.mode === 'new') this.forms[kind].start()
  }

  override stop(): void {
    for (const form of Object.values(this.forms)) form.stop()
    super.stop()
  }

  open(kind: PreviewKind): void {
    this.#change(kind, { isOpened: true })
  }

  setMode(kind: PreviewKind, mode: ConversionMode): void {
    this.#change(kind, { mode })
    if (mode === 'new') this.forms[kind].start()
    this.#findCompanyAhead()
  }

  pick(kind: PreviewKind, record?: LookupContent): void {
    this.#change(kind, { pick: record && { id: record.id, name: record.name } })
    this.#findCompanyAhead()
  }

  /** If that fails, the user is told when it is needed. */
  #findCompanyAhead(): void {
    this.findCompany().catch(() => {})
  }

  /** The company that a picked deal or contact brings along, and the name of that record. */
  getFixedCompany(): { company: IdStore; owner: string } | undefined {
    for (const kind of ['deal', 'contact'] as const) {
      const pick = this.#getPick(kind)
      if (pick?.company) return { company: pick.company, owner: pick.name }
    }
  }

  /** Resolves when it is known whether the picked records bring a company along. */
  async findCompany(): Promise<void> {
    if (!this.kinds.includes('company')) return
    for (const kind of ['deal', 'contact'] as const) {
      const pick = this.#getPick(kind)
      if (pick && pick.company === undefined) {
        const company = (await this.#askCompany(kind, pick.id)) ?? null
        if (this.state[kind]?.pick?.id === pick.id) this.#change(kind, { pick: { ...pick, company } })
        // Another one was picked meanwhile, perhaps of the other kind.
        return this.findCompany()
      }
      // The company of a deal comes before that of a contact.
      if (pick?.company) return
    }
  }

  /** The kind whose tab the user has to complete first. */
  getIncompleteKind(): PreviewKind | undefined {
    return this.kinds.find((kind) => {
      const choice = this.state[kind]
      if (kind === 'company' && this.getFixedCompany()) return false
      if (!choice?.isOpened) return true
      return choice.mode === 'new' ? !this.forms[kind].isComplete() : !choice.pick
    })
  }

  /** What the service is asked to make of the lead. */
  async getRequest(): Promise<Entity> {
    const entries = this.kinds.map(async (kind) => {
      const existing = this.getExisting(kind)
      const conversion = existing
        ? { mode: 'EXISTING', details: { id: existing.id, name: existing.name } }
        : { mode: 'CREATE', details: await this.forms[kind].getCompleteDelta() }
      return [kind, conversion] as const
    })
    return Object.fromEntries(await Promise.all(entries))
  }

  /** The existing record that the lead becomes, in place of a new one. */
  getExisting(kind: PreviewKind): IdStore | undefined {
    return (kind === 'company' ? this.getFixedCompany()?.company : undefined) ?? this.#getPick(kind)
  }

  #askCompany(kind: keyof typeof COMPANIES, id: number): Promise<IdStore | undefined> {
    const key = `${kind} ${id}`
    const company = this.#companies.get(key) ?? COMPANIES[kind](id)
    this.#companies.set(key, company)
    company.catch(() => this.#companies.delete(key))
    return company
  }

  #getPick(kind: PreviewKind): Picked | undefined {
    const choice = this.state[kind]
    return choice?.mode === 'existing' ? choice.pick : undefined
  }

  #change(kind: PreviewKind, change: Partial<Choice>): void {
    const choice = this.state[kind]
    if (choice) this.emit({ ...this.state, [kind]: { ...choice, ...change } })
  }
}

function ofEachKind<Made>(make: (kind: PreviewKind) => Made): Record<PreviewKind, Made> {
  return { deal: make('deal'), contact: make('contact'), company: make('company') }
}

/** The company of an existing record. */
const COMPANIES = {
  deal: async (id: number) => referenceIn(await new DealsRepository().getDetails(id), 'company'),
  contact: async (id: number) => referenceIn(await new ContactsRepository().getDetails(id), 'company'),
}
