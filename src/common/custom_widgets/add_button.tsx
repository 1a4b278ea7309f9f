import type { IconNode } from 'lucide'
import type { ReactNode } from 'react'
import { AddIcon } from '../res/icons'
import styles from './add_button.module.css'
import { Icon } from './icon'

interface Props {
  icon?: IconNode
  /** Read out by screen readers. */
  label: string
  onPressed: () => void
}

/** The round button at the end of a bar. It adds a record, unless told otherwise. */
export function AddButton(props: Props) {
  return (
    <ConcaveNotch>
      <RoundButton {...props} />
    </ConcaveNotch>
  )
}

/** The same button where there is no bar. */
export function RoundButton({ icon = AddIcon, label, onPressed }: Props) {
  return (
    <div className={styles.round}>
      <button type="button" aria-label={label} className={styles.button} onClick={onPressed}>
        <Icon shape={icon} />
      </button>
    </div>
  )
}

/** The end of a bar, as high as the bar, with a notch in its upper edge for a round button of 56 px. */
export function ConcaveNotch({ hasShadow = true, children }: { hasShadow?: boolean; children?: ReactNode }) {
  return (
    <div className={styles.notch} data-shadow={hasShadow}>
      <div className={styles.place}>{children}</div>
    </div>
  )
}
