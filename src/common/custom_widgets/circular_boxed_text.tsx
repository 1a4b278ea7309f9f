import styles from './circles.module.css'

/** The initials beside a name. A screen reader has the name. */
export function CircularBoxedText({ text }: { text: string }) {
  return (
    <span aria-hidden className={styles.initials}>
      {text}
    </span>
  )
}
