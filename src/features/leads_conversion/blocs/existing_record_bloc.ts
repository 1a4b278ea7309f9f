import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { type InfoItemResponse, itemsOf } from '../../../data/records/layout'
import { LeadsRepository } from '../../../data/records/leads_repository'

/** The field in which an existing record is looked up. The service publishes it in a layout of its own. */
export class ExistingRecordBloc extends RequestBloc<InfoItemResponse> {
  constructor(private readonly kind: PreviewKind) {
    super()
  }

  override start(): void {
    this.getField()
  }

  getField(): Promise<void> {
    return this.requestOnce(async () => {
      const layout = await new LeadsRepository().getConversionLayout(this.kind, 'existing')
      const field = layout.flatMap(itemsOf).find(({ internalName }) => internalName === this.kind)
      if (!field) throw new Error(`The layout has no field for the ${this.kind}`)
      return field
    })
  }
}
