import type { FieldType, InfoItemResponse, LayoutSection } from '../../data/records/layout'
import { type IdStore, type Metadata, nameOrId } from '../../data/records/record_values'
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

export interface InfoSection {
  heading: string
  infoFields: InfoField[]
}

/** A record's values in the order of its layout, ready to be shown. */
export function getInfoSections(layout: readonly LayoutSection[], entity: Entity): InfoSection[] {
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
  const raw = rawValue(entity, internalName)
  const isPicked = fieldType === 'PICK_LIST' || (fieldType === 'LOOK_UP' && internalName !== 'products')
  const value = isPicked ? namesOf(raw, item, entity.metaData as Metadata | undefined) : raw
  return { displayName, internalName, fieldType, value }
}

function rawValue(entity: Entity, internalName: string): unknown {
  const isBlank = entity[internalName] === undefined || entity[internalName] === ''
  return isBlank ? (entity.customFieldValues as Entity | undefined)?.[internalName] : entity[internalName]
}

/** Records hold a picked option as an id, as an internal name, as both together, or as a list of these. */
function namesOf(raw: unknown, item: InfoItemResponse, metaData?: Metadata): string | undefined {
  if (raw === undefined) return undefined
  const picked = [raw].flat().map((one) => (typeof one === 'object' ? (one as IdStore) : { id: one }))
  return picked.map((one) => nameOfPicked(one, item, metaData)).join(', ')
}

function nameOfPicked(
  { id, name }: { id?: unknown; name?: string },
  item: InfoItemResponse,
  metaData?: Metadata,
) {
  const option = item.pickLists.find(
    (option) => (item.internal && option.name === (name ?? id)) || String(option.id) === String(id),
  )
  return option?.displayName ?? name ?? nameOrId(metaData, item.internalName, id)
}
