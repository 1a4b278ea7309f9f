import * as v from 'valibot'
import { flag, int, listOf, maybe, text } from '../../core/utils/models'
import { encoded } from '../network/base_api_service'
import { FieldListValueItem, IdStore, MoneyResponse, RecordActions } from './record_values'
import { RecordsRepository } from './records_repository'

export type CompanyResponse = v.InferOutput<typeof CompanyResponse>
const CompanyResponse = v.object({ id: int, name: text, industry: maybe(IdStore) })

export type CompanyDetailsResponse = v.InferOutput<typeof CompanyDetailsResponse>
export const CompanyDetailsResponse = v.object({
  id: int,
  name: text,
  website: text,
  industry: maybe(IdStore),
  annualRevenue: maybe(MoneyResponse),
  businessType: maybe(IdStore),
  numberOfEmployees: maybe(IdStore),
  emails: listOf(FieldListValueItem),
  phoneNumbers: listOf(FieldListValueItem),
  timezone: maybe(IdStore),
  dnd: flag,
  address: text,
  city: text,
  state: text,
  zipcode: text,
  country: maybe(IdStore),
  facebook: text,
  twitter: text,
  linkedIn: text,
  recordActions: maybe(RecordActions),
  createdAt: maybe(v.string()),
  createdBy: maybe(IdStore),
  updatedAt: maybe(v.string()),
  updatedBy: maybe(IdStore),
})

export class CompaniesRepository extends RecordsRepository<CompanyResponse> {
  constructor() {
    super('company', CompanyResponse, ['name', 'industry'])
  }

  getLogo(id: number): Promise<Blob> {
    return this.sendRaw('GET', encoded`companies/${id}/logo`)
  }
}
