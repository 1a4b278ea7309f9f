import { useEffect } from 'react'
import type { UiState } from '../../core/bloc/states_events'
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

/** Holds the user on the screen that asks for something, so that it can tell the outcome. */
export function useProgressDialog(outcome: UiState<unknown>): void {
  useEffect(() => {
    if (outcome.kind === 'Progress') return showProgressDialog()
  }, [outcome])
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
