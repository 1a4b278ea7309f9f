import { BaseApiService, encoded } from '../network/base_api_service'

export class CompaniesApiService extends BaseApiService {
  async getLogo(companyId: number): Promise<Blob> {
    const reply = await this.sendRaw('GET', encoded`companies/${companyId}/logo`)
    return reply.blob()
  }
}
