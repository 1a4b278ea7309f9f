import type { ReactNode } from 'react'
import { S } from '../../texts/l10n'
import { InkWellIconButton } from '../custom_widgets/ink_well_icon_button'
import { BackIcon } from '../res/icons'
import styles from './titled_pane.module.css'

interface Props {
  title: string
  onBack: () => void
  children: ReactNode
}

/** A pane that a card has opened, below its title and the way back. */
export function TitledPane({ title, onBack, children }: Props) {
  return (
    <section aria-label={title} className={styles.pane}>
      <header className={styles.title}>
        <InkWellIconButton icon={BackIcon} label={S.app_button_back} onTap={onBack} />
        <h2>{title}</h2>
      </header>
      {children}
    </section>
  )
}
