import { Icon } from '../custom_widgets/icon'
import { LostIcon, WonIcon } from '../res/icons'
import styles from './closed_icon.module.css'

/** A thumb: up for a won record, down for a lost or unqualified one. */
export function ClosedIcon({ isWon }: { isWon: boolean }) {
  return (
    <span className={styles.icon} data-won={isWon}>
      <Icon shape={isWon ? WonIcon : LostIcon} size={14} />
    </span>
  )
}
