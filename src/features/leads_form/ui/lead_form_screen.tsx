import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { BlankSlate } from '../../../common/custom_widgets/blank_slate'
import { PlainPage } from '../../../common/custom_widgets/plain_page'
import { useBloc } from '../../../core/bloc/provide'
import { S } from '../../../texts/l10n'

export default function LeadFormScreen() {
  const labels = useBloc(EntityLabelsBloc)
  return (
    <PlainPage>
      <BlankSlate title={S.entityForm_headerLabel_addLead(labels.getLabel('lead'))} />
    </PlainPage>
  )
}
