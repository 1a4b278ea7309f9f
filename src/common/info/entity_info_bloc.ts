import { RequestBloc } from '../../core/bloc/request_bloc'
import type { LayoutSection } from '../../data/records/layout'
import type { RecordKind } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import type { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'

/** The sections and fields of a kind's info page. */
export class EntityInfoBloc extends RequestBloc<LayoutSection[]> {
  constructor(
    private readonly kind: RecordKind,
    private readonly picklists: StandardPicklistsBloc,
  ) {
    super()
  }

  override start(): void {
    this.getInfo()
    // Nearly every layout has amounts, which need the names of their currencies.
    this.picklists.getStandardPicklists()
  }

  getInfo(): Promise<void> {
    return this.request(() => repositoryOf(this.kind).getEditLayout())
  }
}
