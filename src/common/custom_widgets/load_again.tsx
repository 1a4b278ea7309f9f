import { NoConnectionException } from '../../data/network/exceptions'
import { S } from '../../texts/l10n'
import { Button } from './button'
import styles from './load_again.module.css'

/** Stands where something could not be loaded, and offers to try again. */
export function LoadAgain({ error, onPressed }: { error: unknown; onPressed: () => void }) {
  const isOffline = error instanceof NoConnectionException
  return (
    <div role="alert" className={styles.failed}>
      <p>{isOffline ? S.app_internet_unavailable : S.app_error_unknown}</p>
      <Button look="text" label={S.list_button_retry} onPressed={onPressed} />
    </div>
  )
}
