import { type FocusEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { useBloc, useBlocState } from '../../core/bloc/provide'
import { useBack } from '../../core/navigation/back_button'
import { navigator } from '../../core/navigation/navigator'
import { hasLeft } from '../../core/utils/focus'
import type { EntityType } from '../../data/records/entity_type'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { AppDefaultShimmer } from '../custom_widgets/app_default_shimmer'
import { Icon } from '../custom_widgets/icon'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { CloseIcon, DropDownIcon } from '../res/icons'
import styles from './listing_app_bar.module.css'
import { ListingBloc } from './listing_bloc'
import { ApplyFiltersBloc, ApplySearchBloc, SmartFiltersBloc } from './query_blocs'
import { SmartFiltersList } from './smart_filters_list'

interface Props {
  kind: EntityType
  hasSmartLists: boolean
  menu: ReactNode
}

/** Tells what is listed and how many there are. A tap on it offers the smart lists. */
export function ListingAppBar({ kind, hasSmartLists, menu }: Props) {
  const search = useBloc(ApplySearchBloc)
  const smartLists = useBloc(SmartFiltersBloc)
  const [isOpen, setOpen] = useState(false)
  const title = useRef<HTMLButtonElement & HTMLDivElement>(null)
  useBack(isOpen, close)
  // Closes when another route opens over the listing.
  useEffect(() => {
    if (isOpen) return navigator.listen(() => setOpen(false))
  }, [isOpen])

  function toggle() {
    if (!isOpen) smartLists.getSmartFiltersList()
    setOpen(!isOpen)
  }

  function close() {
    setOpen(false)
    // The list goes away, and would take the focus along.
    title.current?.focus()
  }

  /** By keyboard alone: in Safari, a tapped button doesn't take the focus, which is nowhere then. */
  function closeWhenLeft(event: FocusEvent) {
    if (event.relatedTarget && hasLeft(event)) setOpen(false)
  }

  function clearSearch() {
    search.clearSearch()
    // The button goes away, and would take the focus along.
    title.current?.focus()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here, it is only left
    <header className={styles.bar} onBlur={closeWhenLeft}>
      {menu}
      {hasSmartLists ? (
        <button ref={title} type="button" className={styles.title} aria-expanded={isOpen} onClick={toggle}>
          <Title kind={kind} />
          <Icon shape={DropDownIcon} size={16} className={styles.arrow} />
        </button>
      ) : (
        <div ref={title} tabIndex={-1} className={styles.title}>
          <Title kind={kind} />
        </div>
      )}
      {useBlocState(search) && (
        <InkWellIconButton
          icon={CloseIcon}
          size={20}
          label={S.listing_button_clearSearch}
          onTap={clearSearch}
        />
      )}
      {isOpen && (
        <button
          type="button"
          tabIndex={-1}
          aria-label={S.app_button_close}
          className={styles.beside}
          onClick={close}
        />
      )}
      <SmartFiltersList isOpen={isOpen} onPicked={close} />
    </header>
  )
}

function Title({ kind }: { kind: EntityType }) {
  const labels = useBloc(EntityLabelsBloc)
  const { total } = useBlocState(useBloc(ListingBloc))
  const searched = useBlocState(useBloc(ApplySearchBloc))
  const filters = useBlocState(useBloc(ApplyFiltersBloc))
  if (useBlocState(labels).kind !== 'Success' || !filters) return <TitleLoader />
  const all = S.app_bar_title_all_entity_list(labels.getLabelPlural(kind).toLowerCase())
  return (
    <h1>
      <small>{total === 0 || total === 1 ? labels.getLabel(kind) : labels.getLabelPlural(kind)}</small>
      <span>{searched || filters.smartList?.name || all}</span>
      {Boolean(total) && <sup>{total}</sup>}
    </h1>
  )
}

function TitleLoader() {
  return (
    <AppDefaultShimmer>
      <div className={styles.shortBar} />
      <div className={styles.longBar} />
    </AppDefaultShimmer>
  )
}
