import { type ReactNode, useId } from 'react'
import styles from './input_frame.module.css'

export interface FrameProps {
  label: string
  error?: string
  /** Stands below the line as long as there is no error. */
  helperText?: string
  /** Stands at the end of the line, such as the eye of a password. */
  suffix?: ReactNode
}

interface Props extends FrameProps {
  /** In an empty line without a hint of its own stands the label. */
  isEmpty?: boolean
  /** Draws the input with the attributes that tie it to its label and texts. */
  children: (control: ReturnType<typeof useControl>) => ReactNode
}

/** The frame of every input: the label above, the line below, and the error or help under that. */
export function InputFrame({ label, error, helperText, suffix, isEmpty = false, children }: Props) {
  const control = useControl(error)
  return (
    <div className={styles.frame} data-empty={isEmpty}>
      <label id={control['aria-labelledby']} htmlFor={control.id}>
        {label}
      </label>
      <div className={styles.line}>
        {children(control)}
        {suffix}
      </div>
      <p id={control['aria-describedby']} className={error ? styles.error : styles.helperText}>
        {error ?? helperText}
      </p>
    </div>
  )
}

function useControl(error?: string) {
  const id = useId()
  return {
    id,
    className: styles.control,
    'aria-labelledby': `${id}-label`,
    'aria-invalid': error !== undefined,
    'aria-describedby': `${id}-about`,
  }
}
