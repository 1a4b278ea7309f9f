import { useBack } from '../../core/navigation/back_button'
import { navigator, useRoute } from '../../core/navigation/navigator'
import { ToastUtils } from '../../core/utils/toasts'
import { S } from '../../texts/l10n'
import { CircularProgress } from './circular_progress'
import styles from './dialog.module.css'

/** Covers the screen while something runs that must not be disturbed. Nothing but the answer closes it. */
export function showProgressDialog(message: string = S.progressDialog_label_default): () => void {
  // What an earlier try has said is out of date.
  ToastUtils.hide()
  navigator.push(<ProgressDialog message={message} />, 'overlay')
  const route = navigator.state.at(-1)
  return () => route?.close()
}

function ProgressDialog({ message }: { message: string }) {
  useBack(true, () => {})
  return (
    <div className={styles.progress}>
      <CircularProgress />
      <p id={useRoute().titleId}>{message}</p>
    </div>
  )
}
