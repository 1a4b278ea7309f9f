import { type ComponentProps, type ReactNode, useId } from 'react'
import styles from './text_input.module.css'

interface Props extends Omit<ComponentProps<'input'>, 'id' | 'placeholder' | 'onChange'> {
  label: string
  value: string
  onChanged: (value: string) => void
  error?: string
  /** Stands at the end of the line, such as the eye of a password. */
  suffix?: ReactNode
}

/** A line to type in. Its label stands in the empty line and moves above it when the line is used. */
export function TextInput({ label, onChanged, error, suffix, ...input }: Props) {
  const id = useId()
  return (
    <div className={styles.field}>
      <div className={styles.line}>
        <input
          {...input}
          id={id}
          placeholder=" "
          onChange={(event) => onChanged(event.target.value)}
          aria-invalid={error !== undefined}
          aria-describedby={`${id}-error`}
        />
        <label htmlFor={id}>{label}</label>
        {suffix}
      </div>
      <p id={`${id}-error`} className={styles.error}>
        {error}
      </p>
    </div>
  )
}
