import type { ReactNode } from 'react'
import { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { CircularBoxedText } from '../../../common/custom_widgets/circular_boxed_text'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { type LeadContent, LeadsRepository } from '../../../data/records/leads_repository'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../generated/l10n'
import styles from './leads_listing.module.css'

export default function LeadsListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={LEADS} menu={menu} />
}

interface LeadsListItem {
  id: number
  name: string
  initials: string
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
    name: `${firstName} ${lastName}`.trim(),
    initials: [firstName, lastName].flatMap((name) => [...name].slice(0, 1)).join(''),
    ownerName: nameOf(metaData, 'ownerId', ownerId) ?? '',
    companyName,
    stageName: nameOf(metaData, 'pipelineStage', pipelineStage) ?? '',
  }),
  Item: ListItemLead,
  open: ({ id }) => navigator.open('home/lead_details', { id }),
  add: () => navigator.open('home/lead_form'),
}

function ListItemLead({ id, name, initials, ownerName, companyName, stageName }: LeadsListItem) {
  const columns = useBloc(EntityColumnsBloc)
  useBlocState(columns)
  return (
    <div className={styles.lead}>
      <div className={styles.stage}>
        <CircularBoxedText text={initials} />
        {stageName}
      </div>
      <div className={styles.lines}>
        <strong>{name}</strong>
        <p>#{id}</p>
        {companyName && <p>{withHeader(columns.getColumnHeader('companyName'), companyName)}</p>}
        {ownerName && <p>{withHeader(columns.getColumnHeader('ownerId'), ownerName)}</p>}
      </div>
    </div>
  )
}

const withHeader = (header: string, value: string) => (header ? `${header}: ${value}` : value)
