import type { ReactNode } from 'react'
import { LEADS, type LeadsListItem } from '../../../common/listing/leads'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { navigator } from '../../../core/navigation/navigator'
import type { LeadContent } from '../../../data/records/leads_repository'
import { S } from '../../../texts/l10n'

export default function LeadsListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={LISTING} menu={menu} />
}

const LISTING: Listing<LeadContent, LeadsListItem> = {
  ...LEADS,
  hasSmartLists: true,
  searchHint: S.leadsListing_searchBottomSheet_hint,
  add: () => navigator.open('home/entity_form', { kind: 'lead' }),
}
