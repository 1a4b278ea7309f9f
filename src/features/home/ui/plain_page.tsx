import type { ReactNode } from 'react'
import { InkWellIconButton } from '../../../common/custom_widgets/ink_well_icon_button'
import { BackIcon } from '../../../common/res/icons'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import styles from './plain_page.module.css'

interface Props {
  /** The button in the corner of the bar; it goes back, unless told otherwise. */
  corner?: ReactNode
  children: ReactNode
}

/** An empty bar, and the content below. */
export function PlainPage({ corner = <BackButton />, children }: Props) {
  return (
    <main className={styles.page}>
      <header>{corner}</header>
      {children}
    </main>
  )
}

function BackButton() {
  const route = useRoute()
  return <InkWellIconButton icon={BackIcon} label={S.app_button_back} onTap={() => route.close()} />
}
