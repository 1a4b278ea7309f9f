import { useEffect } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { useFailureToast } from '../../../common/common_error_handler'
import { Button } from '../../../common/custom_widgets/button'
import { showProgressDialog } from '../../../common/custom_widgets/progress_dialog'
import { EntityPreviewLayout } from '../../../common/entity_preview/entity_preview_layout'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import type { EntityConversion } from '../blocs/entity_conversion'
import { LeadConversionBloc } from '../blocs/lead_conversion_bloc'
import { type ConvertedLead, ConversionFrame } from './conversion_frame'
import styles from './conversion_preview.module.css'
import { LeadConversionInfo } from './lead_conversion_info'
import { showSuccess } from './lead_converted_success_screen'
import { getPreviewItems } from './preview_items'

interface Props {
  conversion: EntityConversion
  lead: ConvertedLead
}

/** Shows what the lead will become before anything is sent. */
export function ConversionPreview(props: Props) {
  return (
    <Provide
      blocs={(find) => [
        new LeadConversionBloc(props.lead.id, { changes: find(RecordChangesBloc), user: find(UserBloc) }),
      ]}
    >
      <Preview {...props} />
    </Provide>
  )
}

function Preview({ conversion, lead }: Props) {
  const route = useRoute()
  const labels = useBloc(EntityLabelsBloc)
  useBlocState(labels)
  const sending = useBloc(LeadConversionBloc)
  const outcome = useBlocState(sending)
  useFailureToast(outcome)
  useEffect(() => {
    if (outcome.kind === 'Progress') return showProgressDialog()
    if (outcome.kind === 'Success') showSuccess(lead, outcome.data)
  }, [outcome, lead])

  const convert = async () => sending.convertLead(await conversion.getRequest())
  return (
    <ConversionFrame
      title={S.leadConversion_title(labels.getLabel('lead'))}
      lead={lead}
      onClosed={() => route.close()}
      foot={
        <>
          <LeadConversionInfo kinds={conversion.kinds} />
          <div className={styles.buttons}>
            <Button
              isSmall
              look="stroked"
              label={S.leadConversionPreviewScreen_label_edit}
              onPressed={() => route.close()}
            />
            <Button isSmall label={S.leadConversionPreviewScreen_label_convert} onPressed={convert} />
          </div>
        </>
      }
    >
      {conversion.kinds.map((kind) => {
        const existing = conversion.getExisting(kind)
        const items = existing
          ? [{ header: S.entityPreview_label_name(labels.getLabel(kind)), value: existing.name }]
          : getPreviewItems(conversion.forms[kind])
        return <EntityPreviewLayout key={kind} kind={kind} hasDivider items={items} />
      })}
    </ConversionFrame>
  )
}
