import type { ReactNode } from 'react'
import { drawAmount } from '../../../common/custom_widgets/amount'
import { CircularBoxedText } from '../../../common/custom_widgets/circular_boxed_text'
import { EntityRow } from '../../../common/custom_widgets/entity_row'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { navigator } from '../../../core/navigation/navigator'
import { formatDate } from '../../../core/utils/dates'
import { getInitials } from '../../../core/utils/strings'
import { type DealResponse, DealsRepository } from '../../../data/records/deals_repository'
import { S } from '../../../texts/l10n'

export default function DealsListing({ menu }: { menu: ReactNode }) {
  return <RecordListing listing={DEALS} menu={menu} />
}

const DEALS: Listing<DealResponse, DealResponse> = {
  kind: 'deal',
  repository: new DealsRepository(),
  hasSmartLists: true,
  searchHint: S.dealsListing_searchBottomSheet_hint,
  toRow: (deal) => deal,
  getRowName: ({ id, name }) => name || `#${id}`,
  lines: 6,
  drawRow: ({ id, name, pipelineStage, company, product, estimatedValue, estimatedClosureOn }, columns) => (
    <EntityRow
      mark={<CircularBoxedText text={getInitials(name)} />}
      caption={pipelineStage?.name}
      name={name}
      id={id}
      columns={columns}
      lines={[
        { column: 'company', value: company?.name },
        { column: 'product', value: product?.name },
        {
          column: 'estimatedValue',
          value: drawAmount(estimatedValue),
          look: 'strong',
        },
        { column: 'estimatedClosureOn', value: formatDate(estimatedClosureOn, 'dd MMM yyyy'), look: 'faint' },
      ]}
    />
  ),
  screen: 'home/deal_details',
  add: () => navigator.open('home/entity_form', { kind: 'deal' }),
}
