import { InfoPane } from '../../../common/info/info_pane'
import { EntityDetailsNavigationBloc } from '../../../common/record/entity_details_navigation_bloc'
import { useBloc } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'

export default function ContactInfo() {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  return (
    <InfoPane title={S.contact_details_screen_info_button_label} onBack={() => navigation.selectHome()} />
  )
}
