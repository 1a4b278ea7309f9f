import { Tabs } from '@base-ui/react/tabs'
import type { CSSProperties, ReactNode } from 'react'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { DealsRepository } from '../../data/records/deals_repository'
import { drawAmount } from '../custom_widgets/amount'
import { LoadAgain } from '../custom_widgets/load_again'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { type DealGroup, LOST, OPEN, WON } from './deal_groups'
import styles from './deal_tabs.module.css'
import { EstimatedValuesBloc } from './estimated_values_bloc'

const repository = new DealsRepository()

interface Props {
  selected: DealGroup
  onSelected: (group: DealGroup) => void
  /** Leaves deals without a pipeline out of the totals. */
  isWithPipeline: boolean
  /** Belongs to the selected group. */
  children: ReactNode
}

/** A card for each group of deals: how many there are, and what they are worth. */
export function DealTabs(props: Props) {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const { isWithPipeline } = props
  const deals = { entityType: kind === 'contact' ? kind : 'company', entityId: id } as const
  const groups = { dealsWithoutPipeline: !isWithPipeline }
  return (
    <Provide
      per={isWithPipeline}
      blocs={(find) => [
        new EstimatedValuesBloc(find, (baseCurrencyId) =>
          repository.getEstimatedValues({ ...deals, baseCurrencyId }, groups),
        ),
      ]}
    >
      <Cards {...props} />
    </Provide>
  )
}

function Cards({ selected, onSelected, children }: Props) {
  const totals = useBloc(EstimatedValuesBloc)
  const outcome = useBlocState(totals)
  return (
    <Tabs.Root value={selected} onValueChange={onSelected}>
      <div>
        <Tabs.List className={styles.cards} style={{ '--color': selected.color } as CSSProperties}>
          {[OPEN, WON, LOST].map((group) => (
            <DealCard key={group.title} group={group} />
          ))}
        </Tabs.List>
        {outcome.kind === 'Error' && (
          <LoadAgain error={outcome.error} onPressed={() => totals.getEstimatedValues()} />
        )}
      </div>
      <Tabs.Panel value={selected} tabIndex={-1}>
        {children}
      </Tabs.Panel>
    </Tabs.Root>
  )
}

function DealCard({ group }: { group: DealGroup }) {
  const total = useBloc(EstimatedValuesBloc).getTotal(group.forecastingTypes)
  return (
    <Tabs.Tab value={group} className={styles.card}>
      <span>{group.title}</span>
      <span className={styles.number}>{total && String(total.numberOfDeals).padStart(2, '0')}</span>
      <span className={styles.amount}>{drawAmount(total?.value)}</span>
    </Tabs.Tab>
  )
}
