import { Activity, type RefObject, useLayoutEffect, useRef } from 'react'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { useBack } from '../../core/navigation/back_button'
import { ActivitiesProvider } from '../activities/activities_provider'
import { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { CalledPeopleBloc } from '../conversations/called_people_bloc'
import { PipelinePanel } from '../pipeline/pipeline_panel'
import { EntityDetailsLoader } from '../record/entity_details_loader'
import { EntityDetailsNavigationBloc } from '../record/entity_details_navigation_bloc'
import { LoadedRecord } from '../record/loaded_record'
import { PageScroller } from '../record/page_scroller'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { type RecordProps, RecordProvider } from '../record/record_provider'
import { DetailsFoot } from './details_foot'
import { DetailsHeader } from './details_header'
import styles from './record_details.module.css'
import type { RecordPage } from './record_page'

interface Props extends RecordProps {
  page: RecordPage
}

/** The page of one record: who or what it is, how far it has come, and one of several panes below. */
export function RecordDetails({ page, ...record }: Props) {
  return (
    <RecordProvider kind={page.kind} {...record}>
      <Provide
        blocs={(find) => [
          new EntityDetailsNavigationBloc(),
          new CalledPeopleBloc(find(RecordDetailsBloc), find(RecordChangesBloc)),
        ]}
      >
        <ActivitiesProvider>
          <Page page={page} />
        </ActivitiesProvider>
      </Provide>
    </RecordProvider>
  )
}

function Page({ page }: { page: RecordPage }) {
  const record = useBloc(RecordDetailsBloc)
  const { kind } = useBlocState(record)
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <main className={styles.page}>
      <div ref={scroller} className={styles.scroller}>
        <DetailsHeader page={page} scroller={scroller} />
        <LoadedRecord
          loader={
            <EntityDetailsLoader hasPipeline={page.hasPipeline} hasActivities={page.kind !== 'company'} />
          }
        >
          {page.hasPipeline && record.data?.pipeline && <PipelinePanel />}
          <Pane page={page} scroller={scroller} />
        </LoadedRecord>
      </div>
      {kind === 'Success' && <DetailsFoot page={page} />}
    </main>
  )
}

function Pane({ page, scroller }: { page: RecordPage; scroller: RefObject<HTMLDivElement | null> }) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const Selected = useBlocState(navigation)
  useBack(Selected !== undefined, () => navigation.selectHome())
  const home = useRef<HTMLDivElement>(null)
  useKeptPlace(scroller, home, !Selected)
  const pane = useRef<HTMLDivElement>(null)
  // A pane begins below the first line of the header.
  useLayoutEffect(() => {
    if (!Selected) return
    pane.current?.scrollIntoView({ behavior: 'instant' })
    pane.current?.focus({ preventScroll: true })
  }, [Selected])
  return (
    <PageScroller value={scroller}>
      {/* While it is hidden, its holders are stopped. */}
      <Activity mode={Selected ? 'hidden' : 'visible'}>
        <div ref={home} tabIndex={-1} className={styles.home}>
          <page.Home />
        </div>
      </Activity>
      {Selected && (
        <div ref={pane} tabIndex={-1} className={styles.pane}>
          <Selected />
        </div>
      )}
    </PageScroller>
  )
}

/** Who comes back to the home pane finds the page where it was, and the focus on the card that has opened the other pane. */
function useKeptPlace(
  scroller: RefObject<HTMLElement | null>,
  home: RefObject<HTMLElement | null>,
  isHome: boolean,
) {
  const last = useRef<{ top: number; target: Element | null; focusVisible?: boolean }>(null)
  useLayoutEffect(() => {
    const page = scroller.current
    if (!isHome || !page) return
    if (last.current) {
      const { top, target, focusVisible } = last.current
      page.scrollTo({ top, behavior: 'instant' })
      const card = home.current?.contains(target) ? (target as HTMLElement) : home.current
      card?.focus({ preventScroll: true, focusVisible })
    }
    // A shorter pane has already moved the page when this one is left.
    let top = page.scrollTop
    const keep = () => {
      top = page.scrollTop
    }
    page.addEventListener('scroll', keep, { passive: true })
    return () => {
      page.removeEventListener('scroll', keep)
      const target = document.activeElement
      last.current = { top, target, focusVisible: target?.matches(':focus-visible') }
    }
  }, [scroller, home, isHome])
}
