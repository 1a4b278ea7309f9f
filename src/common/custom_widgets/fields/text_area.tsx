import { InputFrame } from '../input_frame'
import styles from './fields.module.css'

interface Props {
  label: string
  value?: string
  onChanged: (value: string) => void
  isEnabled?: boolean
  error?: string
  helperText?: string
}

/** Three lines to type in. Enter begins a new one. */
export function TextArea({ value = '', onChanged, isEnabled = true, ...frame }: Props) {
  return (
    <InputFrame {...frame} isEmpty={value === ''}>
      {({ className, ...control }) => (
        <textarea
          {...control}
          rows={3}
          className={`${className} ${styles.paragraph}`}
          value={value}
          disabled={!isEnabled}
          onChange={({ target }) => onChanged(target.value)}
        />
      )}
    </InputFrame>
  )
}
