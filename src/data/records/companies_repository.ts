import * as v from 'valibot'
import { flag, int, listOf, text } from '../../core/utils/models'
import { encoded } from '../network/base_api_service'
import { FieldListValueItem, IdStore, MoneyResponse, RecordActions } from './record_values'
import { RecordsRepository } from './records_repository'

export type CompanyResponse = v.InferOutput<typeof CompanyResponse>
const CompanyResponse = v.object({ id: int, name: text, industry: v.optional(IdStore) })

export type CompanyDetailsResponse = v.InferOutput<typeof CompanyDetailsResponse>
export const CompanyDetailsResponse = v.object({
  id: int,
  name: text,
  website: text,
  industry: v.optional(IdStore),
  annualRevenue: v.optional(MoneyResponse),
  businessType: v.optional(IdStore),
  numberOfEmployees: v.optional(IdStore),
  emails: listOf(FieldListValueItem),
  phoneNumbers: listOf(FieldListValueItem),
  timezone: v.optional(IdStore),
  dnd: flag,
  address: text,
  city: text,
  state: text,
  zipcode: text,
  country: v.optional(IdStore),
  facebook: text,
  twitter: text,
  linkedIn: text,
  recordActions: v.optional(RecordActions),
  createdAt: v.optional(v.string()),
  createdBy: v.optional(IdStore),
  updatedAt: v.optional(v.string()),
  updatedBy: v.optional(IdStore),
})

export class CompaniesRepository extends RecordsRepository<CompanyResponse> {
  constructor() {
    super('company', CompanyResponse, ['name', 'industry'])
  }

  getLogo(id: number): Promise<Blob> {
    return this.sendRaw('GET', encoded`companies/${id}/logo`)
  }
}
