import { RequestBloc } from '../../core/bloc/request_bloc'
import { UiState } from '../../core/bloc/states_events'
import type { InfoItemResponse, LayoutSection } from '../../data/records/layout'
import type { Entity, RecordKind } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import { Field } from './field'

export interface FormSection {
  heading: string
  fields: Field[]
}

interface Options {
  /** Of the record that is edited; a new one has none. */
  id?: number
  /** The values that a new record starts with. They are sent whether or not the user touches them. */
  preset?: Entity
}

/** A form made from the layout that the service publishes. Each field is made once: what was typed outlives a change of view. */
export class EntityFormBloc extends RequestBloc<FormSection[]> {
  readonly #fields = new Map<string, Field>()
  #layout: LayoutSection[] = []

  constructor(
    readonly kind: RecordKind,
    private readonly options: Options = {},
  ) {
    super()
  }

  override start(): void {
    this.getForm()
  }

  getForm(): Promise<void> {
    return this.request(async () => {
      const { id, preset = {} } = this.options
      const repository = repositoryOf(this.kind)
      const [layout, record] = await (id === undefined
        ? Promise.all([repository.getCreateLayout(), preset])
        : Promise.all([repository.getEditLayout(), repository.getDetails(id)]))
      this.#layout = layout
      this.#fields.clear()
      for (const item of layout.flatMap(itemsOf))
        this.#fields.set(item.internalName, new Field(item, this.kind, record))
      const startsShort = id === undefined && (this.kind === 'lead' || this.kind === 'contact')
      return this.#getSections(startsShort ? isImportant : undefined)
    })
  }

  showAllFields(): void {
    this.emit(UiState.Success(this.#getSections()))
  }

  showImportantRequiredFields(): void {
    this.emit(UiState.Success(this.#getSections(isImportant)))
  }

  getField(internalName: string): Field | undefined {
    return this.#fields.get(internalName)
  }

  /** The values to send. */
  get entityDelta(): Entity {
    const { metaData, ...delta } = this.options.preset ?? {}
    const customFieldValues = { ...(delta.customFieldValues as Entity | undefined) }
    for (const field of this.#fields.values()) {
      if (!this.#isSent(field)) continue
      const part = field.item.standard ? delta : customFieldValues
      part[field.item.internalName] = field.getEntityValue()
    }
    return Object.keys(customFieldValues).length ? { ...delta, customFieldValues } : delta
  }

  /** An edited record goes back with all its standard fields, an edited deal with all its fields. */
  #isSent(field: Field): boolean {
    const { active, standard, type } = field.item
    const isEdited = this.options.id !== undefined
    if (this.kind !== 'deal') return active && (field.isChanged || (isEdited && standard))
    const isBlankCustomPick = !standard && type === 'PICK_LIST' && field.value === undefined
    return !isBlankCustomPick && (field.isChanged || isEdited)
  }

  #getSections(isShown: (item: InfoItemResponse) => boolean = () => true): FormSection[] {
    return this.#layout
      .map((section) => ({
        heading: section.item?.heading ?? '',
        fields: itemsOf(section)
          .filter(isShown)
          .map(({ internalName }) => this.#fields.get(internalName) as Field),
      }))
      .filter(({ fields }) => fields.length > 0)
  }
}

const itemsOf = ({ layoutItems }: LayoutSection) => layoutItems.flatMap(({ item }) => item ?? [])

const isImportant = ({ important, required }: InfoItemResponse) => important || required
