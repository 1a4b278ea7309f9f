import * as v from 'valibot'
import type { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import type { UserBloc } from '../../../common/blocs/user_bloc'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { toEntityType } from '../../../data/records/entity_type'
import { ConversionDetails, LeadsRepository } from '../../../data/records/leads_repository'
import type { Entity } from '../../../data/records/records_repository'

interface Sources {
  changes: RecordChangesBloc
  user: UserBloc
}

/** Leads that may have been converted, though no reply says so. The next try looks the lead up first. */
const uncertain = new Set<number>()

/** Converts a lead, once: where a reply is lost, the lead itself tells what came of it. */
export class LeadConversionBloc extends RequestBloc<ConversionDetails> {
  readonly #repository = new LeadsRepository()

  constructor(
    private readonly leadId: number,
    private readonly sources: Sources,
  ) {
    super()
  }

  /** Takes what is to become of the lead, and by default nothing. Once it is converted, nothing more is done. */
  convertLead(getConversion: () => Promise<Entity> = async () => ({})): Promise<void> {
    return this.requestOnce(async () => this.#convert(await getConversion()))
  }

  async #convert(conversion: Entity): Promise<ConversionDetails> {
    const details =
      (uncertain.has(this.leadId) && (await this.#findConversion())) || (await this.#send(conversion))
    const { changes } = this.sources
    changes.announce({ kind: 'lead', id: this.leadId })
    for (const { entityType, entityId } of details.conversionDetails)
      changes.announce({ kind: toEntityType(entityType), id: entityId })
    return details
  }

  async #send(conversion: Entity): Promise<ConversionDetails> {
    uncertain.add(this.leadId)
    try {
      const details = await this.#repository.convertLead(this.leadId, conversion)
      uncertain.delete(this.leadId)
      return details
    } catch (error) {
      const details = await this.#findConversion().catch(() => undefined)
      if (details) return details
      // Somebody else may have changed the lead.
      this.sources.changes.announce({ kind: 'lead', id: this.leadId })
      throw error
    }
  }

  /** What the lead became, if it was this user who converted it. */
  async #findConversion(): Promise<ConversionDetails | undefined> {
    const { user } = this.sources
    const [lead] = await Promise.all([this.#repository.getDetails(this.leadId), user.getUserData()])
    uncertain.delete(this.leadId)
    const details = v.parse(ConversionDetails, lead)
    const isOwn = details.convertedBy !== undefined && details.convertedBy === user.getUserId()
    return isOwn ? details : undefined
  }
}
