import { Provide, useBloc, useWatched } from '../../core/bloc/provide'
import { isOrganiser, type Meeting } from '../../data/activities/meeting'
import { MeetingsRepository } from '../../data/activities/meetings_repository'
import { relatedToRule } from '../../data/activities/related_to_rule'
import { S } from '../../texts/l10n'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { UserBloc } from '../blocs/user_bloc'
import type { RowSource } from '../listing/listing'
import { RecordListBloc } from '../listing/listing_bloc'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { FeedRows } from './feed_rows'
import { ListItemMeeting } from './list_item_meeting'
import { MeetingMenu } from './meeting_menu'

/** The meetings about the record that this is part of, the latest first. */
export function MeetingsTab() {
  const { kind, id } = useBloc(RecordDetailsBloc)
  return (
    <Provide
      blocs={(find) => [
        new RecordListBloc({ ...meetingsFor(find(UserBloc)), alwaysRule: relatedToRule(kind, id) }),
      ]}
    >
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
      rows={useBloc<RecordListBloc<Meeting, Meeting>>(RecordListBloc)}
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

/** Rows show the user's own answer and menu, so they wait for the user's profile. */
const meetingsFor = (user: UserBloc): RowSource<Meeting, Meeting> => ({
  repository: {
    async search(query) {
      const [meetings] = await Promise.all([new MeetingsRepository().search(query), user.getUserData()])
      return meetings
    },
  },
  firstSort: { by: 'from', order: 'desc' },
  firstPage: 1,
  toRow: (meeting) => meeting,
})
