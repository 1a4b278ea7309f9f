import { useBloc, useBlocState } from '../../core/bloc/provide'
import { ToastUtils } from '../../core/utils/toasts'
import { DeletionBloc } from '../blocs/deletion_bloc'
import { useFailureToast } from '../common_error_handler'
import { confirm } from './confirmation_alert'
import { useProgressDialog } from './progress_dialog'

/** Deletes a record through the `DeletionBloc` around this, once the user has confirmed it, and tells the outcome. */
export function useDeletion(question: Parameters<typeof confirm>[0], deletedMessage: string) {
  const deletion = useBloc(DeletionBloc)
  const outcome = useBlocState(deletion)
  useFailureToast(outcome)
  useProgressDialog(outcome)
  return async (id: number) => {
    if (!(await confirm(question))) return
    await deletion.delete(id)
    if (deletion.state.kind === 'Success')
      ToastUtils.showCustomToast({ message: deletedMessage, toastStatus: 'VALID' })
  }
}
