import { Bloc } from '../../core/bloc/bloc'
import { RequestBloc } from '../../core/bloc/request_bloc'
import { UiState } from '../../core/bloc/states_events'
import { ApiException, ContentNotFoundException } from '../../data/network/exceptions'
import { type InfoItemResponse, itemsOf, type LayoutSection } from '../../data/records/layout'
import type { Entity, RecordKind } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import type { RecordChange } from '../blocs/record_changes_bloc'
import { DueDateField } from './due_date_field'
import { Field, type SourceLead } from './field'
import { FIELD_INPUTS, getFieldError } from './fields/field_inputs'
import { MoneyField } from './money_field'
import { PipelineField } from './pipeline_field'

export interface FieldSection {
  /** Its place in the layout, which stays the same when other sections are hidden. */
  id: number
  heading: string
  fields: Field[]
}

export interface EntityFormView {
  sections: FieldSection[]
  /** Only the important and required fields are there; in a conversion, those that it can't do without. */
  isMandatoryEnabled: boolean
}

/** The form of a record that a lead becomes. The preset holds the lead's values. */
interface Conversion extends SourceLead {
  getLayout(): Promise<LayoutSection[]>
}

interface Options {
  /** Of the record that is edited; a new one has none. */
  id?: number
  /** Gives the values that a new record starts with. They are sent, too, whether or not the user touches them. */
  getPreset?: () => Promise<Entity>
  /** Whether the user may give leads and contacts another owner. */
  mayChangeOwner?: () => Promise<boolean>
  conversion?: Conversion
}

/** A form made from the layout that the service publishes. Each field is made once: what was typed outlives a change of view. */
export class EntityFormBloc extends RequestBloc<EntityFormView> {
  readonly progress = new FormProgressBloc()
  readonly #fields = new Map<string, Field>()
  #layout: LayoutSection[] = []
  #preset: Entity = {}

  constructor(
    readonly kind: RecordKind,
    private readonly options: Options = {},
  ) {
    super()
  }

  /** The record that is edited, or the kind of a new one. */
  get record(): RecordChange {
    return { kind: this.kind, id: this.options.id }
  }

  get isNew(): boolean {
    return this.options.id === undefined
  }

  override start(): void {
    this.getForm()
  }

