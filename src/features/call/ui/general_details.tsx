/*
 * Shows the basic facts of a call as labelled values. It keeps no state of its own: the facts come
 * from the call that is passed in, and only the account's word for the person is taken from
 * EntityLabelsBloc, by the kind of record from which the call was opened. That word goes into the
 * text of the call type.
 */
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import {
  CallTypeIcon,
  getCallTypeText,
  getOutcomeText,
  OutcomeIcon,
} from '../../../common/conversations/call_looks'
import { getPersonLabel } from '../../../common/conversations/person_label'
import { InfoSection, Labelled } from '../../../common/info/info_section'
import { InfoIcon } from '../../../common/res/icons'
import { useWatched } from '../../../core/bloc/provide'
import { formatDate } from '../../../core/utils/dates'
import { toHMSFormat } from '../../../core/utils/durations'
import type { Call } from '../../../data/calls/call'
import type { RecordKind } from '../../../data/records/records_repository'
import { S } from '../../../texts/l10n'
import styles from './general_details.module.css'

export function GeneralDetails({ call, openedFrom }: { call: Call; openedFrom: RecordKind }) {
  // The start fills two rows, the day and the time; the time follows a 12-hour pattern, so 15:05
  // is written as 03:05 with its half of the day. The duration is compared with undefined and not
  // just tested for truth, so a call of length 0 goes through toHMSFormat like any other, and only
  // an unknown duration leaves its row without a value.
  const { callType, outcome, phoneNumber, startTime, duration } = call
  const labels = useWatched(EntityLabelsBloc)
  return (
    <InfoSection heading={S.sectionHeader_label_generalDetails} icon={InfoIcon}>
      <dl>
        <Labelled label={S.field_label_type}>
          <span className={styles.value}>
            <CallTypeIcon callType={callType} outcome={outcome} />
            {getCallTypeText(callType, getPersonLabel(labels, openedFrom))}
          </span>
        </Labelled>
        <Labelled label={S.field_label_outcome}>
          <span className={styles.value}>
            <OutcomeIcon outcome={outcome} />
            {getOutcomeText(outcome)}
          </span>
        </Labelled>
        <Labelled label={S.field_label_phoneNumber}>{phoneNumber}</Labelled>
        <Labelled label={S.field_label_date}>{formatDate(startTime, 'MMM d, yyyy')}</Labelled>
        <Labelled label={S.field_label_time}>{formatDate(startTime, 'hh:mm a')}</Labelled>
        <Labelled label={S.field_label_duration}>{duration !== undefined && toHMSFormat(duration)}</Labelled>
      </dl>
    </InfoSection>
  )
}
