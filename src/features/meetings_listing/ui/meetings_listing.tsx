import { type ReactNode, useEffect } from 'react'
import { ListItemMeeting } from '../../../common/activities/list_item_meeting'
import type { Listing } from '../../../common/listing/listing'
import { RecordListing } from '../../../common/listing/record_listing'
import { navigator } from '../../../core/navigation/navigator'
import type { Meeting } from '../../../data/activities/meeting'
import { MeetingsRepository } from '../../../data/activities/meetings_repository'

export default function MeetingsListing({ menu }: { menu: ReactNode }) {
  useEffect(() => void navigator.loadAhead([navigator.screens['home/meeting_form']]), [])
  return <RecordListing listing={MEETINGS} menu={menu} />
}

const MEETINGS: Listing<Meeting, Meeting> = {
  kind: 'meeting',
  repository: new MeetingsRepository(),
  hasSmartLists: false,
  firstSort: { by: 'from', order: 'asc' },
  firstPage: 1,
  toRow: (meeting) => meeting,
  getRowName: ({ id, title }) => title || `#${id}`,
  lines: 7,
  drawItem: (meeting) => <ListItemMeeting meeting={meeting} />,
  screen: 'home/meeting_details',
  add: () => navigator.open('home/meeting_form', {}),
}
