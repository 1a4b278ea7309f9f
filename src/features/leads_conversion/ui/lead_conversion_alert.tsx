/*
 * Asks for confirmation, then converts the lead without making or linking any other record. The
 * selection screen opens it when nothing is ticked. Cancel closes the overlay and sends nothing;
 * confirm calls convertLead() with no argument, unlike the preview, which passes a function that
 * gives the request.
 */
import { useState } from 'react'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Button } from '../../../common/custom_widgets/button'
import { RecordDialog } from '../../../common/custom_widgets/record_dialog'
import { useWatched } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import type { ConvertedLead } from './conversion_frame'
import styles from './lead_conversion_alert.module.css'
import { useLeadConversion } from './use_lead_conversion'

export const entrance = 'overlay'

/** Asks before a lead is converted that becomes no other record. */
export default function LeadConversionAlert({ lead }: { lead: ConvertedLead }) {
  const route = useRoute()
  const conversion = useLeadConversion(lead)
  const permissions = useWatched(PermissionsBloc)
  const labels = useWatched(EntityLabelsBloc)
  const label = labels.getLabel('lead')
  // Chooses between two wordings. If the lead could have become another record, the message goes
  // on to name deal, contact and company; if the permissions allow none, it asks only for
  // confirmation. The comma after the quoted name belongs to the second wording, where the
  // sentence runs on.
  const mayBecomeRecord = permissions.getConversionKinds().length > 0
  return (
    <RecordDialog record={{ kind: 'lead', id: lead.id }} title={S.leadConversionAlert_title(label)}>
      <div className={styles.message}>
        <p>
          {S.leadConversionAlert_messagePart1(label)}
          <strong>{mayBecomeRecord ? `"${lead.name}"` : `"${lead.name}", `}</strong>
          {mayBecomeRecord
            ? S.leadConversionAlert_messagePart2(
                labels.getLabel('deal'),
                labels.getLabel('contact'),
                labels.getLabel('company'),
              )
            : S.leadConversionAlert_label_pleaseConfirm}
        </p>
        <MoreInfo label={label} />
      </div>
      <footer>
        <Button
          isSmall
          look="tertiary"
          label={S.leadConversionAlert_buttonLabel_cancel}
          onPressed={() => route.close()}
        />
        <Button
          isSmall
          label={S.leadConversionAlert_buttonLabel_confirm}
          onPressed={() => conversion.convertLead()}
        />
      </footer>
    </RecordDialog>
  )
}

/**
 * Opens one way: the button gives place to the text, and nothing folds it again while the dialog
 * stays mounted. The alert role makes screen readers announce the text as it appears, since the
 * button that was pressed is gone.
 */
function MoreInfo({ label }: { label: string }) {
  const [isExpanded, setExpanded] = useState(false)
  if (isExpanded) return <p role="alert">{S.leadConversionAlert_moreInfo_message(label)}</p>
  return (
    <button type="button" className={styles.more} onClick={() => setExpanded(true)}>
      {S.leadConversionAlert_moreInfoLabel_open}
    </button>
  )
}
