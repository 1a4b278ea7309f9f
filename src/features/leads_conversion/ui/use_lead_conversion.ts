import { useEffect, useState } from 'react'
import { RecordChangesBloc } from '../../../common/blocs/record_changes_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { useFailureToast } from '../../../common/common_error_handler'
import { useProgressDialog } from '../../../common/custom_widgets/progress_dialog'
import { useBloc, useBlocState } from '../../../core/bloc/provide'
import { LeadConversionBloc } from '../blocs/lead_conversion_bloc'
import type { ConvertedLead } from './conversion_frame'
import { showSuccess } from './lead_converted_success_screen'

/** For the screens that convert a lead: nothing else can be done meanwhile, and a success ends the conversion. */
export function useLeadConversion(lead: ConvertedLead): LeadConversionBloc {
  const sources = { changes: useBloc(RecordChangesBloc), user: useBloc(UserBloc) }
  const [conversion] = useState(() => new LeadConversionBloc(lead.id, sources))
  const outcome = useBlocState(conversion)
  useFailureToast(outcome)
  useProgressDialog(outcome)
  useEffect(() => {
    if (outcome.kind === 'Success') showSuccess(lead, outcome.data)
  }, [outcome, lead])
  return conversion
}
