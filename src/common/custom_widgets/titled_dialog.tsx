import type { ReactNode } from 'react'
import { useRoute } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { CloseIcon } from '../res/icons'
import dialog from './dialog.module.css'
import { InkWellIconButton } from './ink_well_icon_button'
import styles from './titled_dialog.module.css'

interface Props {
  /** Adorns the title where there is room for both. */
  mark?: ReactNode
  title: string
  /** Stands below the title. */
  subtitle?: string
  /** Stand before the close button. */
  buttons?: ReactNode
  /** Can't be closed before something is done. */
  isBusy?: boolean
  className?: string
  children: ReactNode
}

/** The look of a dialog that is closed by a button in its title bar. */
export function TitledDialog({
  mark,
  title,
  subtitle,
  buttons,
  isBusy = false,
  className = '',
  children,
}: Props) {
  const route = useRoute()
  return (
    <div className={`${dialog.dialog} ${className}`}>
      <header className={styles.header}>
        {mark && <span className={styles.mark}>{mark}</span>}
        <div className={styles.titles}>
          <h2 id={route.titleId}>{title}</h2>
          {subtitle && <p>{subtitle}</p>}
        </div>
        {buttons}
        <InkWellIconButton
          icon={CloseIcon}
          label={S.app_button_close}
          onTap={isBusy ? undefined : () => route.close()}
        />
      </header>
      {children}
    </div>
  )
}
