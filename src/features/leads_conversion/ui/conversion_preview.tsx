/*
 * Shows, for each kind that the lead will become, either the name of the existing record picked or
 * the values in the new record's form, and offers to convert. It reads the same EntityConversion
 * that the wizard's tabs wrote to, so the wizard checks and completes that before it pushes this
 * screen. Only the convert button sends anything; the edit and close buttons both just close this
 * route.
 */
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { Button } from '../../../common/custom_widgets/button'
import { EntityPreviewLayout } from '../../../common/entity_preview/entity_preview_layout'
import { useWatched } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import type { EntityConversion } from '../blocs/entity_conversion'
import { ConversionFrame, type ConvertedLead } from './conversion_frame'
import frame from './conversion_frame.module.css'
import { LeadConversionInfo } from './lead_conversion_info'
import { getPreviewItems } from './preview_items'
import { useLeadConversion } from './use_lead_conversion'

interface Props {
  conversion: EntityConversion
  lead: ConvertedLead
}

/** Shows what the lead will become before anything is sent. */
export function ConversionPreview({ conversion, lead }: Props) {
  const route = useRoute()
  const labels = useWatched(EntityLabelsBloc)
  // The convert button hands over a function, so the request is put together when the button is
  // pressed and not while the screen draws.
  const sending = useLeadConversion(lead)
  return (
    <ConversionFrame
      title={S.leadConversion_title(labels.getLabel('lead'))}
      lead={lead}
      onClosed={() => route.close()}
      foot={
        <>
          <LeadConversionInfo kinds={conversion.kinds} />
          <div className={frame.buttons}>
            <Button
              isSmall
              look="stroked"
              label={S.leadConversionPreviewScreen_label_edit}
              onPressed={() => route.close()}
            />
            <Button
              isSmall
              label={S.leadConversionPreviewScreen_label_convert}
              onPressed={() => sending.convertLead(() => conversion.getRequest())}
            />
          </div>
        </>
      }
    >
      {conversion.kinds.map((kind) => {
        // An existing record goes before the form: with a contact picked, its preview is a single
        // item with the name, and what the contact's form holds is left out.
        const existing = conversion.getExisting(kind)
        const items = existing
          ? [{ header: S.entityPreview_label_name(labels.getLabel(kind)), value: existing.name }]
          : getPreviewItems(conversion.forms[kind])
        return <EntityPreviewLayout key={kind} kind={kind} hasDivider items={items} />
      })}
    </ConversionFrame>
  )
}
