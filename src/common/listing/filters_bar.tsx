import { type ReactNode, type RefObject, useEffect, useState } from 'react'
import { useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import type { EntityType } from '../../data/records/entity_type'
import { S } from '../../texts/l10n'
import { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { AddButton, ConcaveNotch } from '../custom_widgets/add_button'
import { Icon } from '../custom_widgets/icon'
import { FilterIcon, SearchIcon, SortIcon, UpIcon } from '../res/icons'
import styles from './filters_bar.module.css'
import { ApplySearchBloc, ApplySortBloc } from './query_blocs'
import { useFiltering } from './use_filtering'

interface Props {
  listing: { kind: EntityType; searchHint?: string }
  scroller: RefObject<HTMLElement | null>
  onAdd: () => void
}

const sortingSheet = () => import('./sorting_sheet')
const searchingSheet = () => import('./searching_sheet')

/** Filters, sorts, searches and adds. It hides while the user scrolls down. */
export function FiltersBar({ listing: { kind, searchHint }, scroller, onAdd }: Props) {
  const sort = useBloc(ApplySortBloc)
  const search = useBloc(ApplySearchBloc)
  const columns = useBloc(EntityColumnsBloc)
  const labels = useBloc(EntityLabelsBloc)
  const permissions = useWatched(PermissionsBloc)
  const { isGoingDown, isAtTop } = useScroll(scroller)
  const filtering = useFiltering(<Title kind={kind} text={S.homeScreen_filters_sheet_title} />)
  const searched = useBlocState(search)

  async function editSort() {
    const sheet = await navigator.load(sortingSheet)
    const sortParam = await sheet?.editSort({
      title: <Title kind={kind} text={S.homeScreen_filters_sort_sheet_title} />,
      columns,
      sort: sort.state,
      initSortParam: sort.initSortParam,
    })
    if (sortParam) sort.applySort(sortParam)
  }

  async function editSearch() {
    const sheet = await navigator.load(searchingSheet)
    const title = <Title kind={kind} text={getSearchTitle} />
    const text = await sheet?.editSearch({ title, hint: searchHint ?? '', searched })
    if (text) search.search(text)
  }

  /** From afar the rows would fly by too fast to be drawn, so only the last two screens are scrolled. */
  function backToTop() {
    const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {}
    scroller.current?.scrollTo({ top: Math.min(scrollTop, 2 * clientHeight), behavior: 'instant' })
    scroller.current?.scrollTo({ top: 0, behavior: 'smooth' })
  }

  return (
    <footer className={styles.footer} data-hidden={isGoingDown}>
      {!isAtTop && (
        <div className={styles.aboveBar}>
          <button type="button" className={styles.backToTop} onClick={backToTop}>
            <Icon shape={UpIcon} size={16} />
            {S.leadsListing_button_backToTop}
          </button>
        </div>
      )}
      <div className={styles.bar}>
        <Tile
          icon={<Icon shape={FilterIcon} size={18} />}
          label={S.homeScreen_filters_filter}
          isApplied={filtering.isApplied}
          onTap={filtering.edit}
        />
        <Tile
          icon={<Icon shape={SortIcon} size={18} />}
          label={S.homeScreen_filters_sort}
          isApplied
          onTap={editSort}
        />
        {searchHint && (
          <Tile
            icon={<Icon shape={SearchIcon} size={18} />}
            label={S.homeScreen_filters_search}
            isApplied={searched !== ''}
            onTap={editSearch}
          />
        )}
      </div>
      {permissions.hasWriteAccess(kind) ? (
        <AddButton label={S.entityForm_headerLabel_addLead(labels.getLabel(kind))} onPressed={onAdd} />
      ) : (
        // The tiles don't move when it is known that the user may add.
        !permissions.data && <ConcaveNotch />
      )}
    </footer>
  )
}

/** Of a sheet, which may open before the account's name for its records is there. */
function Title({ kind, text }: { kind: EntityType; text: (label: string) => string }) {
  return text(useWatched(EntityLabelsBloc).getLabelPlural(kind))
}

const getSearchTitle = (label: string) =>
  S.homeScreen_filters_search_sheet_title(label, S.app_bar_title_recent_entity_list(label))

interface TileProps {
  icon: ReactNode
  label: string
  isApplied: boolean
  onTap: () => void
}

function Tile({ icon, label, isApplied, onTap }: TileProps) {
  return (
    <button type="button" className={styles.tile} data-applied={isApplied} onClick={onTap}>
      {icon}
      {label}
    </button>
  )
}

/** Whether the user is scrolling down the list, and whether the list is at its top. */
function useScroll(scroller: RefObject<HTMLElement | null>) {
  const [scroll, setScroll] = useState({ isGoingDown: false, isAtTop: true })
  useEffect(() => {
    const list = scroller.current
    if (!list) return
    let last = list.scrollTop
    function follow() {
      const { scrollTop = 0, scrollHeight = 0, clientHeight = 0 } = scroller.current ?? {}
      const isBounce = scrollTop < 0 || scrollTop > scrollHeight - clientHeight
      if (scrollTop === last || isBounce) return
      const isGoingDown = scrollTop > last
      const isAtTop = scrollTop === 0
      last = scrollTop
      setScroll((before) =>
        before.isGoingDown === isGoingDown && before.isAtTop === isAtTop ? before : { isGoingDown, isAtTop },
      )
    }
    list.addEventListener('scroll', follow, { passive: true })
    return () => list.removeEventListener('scroll', follow)
  }, [scroller])
  return scroll
}
