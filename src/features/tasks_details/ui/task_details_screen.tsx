import { useState } from 'react'
import * as v from 'valibot'
import { ActivityLoader } from '../../../common/activities/activity_loader'
import { ActivityPage } from '../../../common/activities/activity_page'
import { NotesTab } from '../../../common/activities/notes_tab'
import { RelatedEntities } from '../../../common/associated_records/related_entities'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { DetailTabsLayout } from '../../../common/custom_widgets/tab_bar/detail_tabs_layout'
import { LoadedRecord } from '../../../common/record/loaded_record'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { makeRecordDetails, type RecordProps } from '../../../common/record/record_provider'
import { InfoIcon, InternalSectionIcon, NoteIcon, RelatedIcon } from '../../../common/res/icons'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { TaskDetailsResponse } from '../../../data/activities/tasks_repository'
import { nameOf } from '../../../data/records/record_values'
import { S } from '../../../texts/l10n'
import { TaskFoot } from './task_foot'
import { GeneralInfo, Internals } from './task_infos'
import { TaskMenu } from './task_menu'

/** The page of one task: its values, notes and related records. */
export default function TaskDetailsScreen(task: RecordProps) {
  return (
    <Provide blocs={(find) => [makeRecordDetails('task', task, find)]}>
      <Page />
    </Provide>
  )
}

function Page() {
  const task = useBloc(RecordDetailsBloc)
  const { kind } = useBlocState(task)
  return (
    <ActivityPage title={task.getFullName()} menu={kind === 'Success' && <TaskMenu />}>
      <LoadedRecord loader={<ActivityLoader />}>
        <Task />
      </LoadedRecord>
    </ActivityPage>
  )
}

function Task() {
  const record = useWatched(RecordDetailsBloc)
  useWatched(PermissionsBloc)
  const [selected, select] = useState('info')
  const task = v.parse(TaskDetailsResponse, record.data?.entity)
  const mayReadNotes = record.getRights().mayReadNotes()
  const notes = {
    kind: 'notes',
    label: S.activityFeedTab_label_notes,
    icon: NoteIcon,
    page: <NotesTab record={{ kind: 'task', id: record.id }} />,
  }
  const tabs = [
    {
      kind: 'info',
      label: S.taskDetail_tab_generalInformation,
      icon: InfoIcon,
      page: <GeneralInfo task={task} />,
    },
    ...(mayReadNotes ? [notes] : []),
    {
      kind: 'related',
      label: S.taskDetail_tab_relatedEntities,
      icon: RelatedIcon,
      page: <RelatedEntities entities={task.relation} />,
    },
    {
      kind: 'internals',
      label: S.editMeeting_title_internals,
      icon: InternalSectionIcon,
      page: <Internals task={task} />,
    },
  ]
  return (
    <>
      <DetailTabsLayout tabs={tabs} selected={selected} onSelected={select} />
      <TaskFoot
        status={nameOf(task.metaData, 'status', task.status) ?? ''}
        isAtNotes={mayReadNotes && selected === notes.kind}
      />
    </>
  )
}
