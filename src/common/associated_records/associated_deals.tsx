import { useMemo, useState } from 'react'
import nothingThere from '../../../assets/images/art_blank_slate_list_neutral.svg'
import { useBloc } from '../../core/bloc/provide'
import { formatDate } from '../../core/utils/dates'
import { getInitials } from '../../core/utils/strings'
import { type DealResponse, DealsRepository } from '../../data/records/deals_repository'
import type { JsonRule } from '../../data/records/search'
import { S } from '../../texts/l10n'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { drawAmount } from '../custom_widgets/amount'
import { BlankSlate } from '../custom_widgets/blank_slate'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import { EntityRow } from '../custom_widgets/entity_row'
import { Toggle } from '../custom_widgets/fields/toggle'
import { fieldRule } from '../listing/json_rules'
import type { RecordList } from '../listing/listing'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { AssociatedRecords } from './associated_records'
import styles from './associated_records.module.css'
import { type DealGroup, LOST, OPEN, WON } from './deal_groups'
import { DealTabs } from './deal_tabs'

/** The deals of the contact or company whose page this is part of. */
export default function AssociatedDeals() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const [group, setGroup] = useState(OPEN)
  const [isWithPipeline, setWithPipeline] = useState(true)
  const list = useMemo(() => {
    const ofRecord = fieldRule(kind === 'contact' ? 'associatedContacts' : 'company', 'long', 'equal', id)
    return { ...DEALS, alwaysRule: [ofRecord, getRule(group, isWithPipeline)] }
  }, [kind, id, group, isWithPipeline])
  return (
    <AssociatedRecords
      list={list}
      getTitle={() => S.contactDetailsScreen_button_deals}
      empty={<BlankSlate image={nothingThere} title={S.associatedDeals_label_noDealsYet} />}
    >
      {(rows) => (
        <DealTabs selected={group} onSelected={setGroup} isWithPipeline={isWithPipeline}>
          {group === OPEN && (
            <div className={styles.switch}>
              <Toggle
                label={S.associatedDeals_label_dealsWithPipeline}
                value={isWithPipeline}
                onChanged={setWithPipeline}
              />
            </div>
          )}
          {rows}
        </DealTabs>
      )}
    </AssociatedRecords>
  )
}

/** Deals without a pipeline have no forecasting type: they are found among those that are not closed. */
function getRule(group: DealGroup, isWithPipeline: boolean): JsonRule {
  if (group !== OPEN || isWithPipeline)
    return fieldRule('forecastingType', 'string', 'in', group.forecastingTypes)
  const closed = [WON, LOST].flatMap(({ forecastingTypes }) => forecastingTypes)
  return fieldRule('forecastingType', 'string', 'not_in', closed)
}

const repository = new DealsRepository()

const DEALS: RecordList<DealResponse, DealResponse> = {
  kind: 'deal',
  repository: {
    getColumnsLayout: () => repository.getColumnsLayout(),
    search: (query) => repository.getAssociatedDeals(query),
  },
  toRow: (deal) => deal,
  getRowName: ({ id, name }) => name || `#${id}`,
  lines: 5,
  drawRow: drawDeal,
  screen: 'home/deal_details',
}

function drawDeal(deal: DealResponse, columns: EntityColumnsBloc) {
  const { name, pipelineStage, ownedBy, estimatedClosureOn, product, estimatedValue } = deal
  return (
    <EntityRow
      mark={<CircularBoxedText text={getInitials(name)} />}
      caption={pipelineStage?.name}
      name={name}
      columns={columns}
      lines={[
        { column: 'ownedBy', value: ownedBy?.name },
        { column: 'estimatedClosureOn', value: formatDate(estimatedClosureOn, 'dd MMM yyyy') },
        { column: 'product', value: product?.name },
        {
          column: 'estimatedValue',
          value: drawAmount(estimatedValue),
          look: 'strong',
        },
      ]}
    />
  )
}
