import type { ReactNode } from 'react'
import { S } from '../../texts/l10n'
import styles from './app_default_shimmer.module.css'

/** Stands for what is still loading: every empty element in it is a grey bar, and a light moves across them. */
export function AppDefaultShimmer({ children }: { children: ReactNode }) {
  return (
    <div role="progressbar" aria-label={S.progressDialog_label_default} className={styles.shimmer}>
      {children}
    </div>
  )
}
