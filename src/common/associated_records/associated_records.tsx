import { type ReactNode, useContext } from 'react'
import { Provide, useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { SharedColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import type { RecordList } from '../listing/listing'
import { RecordListBloc } from '../listing/listing_bloc'
import { RecordRows } from '../listing/record_rows'
import { useFollowChanges } from '../listing/use_follow_changes'
import { EntityDetailsNavigationBloc } from '../record/entity_details_navigation_bloc'
import { PageScroller } from '../record/page_scroller'
import { TitledPane } from '../record/titled_pane'
import styles from './associated_records.module.css'

interface Props<Content, Row extends { id: number }> {
  /** Another one brings new rows, so it must stay the same as long as these do. */
  list: RecordList<Content, Row>
  /** Gets the number of records once that is known. */
  getTitle: (total?: number) => string
  /** Stands in place of the rows when there are none. */
  empty: ReactNode
  /** Puts the rows below what belongs to this pane alone. */
  children: (rows: ReactNode) => ReactNode
}

/** The pane with the records of one kind that belong to the record whose page this is part of. */
export function AssociatedRecords<Content, Row extends { id: number }>(props: Props<Content, Row>) {
  const { list } = props
  return (
    <Provide
      per={list}
      blocs={(find) => [
        new RecordListBloc(list),
        find(SharedColumnsBloc).getColumnsOf(list.kind, list.repository),
      ]}
    >
      <Records {...props} />
    </Provide>
  )
}

function Records<Content, Row extends { id: number }>(props: Props<Content, Row>) {
  const { list, getTitle, empty, children } = props
  const rows = useBloc<RecordListBloc<Content, Row>>(RecordListBloc)
  const { total } = useBlocState(rows)
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const labels = useWatched(EntityLabelsBloc)
  const scroller = useContext(PageScroller)

  useFollowChanges({ kind: list.kind, rows })

  return (
    <TitledPane title={getTitle(total)} onBack={() => navigation.selectHome()}>
      {children(
        <RecordRows
          list={list}
          rows={rows}
          label={labels.getLabelPlural(list.kind)}
          scroller={scroller}
          isInPage
          empty={<div className={styles.empty}>{empty}</div>}
        />,
      )}
    </TitledPane>
  )
}
