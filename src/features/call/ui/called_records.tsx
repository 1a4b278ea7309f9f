/*
 * Shows the records at the other end of a call: its deals when it was opened from a contact, its
 * contacts when it was opened from a deal. Each record gets a RecordDetailsBloc of its own, so
 * that each section loads, fails and is tried again by itself. What the call already knows of a
 * record is shown at once, and the rest is filled in from the bloc by the functions in VALUES.
 */
import type { ReactNode } from 'react'
import { drawAmount } from '../../../common/custom_widgets/amount'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { InfoSection, Labelled, LinkedValue } from '../../../common/info/info_section'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { makeRecordDetails } from '../../../common/record/record_provider'
import { InfoIcon } from '../../../common/res/icons'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { formatDate } from '../../../core/utils/dates'
import type { Call, CalledRecord } from '../../../data/calls/call'
import { ContentNotFoundException } from '../../../data/network/exceptions'
import { toEntityType } from '../../../data/records/entity_type'
import { textOf } from '../../../data/records/phone_texts'
import type { RecordKind } from '../../../data/records/records_repository'
import { S } from '../../../texts/l10n'

type Kind = 'deal' | 'contact'

/** The page shows the other side of the record from which the call was opened. */
const SHOWN: Partial<Record<RecordKind, Kind>> = { contact: 'deal', deal: 'contact' }

/**
 * Deals are headed by their position, which counts from 1; the heading of a contact ignores it.
 */
const HEADINGS: Record<Kind, (position: number) => string> = {
  deal: S.sectionHeader_label_associatedDeal,
  contact: () => S.sectionHeader_label_associatedContact,
}

/** The deals that a contact's call is about, or the contacts with whom a deal's call was. */
export function CalledRecords({ call, openedFrom }: { call: Call; openedFrom: RecordKind }) {
  // A call opened from a lead, or from another kind that isn't in the table, has no such sections.
  const kind = SHOWN[openedFrom]
  if (!kind) return
  // The filter comes before the map, so that the index counts only the records shown. With a
  // contact, a deal and another deal in relatedTo, the deals get the positions 1 and 2, not 2 and
  // 3.
  return call.relatedTo
    .filter(({ entity }) => toEntityType(entity) === kind)
    .map((called, index) => (
      <Provide key={called.id} blocs={(find) => [makeRecordDetails(kind, called, find)]}>
        <AssociatedRecord kind={kind} heading={HEADINGS[kind](index + 1)} called={called} />
      </Provide>
    ))
}

type Values = readonly (readonly [label: string, value: ReactNode])[]

/** Below the name. Those that only the record knows are missing until it is there. */
const VALUES: Record<Kind, (record: RecordDetailsBloc, called: CalledRecord) => Values> = {
  deal: (deal) => [
    [S.field_label_owner, deal.getOwnerName()],
    [S.field_label_dealPipelineStage, deal.data?.pipeline?.name],
    [S.field_label_estimatedValue, drawAmount(deal.data?.estimatedValue)],
    [S.field_label_estimatedClosureDate, formatDate(deal.data?.estimatedClosureOn, 'MMM d, yyyy')],
  ],
  // The phone number is the one kept with the call, so it needs no loading. The toggle is left
  // empty until the data is there, since a missing record would otherwise read as if it were
  // switched off.
  contact: ({ data }, { phoneNumber }) => [
    [S.field_label_email, data?.emails[0] && textOf(data.emails[0])],
    [S.field_label_phoneNumber, phoneNumber],
    [
      S.field_label_dnd,
      data && (data.dnd ? S.filterParam_toggle_value_true : S.filterParam_toggle_value_false),
    ],
  ],
}

interface Props {
  kind: Kind
  heading: string
  called: CalledRecord
}

function AssociatedRecord({ kind, heading, called }: Props) {
  const { id } = called
  const record = useBloc(RecordDetailsBloc)
  const outcome = useBlocState(record)
  /** Deleted, or not for this user. */
  const isHidden = outcome.kind === 'Error' && outcome.error instanceof ContentNotFoundException
  // Default is the state before the loading has begun. It counts as loading too, or the values
  // would look empty for a moment.
  const isLoading = outcome.kind === 'Default' || outcome.kind === 'Progress'
  const name = record.getFullName() || `#${id}`
  // Three cases are told apart here. A hidden record keeps its name, though not as a link, and its
  // values stay without those that only the record has. After another error, the name is still a
  // link, but a button to load again replaces the values. In all other states, the link and the
  // values are both there.
  return (
    <InfoSection heading={heading} icon={InfoIcon}>
      <dl>
        <Labelled label={S.field_label_name}>
          {isHidden ? (
            name
          ) : (
            <LinkedValue onTap={() => navigator.open(`home/${kind}_details`, { id, name })}>
              {name}
            </LinkedValue>
          )}
        </Labelled>
        {(outcome.kind !== 'Error' || isHidden) &&
          VALUES[kind](record, called).map(([label, value]) => (
            <Labelled key={label} label={label} isLoading={isLoading}>
              {value}
            </Labelled>
          ))}
      </dl>
      {outcome.kind === 'Error' && !isHidden && (
        <LoadAgain error={outcome.error} onPressed={() => record.getDetails()} />
      )}
    </InfoSection>
  )
}
