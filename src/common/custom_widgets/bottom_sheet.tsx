import type { ReactNode } from 'react'
import { useRoute } from '../../core/navigation/navigator'
import { S } from '../../generated/l10n'
import { CloseIcon } from '../res/icons'
import styles from './bottom_sheet.module.css'
import { InkWellIconButton } from './ink_well_icon_button'

/** What a route that comes up as a sheet looks like: its title with a way out, and the content below. */
export function BottomSheet({ title, children }: { title: string; children: ReactNode }) {
  const route = useRoute()
  return (
    <div className={styles.sheet}>
      <header>
        <h2 id={route.titleId}>{title}</h2>
        <InkWellIconButton icon={<CloseIcon />} label={S.app_button_close} onTap={() => route.close()} />
      </header>
      {children}
    </div>
  )
}
