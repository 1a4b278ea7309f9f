import type { ReactNode } from 'react'
import type { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { CircularBoxedText } from '../../../common/custom_widgets/circular_boxed_text'
import { EntityRow } from '../../../common/custom_widgets/entity_row'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { navigator } from '../../../core/navigation/navigator'
import { getPersonInitials, getPersonName } from '../../../core/utils/strings'
import { type LeadContent, LeadsRepository } from '../../../data/records/leads_repository'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'

export default function LeadsListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={LEADS} menu={menu} />
}

interface LeadsListItem {
  id: number
  firstName: string
  lastName: string
  ownerName: string
  companyName: string
  stageName: string
}

const LEADS: Listing<LeadContent, LeadsListItem> = {
  kind: 'lead',
  repository: new LeadsRepository(),
  hasSmartLists: true,
  searchHint: S.leadsListing_searchBottomSheet_hint,
  toRow: ({ id, firstName, lastName, companyName, ownerId, pipelineStage }, metaData) => ({
    id,
    firstName,
    lastName,
    ownerName: nameOf(metaData, 'ownerId', ownerId) ?? '',
    companyName,
    stageName: nameOf(metaData, 'pipelineStage', pipelineStage) ?? '',
  }),
  getRowName: (lead) => getPersonName(lead) || `#${lead.id}`,
  drawRow: drawLead,
  screen: 'home/lead_details',
  add: () => navigator.open('home/entity_form', { kind: 'lead' }),
}

function drawLead(lead: LeadsListItem, columns: EntityColumnsBloc) {
  const { id, ownerName, companyName, stageName } = lead
  return (
    <EntityRow
      mark={<CircularBoxedText text={getPersonInitials(lead)} />}
      caption={stageName}
      name={getPersonName(lead)}
      id={id}
      columns={columns}
      lines={[
        { column: 'companyName', value: companyName },
        { column: 'ownerId', value: ownerName },
      ]}
    />
  )
}
