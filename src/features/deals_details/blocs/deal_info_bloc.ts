import * as v from 'valibot'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { ApiException, ContentNotFoundException } from '../../../data/network/exceptions'
import { CompaniesRepository, CompanyDetailsResponse } from '../../../data/records/companies_repository'
import { DealsRepository } from '../../../data/records/deals_repository'
import type { LayoutSection } from '../../../data/records/layout'
import { type ProductDetailsResponse, ProductsRepository } from '../../../data/records/products_repository'
import { referenceIn } from '../../../data/records/record_values'

interface DealInfo {
  layout: readonly LayoutSection[]
  company?: CompanyDetailsResponse
  product?: ProductDetailsResponse
}

/** Whatever the info page of a deal shows that the deal itself doesn't hold. */
export class DealInfoBloc extends RequestBloc<DealInfo> {
  constructor(
    private readonly companyId?: number,
    private readonly productId?: number,
  ) {
    super()
  }

  override start(): void {
    this.getInfo()
  }

  getInfo(): Promise<void> {
    return this.request(async () => {
      const [layout, company, product] = await Promise.all([
        new DealsRepository().getEditLayout(),
        unlessRefused(this.companyId, getCompany),
        unlessRefused(this.productId, getProduct),
      ])
      return { layout, company, product }
    })
  }
}

async function getCompany(id: number): Promise<CompanyDetailsResponse> {
  const company = await new CompaniesRepository().getDetails(id)
  return { ...v.parse(CompanyDetailsResponse, company), industry: referenceIn(company, 'industry') }
}

const getProduct = async (id: number) => (await new ProductsRepository().getProductDetails([id]))[0]

/** The user may see a deal, but not its company: the rest of the page is there all the same. */
async function unlessRefused<Found>(id: number | undefined, get: (id: number) => Promise<Found>) {
  if (id === undefined) return undefined
  try {
    return await get(id)
  } catch (error) {
    const isRefused =
      error instanceof ContentNotFoundException || (error instanceof ApiException && error.status === 403)
    if (isRefused) return undefined
    throw error
  }
}
