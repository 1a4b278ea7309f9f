import * as z from 'zod/mini'
import { flag, listOf, text } from '../../core/utils/json'
import { encoded } from '../network/base_api_service'
import { FieldListValueItem, IdStore, MoneyResponse, RecordActions } from './record_values'
import { RecordsRepository } from './records_repository'

export type CompanyResponse = z.output<typeof CompanyResponse>
const CompanyResponse = z.object({ id: z.int(), name: text, industry: z.optional(IdStore) })

export type CompanyDetailsResponse = z.output<typeof CompanyDetailsResponse>
export const CompanyDetailsResponse = z.object({
  id: z.int(),
  name: text,
  website: text,
  industry: z.optional(IdStore),
  annualRevenue: z.optional(MoneyResponse),
  businessType: z.optional(IdStore),
  numberOfEmployees: z.optional(IdStore),
  emails: listOf(FieldListValueItem),
  phoneNumbers: listOf(FieldListValueItem),
  timezone: z.optional(IdStore),
  dnd: flag,
  address: text,
  city: text,
  state: text,
  zipcode: text,
  country: z.optional(IdStore),
  facebook: text,
  twitter: text,
  linkedIn: text,
  recordActions: z.optional(RecordActions),
  createdAt: z.optional(z.string()),
  createdBy: z.optional(IdStore),
  updatedAt: z.optional(z.string()),
  updatedBy: z.optional(IdStore),
})

export class CompaniesRepository extends RecordsRepository<typeof CompanyResponse> {
  constructor() {
    super('company', CompanyResponse, ['name', 'industry'])
  }

  async getLogo(id: number): Promise<Blob> {
    const reply = await this.sendRaw('GET', encoded`companies/${id}/logo`)
    return reply.blob()
  }
}
