import { PagedBloc } from '../../core/bloc/paged_bloc'
import { Provide, useBloc, useWatched } from '../../core/bloc/provide'
import { isOrganiser, type Meeting } from '../../data/activities/meeting'
import { MeetingsRepository } from '../../data/activities/meetings_repository'
import { relatedToRule } from '../../data/activities/related_to_rule'
import { PAGE_SIZE, type RecordReference } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { RecordDetailsBloc } from '../details/record_details_bloc'
import { getJsonRule } from '../listing/json_rules'
import { FeedRows } from './feed_rows'
import { ListItemMeeting } from './list_item_meeting'
import { MeetingMenu } from './meeting_menu'

/** The meetings about the record that this is part of, the latest first. */
export function MeetingsTab() {
  const record = useBloc(RecordDetailsBloc)
  return (
    <Provide blocs={(find) => [new MeetingsBloc(record, find(UserBloc))]}>
      <Meetings />
    </Provide>
  )
}

function Meetings() {
  const permissions = useWatched(PermissionsBloc)
  const user = useBloc(UserBloc)
  const mayUpdate = permissions.hasUpdateAccess(useBloc(RecordDetailsBloc).kind)
  const hasMenu = (meeting: Meeting) => mayUpdate && isOrganiser(meeting, user.getUserId())
  return (
    <FeedRows
      kind="meeting"
      rows={useBloc(MeetingsBloc)}
      label={S.activityFeedTab_label_meetings}
      empty={{ title: S.meetingsListing_label_noMeetingsFound }}
    >
      {(meeting) => (
        <ListItemMeeting
          key={meeting.id}
          meeting={meeting}
          menu={hasMenu(meeting) && <MeetingMenu meeting={meeting} />}
        />
      )}
    </FeedRows>
  )
}

class MeetingsBloc extends PagedBloc<Meeting> {
  readonly #repository = new MeetingsRepository()

  constructor(
    private readonly record: Pick<RecordReference, 'kind' | 'id'>,
    private readonly user: UserBloc,
  ) {
    super()
  }

  protected async fetchPage(page: number, count = 1) {
    const { kind, id } = this.record
    const [{ content, last, totalElements }] = await Promise.all([
      this.#repository.search({
        jsonRule: getJsonRule([relatedToRule(kind, id)], ''),
        // The service counts them from 1.
        page: page + 1,
        size: count * PAGE_SIZE,
      }),
      // Rows say what is the user's own.
      this.user.getUserData(),
    ])
    return { rows: content, isLast: last, total: totalElements }
  }
}
