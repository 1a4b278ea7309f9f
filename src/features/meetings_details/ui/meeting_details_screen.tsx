import { useState } from 'react'
import { ActivityLoader } from '../../../common/activities/activity_loader'
import { ActivityPage } from '../../../common/activities/activity_page'
import { AddNoteBar } from '../../../common/activities/add_note_bar'
import { MeetingInternals } from '../../../common/activities/meeting_internals'
import { MeetingMenu } from '../../../common/activities/meeting_menu'
import { NotesTab } from '../../../common/activities/notes_tab'
import { RelatedEntities } from '../../../common/associated_records/related_entities'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import foot from '../../../common/custom_widgets/foot.module.css'
import { DetailTabsLayout } from '../../../common/custom_widgets/tab_bar/detail_tabs_layout'
import { LoadedRecord } from '../../../common/record/loaded_record'
import type { RecordProps } from '../../../common/record/record_provider'
import { ContactsIcon, InfoIcon, InternalSectionIcon, NoteIcon, RelatedIcon } from '../../../common/res/icons'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import type { Meeting } from '../../../data/activities/meeting'
import { S } from '../../../texts/l10n'
import { MeetingDetailsBloc } from '../blocs/meeting_details_bloc'
import { AnswerRow } from './answer_row'
import { GeneralInfo } from './general_info'
import { InviteesTab } from './invitees_tab'

/** The page of one meeting: its time and place, the people in it, its notes and related records. */
export default function MeetingDetailsScreen({ id, name }: RecordProps) {
  return (
    <Provide blocs={(find) => [new MeetingDetailsBloc(id, find(RecordChangesBloc))]}>
      <Page listedName={name} />
    </Provide>
  )
}

function Page({ listedName = '' }: { listedName?: string }) {
  const route = useRoute()
  const outcome = useBlocState(useBloc(MeetingDetailsBloc))
  const meeting = outcome.kind === 'Success' ? outcome.data : undefined
  return (
    <ActivityPage
      title={meeting?.title ?? listedName}
      menu={meeting && <MeetingMenu meeting={meeting} onCancelled={() => route.close()} />}
      notice={meeting && <AnswerRow meeting={meeting} />}
    >
      <LoadedRecord loader={<ActivityLoader />}>{meeting && <Tabs meeting={meeting} />}</LoadedRecord>
    </ActivityPage>
  )
}

function Tabs({ meeting }: { meeting: Meeting }) {
  const { id, title, participants, relatedTo } = meeting
  const permissions = useWatched(PermissionsBloc)
  const [selected, select] = useState('info')
  const notes = {
    kind: 'notes',
    label: S.activityFeedTab_label_notes,
    icon: NoteIcon,
    page: <NotesTab record={{ kind: 'meeting', id }} />,
  }
  const tabs = [
    {
      kind: 'info',
      label: S.taskDetail_tab_generalInformation,
      icon: InfoIcon,
      page: <GeneralInfo meeting={meeting} />,
    },
    {
      kind: 'invitees',
      label: S.meetingDetails_tab_invitees,
      icon: ContactsIcon,
      page: <InviteesTab invitees={participants} />,
    },
    {
      kind: 'related',
      label: S.taskDetail_tab_relatedEntities,
      icon: RelatedIcon,
      page: <RelatedEntities entities={relatedTo} />,
    },
    ...(permissions.hasReadAccess('note') ? [notes] : []),
    {
      kind: 'internals',
      label: S.editMeeting_title_internals,
      icon: InternalSectionIcon,
      page: <MeetingInternals meeting={meeting} />,
    },
  ]
  return (
    <>
      <DetailTabsLayout tabs={tabs} selected={selected} onSelected={select} />
      {selected === notes.kind && permissions.hasWriteAccess('note') && (
        <footer className={foot.foot}>
          <AddNoteBar subject={{ kind: 'meeting', id, name: title }} />
        </footer>
      )}
    </>
  )
}
