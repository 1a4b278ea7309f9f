import { EntityColumnsBloc } from '../../../common/blocs/entity_columns_bloc'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { EntityInfoLoader } from '../../../common/info/info_section'
import { InfoSections } from '../../../common/info/info_sections'
import { EntityDetailsNavigationBloc } from '../../../common/record/entity_details_navigation_bloc'
import { RecordDetailsBloc } from '../../../common/record/record_details_bloc'
import { TitledPane } from '../../../common/record/titled_pane'
import { Provide, useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'
import { DealInfoBloc } from '../blocs/deal_info_bloc'
import { getDealInfoSections } from './deal_info_sections'

export default function DealInfo() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const deal = useWatched(RecordDetailsBloc)
  const companyId = deal.getCompanyId()
  const productId = deal.data?.product?.id
  return (
    <TitledPane title={S.dealDetailsScreen_label_infoButton} onBack={() => navigation.selectHome()}>
      <Provide per={`${companyId} ${productId}`} blocs={() => [new DealInfoBloc(companyId, productId)]}>
        <Sections />
      </Provide>
    </TitledPane>
  )
}

function Sections() {
  const deal = useWatched(RecordDetailsBloc)
  const columns = useBloc(EntityColumnsBloc)
  const headers = useBlocState(columns)
  const info = useBloc(DealInfoBloc)
  const outcome = useBlocState(info)
  if (outcome.kind === 'Error') return <LoadAgain error={outcome.error} onPressed={() => info.getInfo()} />
  if (headers.kind === 'Error')
    return <LoadAgain error={headers.error} onPressed={() => columns.getColumns()} />
  if (outcome.kind !== 'Success' || headers.kind !== 'Success' || !deal.data) return <EntityInfoLoader />
  return <InfoSections sections={getDealInfoSections(deal.data.entity, outcome.data, columns)} />
}
