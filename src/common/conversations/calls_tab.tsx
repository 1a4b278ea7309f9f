import { useEffect } from 'react'
import noCalls from '../../../assets/images/art_blank_slate_list_neutral.svg'
import { Provide, useBloc, useBlocState } from '../../core/bloc/provide'
import { same } from '../../core/utils/same'
import { relatedToRule } from '../../data/activities/related_to_rule'
import type { Call } from '../../data/calls/call'
import { CallRepository } from '../../data/calls/call_repository'
import { S } from '../../texts/l10n'
import { FeedRows } from '../activities/feed_rows'
import { UserBloc } from '../blocs/user_bloc'
import type { RowSource } from '../listing/listing'
import { ListingBloc } from '../listing/listing_bloc'
import { NOTHING_FOUND } from '../listing/no_records'
import { ApplyFiltersBloc, ApplySearchBloc, ApplySortBloc } from '../listing/query_blocs'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { CalledPeopleBloc } from './called_people_bloc'
import { ListItemCall } from './list_item_call'

/** The calls about the record that this is part of, the latest first. */
export function CallsTab() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const people = useBloc(CalledPeopleBloc)
  const user = useBloc(UserBloc)
  useEffect(() => {
    people.getPhoneNumbers()
    // The start may have failed to load the profile.
    user.getUserData()
  }, [people, user])
  return (
    <Provide
      blocs={(find) => [
        new ListingBloc(
          { ...CALLS, alwaysRule: relatedToRule(kind, id) },
          find(ApplyFiltersBloc),
          new ApplySortBloc(),
          new ApplySearchBloc(),
        ),
      ]}
    >
      <Calls />
    </Provide>
  )
}

function Calls() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  const people = useBloc(CalledPeopleBloc)
  const filters = useBlocState(useBloc(ApplyFiltersBloc))
  return (
    <FeedRows
      kind="call"
      rows={useBloc<ListingBloc<Call, Call>>(ListingBloc)}
      comesFirst={({ addedTo }) => same(addedTo, { kind, id })}
      label={S.conversations_tab_calls}
      empty={
        filters?.rules.length
          ? NOTHING_FOUND
          : {
              image: noCalls,
              title: S.callsListing_label_noCallsFound,
              message: S.callsListing_label_noCallsFoundMsg,
            }
      }
    >
      {(call) => <ListItemCall key={call.id} call={call} people={people} />}
    </FeedRows>
  )
}

const CALLS: RowSource<Call, Call> = {
  repository: new CallRepository(),
  firstPage: 1,
  toRow: (call) => call,
}
