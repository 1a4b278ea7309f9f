import * as v from 'valibot'
import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { valueIn } from '../../../common/form/field'
import { refersById } from '../../../common/form/field_values'
import { int, maybe } from '../../../core/utils/models'
import { type InfoItemResponse, itemsOf, type LayoutSection } from '../../../data/records/layout'
import { type IdStore, type Metadata, nameOf, nameOrId } from '../../../data/records/record_values'
import type { Entity } from '../../../data/records/records_repository'

interface Currencies {
  onOffer: readonly IdStore[]
  /** The name of the account's own currency. */
  ofAccount: string
}

/** The record that a lead would become, as the service would hold it: the values that a new record's form starts with. */
export function makeRecordFromLead(
  lead: Entity,
  layout: readonly LayoutSection[],
  kind: PreviewKind,
  currencies: Currencies,
): Entity {
  const metaData = lead.metaData as Metadata | undefined
  const isById = refersById(kind)
  const record: Entity = {}
  const customFieldValues: Entity = {}
  const idNameStore: Metadata['idNameStore'] = {}

  for (const item of layout.flatMap(itemsOf)) {
    const { active, internalName, standard } = item
    const leadField = LEAD_FIELDS[kind][internalName]
    if (!leadField || !active) continue
    const { value, name } = read(item, leadField)
    if (value === undefined) continue
    const part = standard ? record : customFieldValues
    part[internalName] = name === undefined || isById ? value : { id: value, name }
    if (name !== undefined && isById) idNameStore[internalName] = { [String(value)]: name }
  }
  return { ...record, customFieldValues, metaData: { idNameStore } }

  /** The lead's value; an id or an internal name comes with the name that people know. */
  function read(item: InfoItemResponse, leadField: string): { value?: unknown; name?: string } {
    const value = valueIn(lead, { ...item, internalName: leadField })
    if (item.type === 'MONEY') return { value: toMoney(value, leadField) }
    if (value === undefined) return {}
    if (item.type === 'LOOK_UP')
      return { value: v.parse(maybe(int), value), name: nameOrId(metaData, leadField, value) }
    if (item.type !== 'PICK_LIST') return { value }
    const name = nameOf(metaData, leadField, value)
    const option = item.pickLists.find((option) =>
      name === undefined
        ? [option.id, option.name].map(String).includes(String(value))
        : option.displayName === name,
    )
    return { value: option?.[isById && item.internal ? 'name' : 'id'], name: option?.displayName }
  }

  /** Without an amount, the currency is chosen already. One that isn't on offer would turn the amount into another. */
  function toMoney(value: unknown, leadField: string): Entity | undefined {
    const own = leadField === 'requirementBudget' ? lead.requirementCurrency : undefined
    const currency = currencies.onOffer.find(({ name }) => name === (own ?? currencies.ofAccount))
    return currency && { currencyId: currency.id, value }
  }
}

/** The lead's field for each field of a new record that it fills. */
const LEAD_FIELDS: Record<PreviewKind, Record<string, string>> = {
  deal: {
    name: 'requirementName',
    estimatedValue: 'requirementBudget',
    ownedBy: 'ownerId',
    source: 'source',
    campaign: 'campaign',
  },
  contact: {
    firstName: 'firstName',
    lastName: 'lastName',
    emails: 'emails',
    phoneNumbers: 'phoneNumbers',
    dnd: 'dnd',
    timezone: 'timezone',
    address: 'address',
    city: 'city',
    state: 'state',
    zipcode: 'zipcode',
    country: 'country',
    facebook: 'facebook',
    twitter: 'twitter',
    department: 'department',
    designation: 'designation',
    linkedin: 'linkedIn',
    salutation: 'salutation',
  },
  company: {
    name: 'companyName',
    address: 'companyAddress',
    city: 'companyCity',
    state: 'companyState',
    country: 'companyCountry',
    zipcode: 'companyZipcode',
    annualRevenue: 'companyAnnualRevenue',
    numberOfEmployees: 'companyEmployees',
    website: 'companyWebsite',
    phoneNumbers: 'companyPhones',
    industry: 'companyIndustry',
    businessType: 'companyBusinessType',
  },
}
