import { type ReactNode, useRef } from 'react'
import { type Find, Provide, useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { same } from '../../core/utils/same'
import { defaultSortParam } from '../../data/records/search'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc, SharedColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { PullToRefresh } from '../custom_widgets/pull_to_refresh'
import { ListingMenu } from '../market_place/listing_menu'
import { FiltersBar } from './filters_bar'
import type { Listing } from './listing'
import { ListingAppBar } from './listing_app_bar'
import { ListingBloc } from './listing_bloc'
import { NoRecords } from './no_records'
import { ApplyFiltersBloc, ApplySearchBloc, ApplySortBloc, SmartFiltersBloc } from './query_blocs'
import styles from './record_listing.module.css'
import { RecordRows } from './record_rows'
import { useFollowChanges } from './use_follow_changes'

interface Props<Content, Row extends { id: number }> {
  listing: Listing<Content, Row>
  /** Opens the drawer from the corner of the app bar. */
  menu: ReactNode
}

/** The listing of one record kind with all that belongs to it: its bar above, its rows, its filters below. */
export function RecordListing<Content, Row extends { id: number }>({ listing, menu }: Props<Content, Row>) {
  function blocs(find: Find) {
    const filters = new ApplyFiltersBloc(listing.hasSmartLists ? listing.kind : undefined)
    const sort = new ApplySortBloc(listing.firstSort)
    const searched = new ApplySearchBloc()
    return [
      filters,
      sort,
      searched,
      new ListingBloc(listing, filters, sort, searched, find(PermissionsBloc)),
      find(SharedColumnsBloc).getColumnsOf(listing.kind, listing.repository),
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
  const labels = useWatched(EntityLabelsBloc)
  const sort = useBloc(ApplySortBloc)
  const searched = useBlocState(useBloc(ApplySearchBloc))
  const scroller = useRef<HTMLDivElement>(null)
  const { kind } = listing

  useFollowChanges({
    kind,
    rows,
    scroller,
    comesFirst: (change) => change.kind === kind && same(sort.state, defaultSortParam),
  })

  function findRecord(target: Element) {
    const pressed = target.closest<HTMLElement>('[data-id]')?.dataset.id
    const row = rows.state.rows.find(({ id }) => String(id) === pressed)
    return row && { kind, id: row.id, name: listing.getRowName(row) }
  }

  return (
    <div className={styles.content}>
      {searched && <p className={styles.searched}>{S.homeScreen_search_results_label(searched)}</p>}
      <PullToRefresh
        scroller={scroller}
        refresh={() => Promise.all([rows.refresh(), columns.getColumns(), labels.getLabels()])}
      />
      <RecordRows
        list={listing}
        rows={rows}
        label={labels.getLabelPlural(kind)}
        scroller={scroller}
        empty={<NoRecords kind={kind} />}
      />
      <ListingMenu scroller={scroller} findRecord={findRecord} />
      <FiltersBar listing={listing} scroller={scroller} onAdd={() => listing.add()} />
    </div>
  )
}
