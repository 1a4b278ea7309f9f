import {
  type FieldType,
  findOption,
  type InfoItemResponse,
  type LayoutSection,
} from '../../data/records/layout'
import { type Metadata, nameOrId, referencesIn } from '../../data/records/record_values'
import type { Entity } from '../../data/records/records_repository'

/** One value of a record as its info page shows it. */
export interface InfoField {
  displayName: string
  internalName: string
  fieldType: FieldType
  /** A text for everything that is picked or looked up; otherwise what stands in the record. */
  value: unknown
  /** Of an amount; its digits are grouped unless this is false. */
  isGrouped?: boolean
}

export interface RecordSection {
  heading: string
  infoFields: InfoField[]
}

/** A record's values in the order of its layout, ready to be shown. */
export function getInfoSections(layout: readonly LayoutSection[], entity: Entity): RecordSection[] {
  return layout
    .map(({ item, layoutItems }) => ({
      heading: item?.heading ?? '',
      infoFields: layoutItems.flatMap(({ item }) => (item ? infoField(item, entity) : [])),
    }))
    .filter(({ infoFields }) => infoFields.length > 0)
}

/** The fields that the account has added to its deals. */
export function getDealCustomFieldsInfoSection(layout: readonly LayoutSection[], deal: Entity) {
  const others = layout.find(({ heading }) => heading === 'Other Details')
  return others && getInfoSections([others], deal)[0]
}

function infoField(item: InfoItemResponse, entity: Entity): InfoField {
  const { displayName, internalName, type: fieldType } = item
  return { displayName, internalName, fieldType, value: getInfoValue(entity, item) }
}

/** The value of a field as an info page shows it: of picked options and records, the names. */
export function getInfoValue(entity: Entity, { type, internalName, pickLists = [], internal = false }: Item) {
  if (internalName === 'products') return referencesIn(entity, internalName)
  const raw = rawValue(entity, internalName)
  const isPicked = type === 'PICK_LIST' || type === 'LOOK_UP'
  if (!isPicked || raw === undefined) return raw
  const picked: Picked[] = [raw]
    .flat()
    .map((one) => (typeof one === 'object' ? (one as Picked) : { id: one }))
  const names = picked.map((one) => {
    const name = findOption({ pickLists, internal }, one)?.displayName || one.name
    return name || nameOrId(entity.metaData as Metadata | undefined, internalName, one.id)
  })
  return names.join(', ')
}

type Item = Pick<InfoItemResponse, 'type' | 'internalName'> & Partial<InfoItemResponse>

/** Records hold it as an id, as an internal name, as both together, or as a list of these. */
interface Picked {
  id?: unknown
  name?: string
}

function rawValue(entity: Entity, internalName: string): unknown {
  const isBlank = entity[internalName] === undefined || entity[internalName] === ''
  return isBlank ? (entity.customFieldValues as Entity | undefined)?.[internalName] : entity[internalName]
}
