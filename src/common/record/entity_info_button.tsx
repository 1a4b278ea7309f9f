import type { IconNode } from 'lucide'
import { useBloc } from '../../core/bloc/provide'
import { Icon } from '../custom_widgets/icon'
import { ForwardIcon } from '../res/icons'
import styles from './card.module.css'
import { EntityDetailsNavigationBloc, type LoadPane } from './entity_details_navigation_bloc'

interface Props {
  icon: IconNode
  title: string
  subtitle?: string
  pane: LoadPane
}

/** The card through which a page opens one of its panes. */
export function EntityInfoButton({ icon, title, subtitle, pane }: Props) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  return (
    <button type="button" className={`${styles.card} ${styles.line}`} onClick={() => navigation.select(pane)}>
      <Icon shape={icon} size={28} color="var(--primary)" />
      <span className={styles.texts}>
        <span>{title}</span>
        {subtitle && <small>{subtitle}</small>}
      </span>
      <Icon shape={ForwardIcon} size={20} color="var(--secondary)" />
    </button>
  )
}
