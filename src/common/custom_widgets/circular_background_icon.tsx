import type { ReactNode } from 'react'
import styles from './circles.module.css'

export function CircularBackgroundIcon({ icon }: { icon: ReactNode }) {
  return <span className={styles.icon}>{icon}</span>
}
