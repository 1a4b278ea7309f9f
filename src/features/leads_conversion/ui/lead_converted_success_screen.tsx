import { isValidElement } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { Button } from '../../../common/custom_widgets/button'
import { type ConvertedRecord, getConvertedRecords } from '../../../common/entity_preview/converted_records'
import { NEW_CONTACT_COLUMNS } from '../../../common/entity_preview/preview_columns'
import { RecordPreview } from '../../../common/entity_preview/record_preview'
import card from '../../../common/record/card.module.css'
import { useWatched } from '../../../core/bloc/provide'
import { navigator, useRoute } from '../../../core/navigation/navigator'
import { ToastUtils } from '../../../core/utils/toasts'
import type { ConversionDetails } from '../../../data/records/leads_repository'
import { S } from '../../../texts/l10n'
import { ConversionFrame, type ConvertedLead } from './conversion_frame'
import frame from './conversion_frame.module.css'

/** Ends a conversion: in place of all its screens, the user sees the records that the lead became. */
export function showSuccess(lead: ConvertedLead, details: ConversionDetails): void {
  const screens = navigator.state.filter(
    ({ view }) => isValidElement<{ lead?: ConvertedLead }>(view) && view.props.lead === lead,
  )
  const records = getConvertedRecords(details)
  if (records.length) navigator.push(<LeadConvertedSuccessScreen lead={lead} records={records} />)
  else ToastUtils.showCustomToast({ message: S.leadConversion_toast_converted, toastStatus: 'VALID' })
  for (const screen of screens) screen.close()
}

interface Props {
  lead: ConvertedLead
  records: readonly ConvertedRecord[]
}

function LeadConvertedSuccessScreen({ lead, records }: Props) {
  const route = useRoute()
  const labels = useWatched(EntityLabelsBloc)
  const close = () => route.close()
  return (
    <ConversionFrame
      title={S.leadConvertedSuccessScreen_title(labels.getLabel('lead'))}
      lead={lead}
      onClosed={close}
      foot={
        <div className={frame.buttons}>
          <Button isSmall label={S.leadConvertedSuccessScreen_label_done} onPressed={close} />
        </div>
      }
    >
      {records.map(({ kind, id }) => (
        <div key={kind} className={card.card}>
          <RecordPreview kind={kind} id={id} columns={kind === 'contact' ? NEW_CONTACT_COLUMNS : undefined} />
        </div>
      ))}
    </ConversionFrame>
  )
}
