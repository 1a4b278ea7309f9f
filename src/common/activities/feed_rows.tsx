import { type ComponentProps, type ReactElement, useRef } from 'react'
import nothingThere from '../../../assets/images/art_blank_slate_pending_activities.svg'
import type { PagedBloc } from '../../core/bloc/paged_bloc'
import type { EntityType } from '../../data/records/entity_type'
import { S } from '../../texts/l10n'
import type { RecordChange } from '../blocs/record_changes_bloc'
import { BlankSlate } from '../custom_widgets/blank_slate'
import { CircularProgress } from '../custom_widgets/circular_progress'
import { Late } from '../custom_widgets/late'
import { PagedList } from '../custom_widgets/paged_list'
import { useFollowChanges } from '../listing/use_follow_changes'
import styles from './feed_rows.module.css'

interface Props<Row extends { id: number }> {
  kind: EntityType
  rows: PagedBloc<Row>
  comesFirst?: (change: RecordChange) => boolean
  label: string
  /** Says that there are no rows. */
  empty: ComponentProps<typeof BlankSlate>
  /** Draws a row as an `article`. */
  children: (row: Row) => ReactElement
}

/** The rows of one tab of a record's feed. They scroll by themselves and follow changes. */
export function FeedRows<Row extends { id: number }>({
  kind,
  rows,
  comesFirst,
  label,
  empty,
  children,
}: Props<Row>) {
  const scroller = useRef<HTMLDivElement>(null)
  useFollowChanges({ kind, rows, scroller, comesFirst })
  return (
    <div className={styles.rows}>
      <PagedList
        bloc={rows}
        label={label}
        scroller={scroller}
        loader={
          <Late>
            <CircularProgress />
          </Late>
        }
        empty={<BlankSlate image={nothingThere} message={S.pending_activities_blank_slate_msg} {...empty} />}
      >
        {children}
      </PagedList>
    </div>
  )
}
