import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { useBack } from '../../core/navigation/back_button'
import { navigator, useRoute } from '../../core/navigation/navigator'
import { ContentNotFoundException } from '../../data/network/exceptions'
import { CommonErrorHandler } from '../common_error_handler'
import { Late } from '../custom_widgets/late'
import { LoadAgain } from '../custom_widgets/load_again'
import { PipelinePanel } from '../pipeline/pipeline_panel'
import { DetailsFoot } from './details_foot'
import { DetailsHeader } from './details_header'
import { EntityDetailsLoader } from './entity_details_loader'
import { EntityDetailsNavigationBloc } from './entity_details_navigation_bloc'
import { PageScroller } from './page_scroller'
import styles from './record_details.module.css'
import { RecordDetailsBloc } from './record_details_bloc'
import type { RecordPage } from './record_page'
import { type RecordProps, RecordProvider } from './record_provider'

interface Props extends RecordProps {
  page: RecordPage
}

/** The page of one record: who or what it is, how far it has come, and one of several panes below. */
export function RecordDetails({ page, ...record }: Props) {
  return (
    <RecordProvider kind={page.kind} {...record}>
      <Provide blocs={() => [new EntityDetailsNavigationBloc()]}>
        <Page page={page} />
      </Provide>
    </RecordProvider>
  )
}

function Page({ page }: { page: RecordPage }) {
  const record = useBloc(RecordDetailsBloc)
  const outcome = useBlocState(record)
  const scroller = useRef<HTMLDivElement>(null)
  useGoneRecord(record)
  return (
    <main className={styles.page}>
      <div ref={scroller} className={styles.scroller}>
        <DetailsHeader page={page} scroller={scroller} />
        {outcome.kind === 'Success' ? (
          <>
            {page.hasPipeline && outcome.data.pipeline && <PipelinePanel />}
            <Pane page={page} scroller={scroller} />
          </>
        ) : outcome.kind === 'Error' && !isGone(outcome) ? (
          <LoadAgain error={outcome.error} onPressed={() => record.getDetails()} />
        ) : (
          <Late>
            <EntityDetailsLoader hasPipeline={page.hasPipeline} hasActivities={page.kind !== 'company'} />
          </Late>
        )}
      </div>
      {outcome.kind === 'Success' && <DetailsFoot page={page} />}
    </main>
  )
}

const isGone = (outcome: RecordDetailsBloc['state']) =>
  outcome.kind === 'Error' && outcome.error instanceof ContentNotFoundException

/** The error screen takes the place of a record that is gone. One that the user has given away just closes. */
function useGoneRecord(record: RecordDetailsBloc): void {
  const route = useRoute()
  const outcome = useBlocState(record)
  useEffect(() => {
    if (outcome.kind !== 'Error' || !isGone(outcome)) return
    // What lies over the page has told the user already.
    if (record.mayBeGivenAway || route !== navigator.state.at(-1)) route.close()
    else CommonErrorHandler.showToast(outcome.error, route)
  }, [outcome, record, route])
}

function Pane({ page, scroller }: { page: RecordPage; scroller: RefObject<HTMLDivElement | null> }) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const Selected = useBlocState(navigation)
  useBack(Selected !== undefined, () => navigation.selectHome())
  const place = useRef<HTMLDivElement>(null)
  // A pane begins below the first line of the header. Who leaves it finds the page as it was.
  useLayoutEffect(() => {
    const [page, pane] = [scroller.current, place.current]
    if (!Selected || !page) return
    const { scrollTop } = page
    pane?.scrollIntoView({ behavior: 'instant' })
    pane?.focus({ preventScroll: true })
    return () => page.scrollTo({ top: scrollTop, behavior: 'instant' })
  }, [Selected, scroller])
  return (
    <PageScroller value={scroller}>
      <div ref={place} tabIndex={-1} className={Selected ? styles.pane : styles.home}>
        {Selected ? <Selected /> : <page.Home />}
      </div>
    </PageScroller>
  )
}