  getForm(): Promise<void> {
    return this.request(async () => {
      const { id, getPreset, conversion } = this.options
      const repository = repositoryOf(this.kind)
      const [layout, record] = await (id === undefined
        ? Promise.all([conversion?.getLayout() ?? repository.getCreateLayout(), getPreset?.() ?? {}])
        : Promise.all([repository.getEditLayout().catch(failedLayout), repository.getDetails(id)]))
      this.#layout = layout
      this.#preset = this.isNew ? record : idsSentWith(this.kind, record)
      this.#fields.clear()
      for (const item of layout.flatMap(itemsOf))
        this.#fields.set(item.internalName, this.#field(item, record))
      if (this.isNew && this.kind === 'task') this.#pickFirstOptions()
      if (!this.#fields.size) throw new Error('The form has no fields')
      if (holdsOwnerId(this.kind) && !(await this.options.mayChangeOwner?.()))
        this.getField('ownerId')?.disable()
      this.progress.followFields(this.fields)
      return this.#getView(conversion !== undefined || (this.isNew && holdsOwnerId(this.kind)))
    })
  }

  showAllFields(): void {
    this.emit(UiState.Success(this.#getView(false)))
  }

  showImportantRequiredFields(): void {
    this.emit(UiState.Success(this.#getView(true)))
  }

  /** All that there are, shown or not, in the order of the layout. */
  get fields(): readonly Field[] {
    return [...this.#fields.values()]
  }

  getField(internalName: string): Field | undefined {
    return this.#fields.get(internalName)
  }

  /** The values to send. */
  get entityDelta(): Entity {
    const { metaData, ...delta } = this.#preset
    const customFieldValues = { ...(delta.customFieldValues as Entity | undefined) }
    for (const field of this.#fields.values()) {
      if (!this.#isSent(field)) continue
      const part = field.item.standard ? delta : customFieldValues
      part[field.item.internalName] = field.getEntityValue()
    }
    return Object.keys(customFieldValues).length ? { ...delta, customFieldValues } : delta
  }

  /** The same, once every field has got all parts of its value. */
  async getCompleteDelta(): Promise<Entity> {
    await Promise.all(this.fields.map((field) => field.settle()))
    return this.entityDelta
  }

  #field(item: InfoItemResponse, record: Entity): Field {
    const { conversion } = this.options
    if (item.type === 'PIPELINE') {
      const pipeline = new PipelineField(item, this.kind, record, conversion)
      pipeline.listen(() => this.#clearClosureDate())
      return pipeline as Field
    }
    if (item.type === 'MONEY') return new MoneyField(item, this.kind, record, conversion) as Field
    if (item.internalName === 'dueDate') return new DueDateField(item, this.kind, record) as Field
    return new Field(item, this.kind, record, conversion)
  }

  /** Nobody has to say that a new task is open. */
  #pickFirstOptions(): void {
    for (const field of this.#fields.values()) {
      const { type, required, pickLists } = field.item
      if (type === 'PICK_LIST' && required) field.value ??= pickLists[0]
    }
  }

  /** Records can be moved to open stages only, and an open one has no date on which it was closed. */
  #clearClosureDate(): void {
    const closureDate = this.getField('actualClosureDate')
    if (!closureDate) return
    closureDate.value = undefined
    closureDate.disable()
  }

  /**
   * An edited record goes back with all its standard fields, an edited deal with all its fields. A conversion takes all
   * that is filled.
   */
  #isSent(field: Field): boolean {
    if (this.options.conversion) return field.isChanged || field.value !== undefined
    const { active, standard, type } = field.item
    if (this.kind !== 'deal') return active && (field.isChanged || (!this.isNew && standard))
    const isBlankCustomPick = !standard && type === 'PICK_LIST' && field.value === undefined
    return !isBlankCustomPick && (field.isChanged || !this.isNew)
  }

  #getView(isMandatoryEnabled: boolean): EntityFormView {
    const isMandatory = ({ heading }: LayoutSection, item: InfoItemResponse) =>
      this.options.conversion ? heading === 'REQUIRED_FIELDS' : item.important || item.required
    const sections = this.#layout.map((section, id) => ({
      id,
      heading: section.item?.heading ?? '',
      fields: itemsOf(section)
        .filter((item) => item.type in FIELD_INPUTS && (!isMandatoryEnabled || isMandatory(section, item)))
        .map(({ internalName }) => this.#fields.get(internalName) as Field),
    }))
    return { sections: sections.filter(({ fields }) => fields.length > 0), isMandatoryEnabled }
  }
}

interface FormProgress {
  /** Stays true when the user takes a change back. */
  hasChanged: boolean
  /** The fields whose values can't be saved, in the order of the form. */
  wrong: readonly Field[]
}

/** Watches the fields of a form for its footer, which hears only of what it shows. */
class FormProgressBloc extends Bloc<FormProgress> {
  constructor() {
    super({ hasChanged: false, wrong: [] })
  }

  followFields(fields: readonly Field[]): void {
    const update = (hasChanged: boolean) =>
      this.emit({
        hasChanged: hasChanged || this.state.hasChanged,
        wrong: fields.filter((field) => getFieldError(field) !== undefined),
      })
    for (const field of fields) field.listen(() => update(field.isChanged))
    update(false)
  }
}

/** The service wants the account's id in an edited task. */
const idsSentWith = (kind: RecordKind, { tenantId }: Entity): Entity => (kind === 'task' ? { tenantId } : {})

/** Only the record itself can be gone. */
function failedLayout(error: unknown): never {
  throw error instanceof ContentNotFoundException ? new ApiException(error.status) : error
}

/** Leads and contacts start with the user as their owner, and with few fields. */
const holdsOwnerId = (kind: RecordKind) => kind === 'lead' || kind === 'contact'
