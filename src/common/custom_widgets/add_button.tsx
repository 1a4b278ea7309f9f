import type { IconNode } from 'lucide'
import type { ReactNode } from 'react'
import { AddIcon } from '../res/icons'
import styles from './add_button.module.css'
import { CircularProgress } from './circular_progress'
import { Icon } from './icon'

interface Props {
  icon?: IconNode
  /** Read out by screen readers. */
  label: string
  /** Without one, the button stands at the same place, but alone. */
  hasBar?: boolean
  /** Shows that it is at work in place of the icon. */
  isBusy?: boolean
  onPressed: () => void
}

/** The round button at the end of a bar. It adds a record, unless told otherwise. */
export function AddButton({ icon = AddIcon, label, hasBar = true, isBusy = false, onPressed }: Props) {
  return (
    <ConcaveNotch hasBar={hasBar}>
      <button type="button" aria-label={label} className={styles.button} onClick={onPressed}>
        {isBusy ? <CircularProgress size={24} color="white" /> : <Icon shape={icon} />}
      </button>
    </ConcaveNotch>
  )
}

/** The end of a bar, as high as the bar, with a notch in its upper edge for a round button of 56 px. */
export function ConcaveNotch({ hasBar = true, children }: { hasBar?: boolean; children?: ReactNode }) {
  return (
    <div className={styles.notch} data-bar={hasBar}>
      <div className={styles.place}>{children}</div>
    </div>
  )
}
