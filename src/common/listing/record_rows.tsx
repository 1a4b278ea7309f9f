import { type ReactNode, type RefObject, useEffect } from 'react'
import type { PagedBloc } from '../../core/bloc/paged_bloc'
import { useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { FaultKeeper } from '../../core/utils/fault_keeper'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { PagedList } from '../custom_widgets/paged_list'
import type { RecordList } from './listing'
import { ListingLoader } from './listing_loader'
import styles from './record_rows.module.css'

interface Props<Content, Row extends { id: number }> {
  list: RecordList<Content, Row>
  rows: PagedBloc<Row>
  label: string
  scroller: RefObject<HTMLDivElement | null>
  isInPage?: boolean
  /** Stands in place of the rows when there are none. */
  empty: ReactNode
}

/** The rows of a list of records. A tap on one opens it. */
export function RecordRows<Content, Row extends { id: number }>(props: Props<Content, Row>) {
  const { list, rows, label, scroller, isInPage, empty } = props
  const columns = useWatched(EntityColumnsBloc)
  const { screen } = list

  // Some seconds after the first rows, when the first scrolling is over, there is time for what a tap may open.
  useEffect(() => {
    const stop = rows.listen(({ rows }) => {
      if (!rows.length) return
      stop()
      setTimeout(() => navigator.loadAhead([navigator.screens[screen]]), 3000)
    })
    return () => void stop()
  }, [rows, screen])

  return (
    <PagedList
      bloc={rows}
      label={label}
      scroller={scroller}
      isInPage={isInPage}
      loader={<ListingLoader lines={list.lines} />}
      empty={empty}
    >
      {(row) => (
        <FaultKeeper
          key={row.id}
          fallback={
            <ListItem id={row.id} name={`#${row.id}`} screen={screen}>
              {S.app_error_unknown}
            </ListItem>
          }
        >
          <RecordItem row={row} list={list} columns={columns} />
        </FaultKeeper>
      )}
    </PagedList>
  )
}

interface RecordItemProps<Content, Row extends { id: number }> extends Pick<ItemProps, 'open'> {
  row: Row
  list: RecordList<Content, Row>
  columns: EntityColumnsBloc
}

export function RecordItem<Content, Row extends { id: number }>(props: RecordItemProps<Content, Row>) {
  const { row, list, columns, open } = props
  if (list.drawItem) return list.drawItem(row)
  return (
    <ListItem
      id={row.id}
      name={list.getRowName(row)}
      initials={list.getInitials?.(row)}
      screen={list.screen}
      open={open}
      mark={list.Mark && <list.Mark row={row} />}
    >
      {list.drawRow?.(row, columns)}
    </ListItem>
  )
}

type Screen = RecordList<unknown, { id: number }>['screen']
type Open = (screen: Screen, record: { id: number; name: string; initials?: string }) => void

interface ItemProps {
  id: number
  name: string
  initials?: string
  screen: Screen
  /** Opens the record's page, by default on top of all others. */
  open?: Open
  mark?: ReactNode
  children: ReactNode
}

/** A record in a list. A tap opens its page. */
export function ListItem({ id, name, initials, screen, open = openOnTop, mark, children }: ItemProps) {
  return (
    <article aria-label={name} data-id={id} className={mark ? styles.marked : undefined}>
      <button type="button" className={styles.row} onClick={() => open(screen, { id, name, initials })}>
        {children}
      </button>
      {mark}
    </article>
  )
}

const openOnTop: Open = (screen, record) => navigator.open(screen, record)
