import { S } from '../../texts/l10n'
import styles from './circular_progress.module.css'

export function CircularProgress({ size = 40, color }: { size?: number; color?: string }) {
  return (
    <div
      role="progressbar"
      aria-label={S.progressDialog_label_default}
      className={styles.progress}
      style={{ width: size, height: size, color }}
    />
  )
}
