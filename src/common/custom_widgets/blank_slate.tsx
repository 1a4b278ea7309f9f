import styles from './blank_slate.module.css'

interface Props {
  image?: string
  title?: string
  message?: string
}

/** What a list shows when it has nothing to show, in the place of the list. */
export function BlankSlate({ image, title, message }: Props) {
  return (
    <div className={styles.place}>
      {image && <img src={image} alt="" />}
      {title && <p className={styles.title}>{title}</p>}
      {message && <p className={styles.message}>{message}</p>}
    </div>
  )
}
