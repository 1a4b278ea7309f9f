import { useMemo, useState } from 'react'
import nothingThere from '../../../assets/images/art_blank_slate_list_neutral.svg'
import { type Find, Provide, useBloc } from '../../core/bloc/provide'
import { formatDate } from '../../core/utils/dates'
import { getInitials } from '../../core/utils/strings'
import { type DealResponse, DealsRepository } from '../../data/records/deals_repository'
import type { JsonRule } from '../../data/records/search'
import { S } from '../../texts/l10n'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { Amount } from '../custom_widgets/amount'
import { BlankSlate } from '../custom_widgets/blank_slate'
import { CircularBoxedText } from '../custom_widgets/circular_boxed_text'
import { EntityRow } from '../custom_widgets/entity_row'
import { Toggle } from '../custom_widgets/fields/toggle'
import { RecordDetailsBloc } from '../details/record_details_bloc'
import { fieldRule } from '../listing/json_rules'
import type { RecordList } from '../listing/listing'
import { AssociatedRecords } from './associated_records'
import styles from './associated_records.module.css'
import { type DealGroup, LOST, OPEN, WON } from './deal_groups'
import { DealTabs } from './deal_tabs'
import { EstimatedValuesBloc } from './estimated_values_bloc'

/** The deals of the contact or company whose page this is part of. */
export default function AssociatedDeals() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const [group, setGroup] = useState(OPEN)
  const [isWithPipeline, setWithPipeline] = useState(true)
  const entityType = kind === 'contact' ? 'contact' : 'company'
  const list = useMemo(() => {
    const field = entityType === 'contact' ? 'associatedContacts' : 'company'
    return { ...DEALS, alwaysRule: [fieldRule(field, 'long', 'equal', id), getRule(group, isWithPipeline)] }
  }, [entityType, id, group, isWithPipeline])

  const getTotals = (find: Find) => {
    const sources = {
      changes: find(RecordChangesBloc),
      picklists: find(StandardPicklistsBloc),
      user: find(UserBloc),
    }
    return new EstimatedValuesBloc(
      { entityType, entityId: id, dealsWithoutPipeline: !isWithPipeline },
      sources,
    )
  }
  return (
    <Provide per={isWithPipeline} blocs={(find) => [getTotals(find)]}>
      <AssociatedRecords
        list={list}
        getTitle={() => S.contactDetailsScreen_button_deals}
        empty={<BlankSlate image={nothingThere} title={S.associatedDeals_label_noDealsYet} />}
      >
        {(rows) => (
          <DealTabs selected={group} onSelected={setGroup}>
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
    </Provide>
  )
}

function getRule(group: DealGroup, isWithPipeline: boolean): JsonRule {
  const isOpenWithout = group === OPEN && !isWithPipeline
  const closed = [...WON.forecastingTypes, ...LOST.forecastingTypes]
  // Deals without a pipeline are open, but have no forecasting type.
  return isOpenWithout
    ? fieldRule('forecastingType', 'string', 'not_in', closed)
    : fieldRule('forecastingType', 'string', 'in', group.forecastingTypes)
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
          value: estimatedValue && <Amount money={estimatedValue} />,
          look: 'strong',
        },
      ]}
    />
  )
}
