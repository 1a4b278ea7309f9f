import { getPersonInitials, getPersonName } from '../../core/utils/strings'
import { type LeadContent, LeadsRepository } from '../../data/records/leads_repository'
import { nameOf } from '../../data/records/record_values'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import { EntityRow } from '../custom_widgets/entity_row'
import type { RecordList } from './listing'

export interface LeadsListItem {
  id: number
  firstName: string
  lastName: string
  ownerName: string
  companyName: string
  stageName: string
}

/** Leads as every list shows them. */
export const LEADS: RecordList<LeadContent, LeadsListItem> = {
  kind: 'lead',
  repository: new LeadsRepository(),
  toRow: ({ id, firstName, lastName, companyName, ownerId, pipelineStage }, metaData) => ({
    id,
    firstName,
    lastName,
    ownerName: nameOf(metaData, 'ownerId', ownerId) ?? '',
    companyName,
    stageName: nameOf(metaData, 'pipelineStage', pipelineStage) ?? '',
  }),
  getRowName: (lead) => getPersonName(lead) || `#${lead.id}`,
  getInitials: getPersonInitials,
  drawRow: drawLead,
  screen: 'home/lead_details',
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
