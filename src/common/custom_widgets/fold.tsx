import type { ReactNode } from 'react'
import styles from './fold.module.css'

interface Props {
  /** For the button that unfolds it. */
  id: string
  isUnfolded: boolean
  children: ReactNode
}

/** Grows to the height of its content when it is unfolded. */
export function Fold({ id, isUnfolded, children }: Props) {
  return (
    <div id={id} className={styles.fold} data-unfolded={isUnfolded}>
      <div>{children}</div>
    </div>
  )
}
