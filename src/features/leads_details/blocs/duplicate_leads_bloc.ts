import type { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { LEADS, type LeadsListItem } from '../../../common/listing/leads'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { UiState } from '../../../core/bloc/states_events'
import { LeadsRepository } from '../../../data/records/leads_repository'

/** The other leads that may be the same person. There are none until the service names them. */
export class DuplicateLeadsBloc extends RequestBloc<readonly LeadsListItem[]> {
  readonly #repository = new LeadsRepository()

  constructor(
    private readonly leadId: number,
    private readonly changes: RecordChangesBloc,
  ) {
    super()
    this.emit(UiState.Success([]))
  }

  override start(): void {
    const last = this.changes.state
    this.follow(this.changes, (change) => {
      if (change === last || change?.kind === 'lead') this.#getDuplicateLeads()
    })
    this.follow(this.changes.found, (change) => change?.kind === 'lead' && this.#getDuplicateLeads())
  }

  #getDuplicateLeads(): Promise<void> {
    return this.refresh(async () => {
      const { records, metaData } = await this.#repository.getDuplicateLeads(this.leadId)
      return records.map((lead) => LEADS.toRow(lead, metaData))
    })
  }
}
