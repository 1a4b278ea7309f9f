import type { ReactNode } from 'react'
import styles from './fields.module.css'

/** One of the values that an input offers. */
export interface Option<Value> {
  value: Value
  text: string
  icon?: ReactNode
}

export function OptionText({ icon, text }: Option<unknown>) {
  return (
    <span className={styles.text}>
      {icon}
      <span>{text}</span>
    </span>
  )
}
