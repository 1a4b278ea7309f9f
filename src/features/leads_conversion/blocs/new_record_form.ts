import * as v from 'valibot'
import type { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import type { StandardPicklistsBloc } from '../../../common/blocs/standard_picklists_bloc'
import type { TenantBloc } from '../../../common/blocs/tenant_bloc'
import type { PreviewKind } from '../../../common/entity_preview/entity_preview_layout'
import { EntityFormBloc } from '../../../common/form/entity_form_bloc'
import { listOf } from '../../../core/utils/models'
import type { LayoutSection } from '../../../data/records/layout'
import { LeadsRepository } from '../../../data/records/leads_repository'
import { IdStore } from '../../../data/records/record_values'
import type { Entity } from '../../../data/records/records_repository'
import { makeRecordFromLead } from '../data/lead_mapping'

/** The app-wide holders that the form of a new record depends on. */
export interface Sources {
  permissions: PermissionsBloc
  picklists: StandardPicklistsBloc
  tenant: TenantBloc
}

const Products = v.object({ products: listOf(IdStore) })

/** The form of a record that a lead becomes. It starts with what the lead tells, and keeps what is typed while other tabs are on show. */
export class NewRecordForm extends EntityFormBloc {
  constructor(kind: PreviewKind, lead: Entity, { permissions, picklists, tenant }: Sources) {
    let layout: Promise<LayoutSection[]>
    super(kind, {
      mayChangeOwner: async () => permissions.hasUpdateAccess(kind),
      async getPreset() {
        await Promise.all([picklists.getStandardPicklists(), tenant.getTenantDetails()])
        for (const { state } of [picklists, tenant]) if (state.kind === 'Error') throw state.error
        const currencies = { onOffer: picklists.data?.CURRENCY ?? [], ofAccount: tenant.data?.currency ?? '' }
        return makeRecordFromLead(lead, await layout, kind, currencies)
      },
      conversion: {
        getLayout() {
          layout = new LeadsRepository().getConversionLayout(kind, 'new')
          return layout
        },
        products: v.parse(Products, lead).products,
      },
    })
  }

  override start(): void {
    if (this.state.kind === 'Default') this.getForm()
  }

  isComplete(): boolean {
    const { wrong } = this.progress.state
    if (this.state.kind !== 'Success') return false
    const shown = this.state.data.sections.flatMap(({ fields }) => fields)
    return shown.length > 0 && !wrong.length
  }

  /** Shows all fields if a wrong one is hidden, or if none is shown. */
  showIncomplete(): void {
    if (this.state.kind !== 'Success') return
    const shown = this.state.data.sections.flatMap(({ fields }) => fields)
    const { wrong } = this.progress.state
    if (!shown.length || !wrong.every((field) => shown.includes(field))) this.showAllFields()
  }
}
