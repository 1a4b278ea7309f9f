import type { ReactNode } from 'react'
import styles from './activity_infos.module.css'

interface Props {
  /** By their labels. */
  values: readonly (readonly [string, string | undefined])[]
  /** Stands in place of an empty value. */
  missing: string
  children?: ReactNode
}

/** The values of a task or a meeting, each below its label. */
export function ActivityInfos({ values, missing, children }: Props) {
  return (
    <dl className={styles.infos}>
      {values.map(([label, value]) => (
        <ActivityInfo key={label} label={label} value={value?.trim() ? value : missing} />
      ))}
      {children}
    </dl>
  )
}

export function ActivityInfo({ label, value }: { label: string; value: string }) {
  return (
    <div className={styles.info}>
      <dt>{label}</dt>
      <dd>{value}</dd>
    </div>
  )
}
