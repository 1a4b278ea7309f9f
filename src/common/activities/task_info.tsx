import styles from './task_info.module.css'

/** A value of a task or a meeting below its label. Several stand in a `dl`. */
export function TaskInfo({ label, value }: { label: string; value: string }) {
  return (
    <div className={styles.info}>
      <dt>{label}</dt>
      <dd>{value}</dd>
    </div>
  )
}
