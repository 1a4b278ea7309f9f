import { useEffect } from 'react'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { CallMenu } from '../../../common/conversations/call_menu'
import type { CalledPeopleBloc } from '../../../common/conversations/called_people_bloc'
import { FormScreen } from '../../../common/form/form_screen'
import { EntityInfoLoader } from '../../../common/info/info_section'
import { LoadedRecord } from '../../../common/record/loaded_record'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'
import { CallDetailsBloc } from '../blocs/call_details_bloc'
import styles from './call_details_screen.module.css'
import { CallNotes } from './call_notes'
import { CallRecording } from './call_recording'
import { CalledRecords } from './called_records'
import { GeneralDetails } from './general_details'

interface Props {
  id: number
  /** Who can have been called, and the record on whose page the call was opened. */
  people: CalledPeopleBloc
}

/** The page of one call. */
export default function CallDetailsScreen({ id, people }: Props) {
  useEffect(() => {
    // An earlier search may have failed.
    people.getPhoneNumbers()
  }, [people])
  return (
    <Provide blocs={(find) => [new CallDetailsBloc(id, people.record.kind, find(RecordChangesBloc))]}>
      <Page people={people} />
    </Provide>
  )
}

function Page({ people }: Pick<Props, 'people'>) {
  const { kind } = people.record
  const outcome = useBlocState(useBloc(CallDetailsBloc))
  const call = outcome.kind === 'Success' ? outcome.data : undefined
  return (
    <FormScreen
      title={S.callDetailsScreen_title_callDetails}
      buttons={call && <CallMenu call={call} people={people} hasNotes />}
    >
      <div
        // biome-ignore lint/a11y/noNoninteractiveTabindex: calls without buttons are scrolled by keys, too
        tabIndex={0}
        className={styles.sections}
      >
        <LoadedRecord loader={<EntityInfoLoader />}>
          {call && (
            <>
              <GeneralDetails call={call} openedFrom={kind} />
              <CallRecording call={call} />
              <CalledRecords call={call} openedFrom={kind} />
              <CallNotes call={call} />
            </>
          )}
        </LoadedRecord>
      </div>
    </FormScreen>
  )
}
