import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { FaultKeeper } from '../../core/utils/fault_keeper'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { type RecordChange, RecordChangesBloc } from '../blocs/record_changes_bloc'
import { showFailure } from '../common_error_handler'
import { PagedList } from '../custom_widgets/paged_list'
import { PullToRefresh } from '../custom_widgets/pull_to_refresh'
import { FiltersBar } from './filters_bar'
import type { Listing } from './listing'
import { ListingAppBar } from './listing_app_bar'
import { ListingBloc } from './listing_bloc'
import { ListingLoader } from './listing_loader'
import { NoRecords } from './no_records'
import { ApplyFiltersBloc, ApplySearchBloc, ApplySortBloc, SmartFiltersBloc } from './query_blocs'
import styles from './record_listing.module.css'

interface Props<Content, Row extends { id: number }> {
  listing: Listing<Content, Row>
  /** Opens the drawer from the corner of the app bar. */
  menu: ReactNode
}

/** The listing of one record kind with all that belongs to it: its bar above, its rows, its filters below. */
export function RecordListing<Content, Row extends { id: number }>({ listing, menu }: Props<Content, Row>) {
  function blocs() {
    const filters = new ApplyFiltersBloc(listing.hasSmartLists ? listing.kind : undefined)
    const sort = new ApplySortBloc(listing.firstSort)
    const searched = new ApplySearchBloc()
    return [
      filters,
      sort,
      searched,
      new ListingBloc(listing, filters, sort, searched),
      new EntityColumnsBloc(listing.repository),
      new SmartFiltersBloc(listing.kind),
    ]
  }
  return (
    <Provide blocs={blocs}>
      <main className={styles.listing}>
        <ListingAppBar kind={listing.kind} hasSmartLists={listing.hasSmartLists} menu={menu} />
        <Rows listing={listing} />
      </main>
    </Provide>
  )
}

function Rows<Content, Row extends { id: number }>({ listing }: { listing: Listing<Content, Row> }) {
  const rows = useBloc<ListingBloc<Content, Row>>(ListingBloc)
  const columns = useBloc(EntityColumnsBloc)
  const labels = useBloc(EntityLabelsBloc)
  const changes = useBloc(RecordChangesBloc)
  const searched = useBlocState(useBloc(ApplySearchBloc))
  const scroller = useRef<HTMLDivElement>(null)
  const [isRefreshing, setRefreshing] = useState(false)
  useBlocState(labels)
  useBlocState(columns)
  const { kind } = listing

  async function refresh() {
    setRefreshing(true)
    try {
      await Promise.all([rows.refresh(), columns.getColumns(), labels.getLabels()])
    } catch (error) {
      showFailure(error)
    } finally {
      setRefreshing(false)
    }
  }

  const followChange = useEffectEvent((change?: RecordChange) => {
    if (change?.kind !== kind) return
    // Changed records come first.
    scroller.current?.scrollTo({ top: 0 })
    rows.refresh().catch(showFailure)
  })
  useEffect(() => changes.listen(followChange), [changes])

  return (
    <div className={styles.content}>
      {searched && <p className={styles.searched}>{S.homeScreen_search_results_label(searched)}</p>}
      <PullToRefresh scroller={scroller} isRefreshing={isRefreshing} onPulled={refresh} />
      <PagedList
        bloc={rows}
        label={labels.getLabelPlural(kind)}
        scroller={scroller}
        loader={<ListingLoader />}
        empty={<NoRecords kind={kind} />}
      >
        {(row) => (
          <FaultKeeper
            key={row.id}
            fallback={
              <ListItem name={`#${row.id}`} onOpened={() => listing.open(row)}>
                {S.app_error_unknown}
              </ListItem>
            }
          >
            <RecordItem row={row} listing={listing} columns={columns} />
          </FaultKeeper>
        )}
      </PagedList>
      <FiltersBar listing={listing} scroller={scroller} onAdd={() => listing.add()} />
    </div>
  )
}

interface RecordItemProps<Content, Row extends { id: number }> {
  row: Row
  listing: Listing<Content, Row>
  columns: EntityColumnsBloc
}

function RecordItem<Content, Row extends { id: number }>(props: RecordItemProps<Content, Row>) {
  const { row, listing, columns } = props
  return (
    <ListItem name={listing.getRowName(row)} onOpened={() => listing.open(row)}>
      {listing.drawRow(row, columns)}
    </ListItem>
  )
}

interface ItemProps {
  name: string
  onOpened: () => void
  children: ReactNode
}

function ListItem({ name, onOpened, children }: ItemProps) {
  return (
    <article aria-label={name}>
      <button type="button" className={styles.row} onClick={onOpened}>
        {children}
      </button>
    </article>
  )
}
