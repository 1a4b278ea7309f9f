import { Provide, useBloc, useBlocState, useWatched } from '../../core/bloc/provide'
import { StandardPicklistsBloc } from '../blocs/standard_picklists_bloc'
import { LoadAgain } from '../custom_widgets/load_again'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { TitledPane } from '../record/titled_pane'
import { EntityInfoBloc } from './entity_info_bloc'
import { EntityInfoLoader } from './info_section'
import { InfoSections } from './info_sections'
import { getInfoSections } from './record_info'

interface Props {
  title: string
  onBack: () => void
}

/** All fields of the record whose page this is part of, to be read only. */
export function InfoPane({ title, onBack }: Props) {
  return (
    <Provide
      blocs={(find) => [new EntityInfoBloc(find(RecordDetailsBloc).kind, find(StandardPicklistsBloc))]}
    >
      <TitledPane title={title} onBack={onBack}>
        <Content />
      </TitledPane>
    </Provide>
  )
}

function Content() {
  const record = useWatched(RecordDetailsBloc)
  const info = useBloc(EntityInfoBloc)
  const outcome = useBlocState(info)
  if (outcome.kind === 'Error') return <LoadAgain error={outcome.error} onPressed={() => info.getInfo()} />
  if (outcome.kind !== 'Success' || !record.data) return <EntityInfoLoader />
  return <InfoSections sections={getInfoSections(outcome.data, record.data.entity)} />
}
