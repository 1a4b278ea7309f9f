import * as v from 'valibot'
import { finiteNumber, int, maybe, replyListOf, text } from '../../core/utils/models'
import { BaseApiService } from '../network/base_api_service'

export type ProductDetailsResponse = v.InferOutput<typeof ProductDetailsResponse>
const ProductDetailsResponse = v.object({
  id: int,
  name: text,
  price: maybe(
    v.object({
      currency: maybe(v.object({ id: maybe(int), code: text })),
      value: maybe(finiteNumber),
    }),
  ),
  description: text,
})

export class ProductsRepository extends BaseApiService {
  getProductDetails(ids: readonly number[]) {
    // `query` would encode the commas, and the service may not read them then.
    return this.send('GET', `products/?id=${ids.join()}`, { reply: replyListOf(ProductDetailsResponse) })
  }
}
