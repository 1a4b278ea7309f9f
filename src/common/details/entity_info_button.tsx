import type { IconNode } from 'lucide'
import { Icon } from '../custom_widgets/icon'
import { ForwardIcon } from '../res/icons'
import styles from './card.module.css'

interface Props {
  icon: IconNode
  title: string
  subtitle?: string
  onTap: () => void
}

/** The card through which a page opens one of its panes. */
export function EntityInfoButton({ icon, title, subtitle, onTap }: Props) {
  return (
    <button type="button" className={`${styles.card} ${styles.line}`} onClick={onTap}>
      <Icon shape={icon} size={28} color="var(--primary)" />
      <span className={styles.texts}>
        <span>{title}</span>
        {subtitle && <small>{subtitle}</small>}
      </span>
      <Icon shape={ForwardIcon} size={20} color="var(--secondary)" />
    </button>
  )
}
