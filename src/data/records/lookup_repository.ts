import * as v from 'valibot'
import { int, listOf, text } from '../../core/utils/models'
import { getPersonName } from '../../core/utils/strings'
import { BaseApiService, encoded } from '../network/base_api_service'
import { pluralOf } from './entity_type'

/** One option of a look-up. */
export type LookupContent = v.InferOutput<typeof LookupContent>
const LookupContent = v.object({ id: int, name: text })

const LookupResponse = v.object({ content: listOf(LookupContent) })
const LookupEntityResponse = v.object({ name: text, firstName: text, lastName: text })

/** Finds records to refer to. Where, the service publishes with each field. */
export class LookupRepository extends BaseApiService {
  /** The address ends in the query key that takes the text. */
  async getLookupContent(lookupUrl: string, searched: string): Promise<LookupContent[]> {
    const { content } = await this.send('GET', lookupUrl + encodeURIComponent(searched), {
      reply: LookupResponse,
    })
    return content
  }

  /** The name of one record, of whatever kind. */
  async getLookupName(entity: string, id: number): Promise<string> {
    const path = encoded`${pluralOf(entity)}/${id}`
    const { name, ...person } = await this.send('GET', path, { reply: LookupEntityResponse })
    return name || getPersonName(person)
  }
}
