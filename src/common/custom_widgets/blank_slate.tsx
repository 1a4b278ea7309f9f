import styles from './blank_slate.module.css'

interface Props {
  image?: string
  title?: string
  message?: string
}

/** Stands in place of an empty list. */
export function BlankSlate({ image, title, message }: Props) {
  return (
    <div className={styles.place}>
      {image && <img src={image} alt="" />}
      {title && <p className={styles.title}>{title}</p>}
      {message && <p className={styles.message}>{message}</p>}
    </div>
  )
}
