import { flag, int, listOf, object, optional, string, text } from '../../core/utils/model'
import { encoded } from '../network/base_api_service'
import { FieldListValueItem, IdStore, MoneyResponse, RecordActions } from './record_values'
import { RecordsRepository } from './records_repository'

export type CompanyResponse = ReturnType<typeof CompanyResponse>
const CompanyResponse = object({ id: int, name: text, industry: optional(IdStore) })

export type CompanyDetailsResponse = ReturnType<typeof CompanyDetailsResponse>
export const CompanyDetailsResponse = object({
  id: int,
  name: text,
  website: text,
  industry: optional(IdStore),
  annualRevenue: optional(MoneyResponse),
  businessType: optional(IdStore),
  numberOfEmployees: optional(IdStore),
  emails: listOf(FieldListValueItem),
  phoneNumbers: listOf(FieldListValueItem),
  timezone: optional(IdStore),
  dnd: flag,
  address: text,
  city: text,
  state: text,
  zipcode: text,
  country: optional(IdStore),
  facebook: text,
  twitter: text,
  linkedIn: text,
  recordActions: optional(RecordActions),
  createdAt: optional(string),
  createdBy: optional(IdStore),
  updatedAt: optional(string),
  updatedBy: optional(IdStore),
})

export class CompaniesRepository extends RecordsRepository<CompanyResponse> {
  constructor() {
    super('company', CompanyResponse, ['name', 'industry'])
  }

  async getLogo(id: number): Promise<Blob> {
    const reply = await this.sendRaw('GET', encoded`companies/${id}/logo`)
    return reply.blob()
  }
}
