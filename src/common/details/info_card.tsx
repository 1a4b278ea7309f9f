import { useWatched } from '../../core/bloc/provide'
import { formatDate, toDateTime } from '../../core/utils/dates'
import { S } from '../../texts/l10n'
import type { LoadPane } from '../record/entity_details_navigation_bloc'
import { EntityInfoButton } from '../record/entity_info_button'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { InfoIcon } from '../res/icons'

/** The card that leads to the info pane of a record. */
export function InfoCard({ title, pane }: { title: string; pane: LoadPane }) {
  const record = useWatched(RecordDetailsBloc)
  // The day of the service, which may not be the phone's.
  const updatedAt = formatDate(toDateTime(record.data?.updatedAt)?.withTimeZone('UTC'), 'dd-MMM-yyyy')
  return (
    <EntityInfoButton
      icon={InfoIcon}
      title={title}
      subtitle={updatedAt && `${S.entityDetailsScreen_label_LastUpdatedOn} ${updatedAt}`}
      pane={pane}
    />
  )
}
