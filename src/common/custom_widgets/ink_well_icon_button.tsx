import type { IconNode } from 'lucide'
import { Icon } from './icon'
import styles from './ink_well_icon_button.module.css'

interface Props {
  icon: IconNode
  size?: number
  color?: string
  /** Read out by screen readers. */
  label: string
  /** Without it the button is there, but disabled. */
  onTap?: () => void
}

/** An icon that can be tapped. The focus stays where it is, so that the phone's keyboard does too. */
export function InkWellIconButton({ icon, size, color, label, onTap }: Props) {
  return (
    <button
      type="button"
      aria-label={label}
      className={styles.button}
      disabled={!onTap}
      onMouseDown={(event) => event.preventDefault()}
      onClick={onTap}
    >
      <Icon shape={icon} size={size} color={color} />
    </button>
  )
}
