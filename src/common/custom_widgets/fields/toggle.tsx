import { type ReactNode, useId } from 'react'
import styles from './toggle.module.css'

interface Props {
  /** Stands before the label. */
  icon?: ReactNode
  label: string
  value?: boolean
  onChanged: (value: boolean) => void
  isEnabled?: boolean
  /** A box to tick instead of a switch. */
  isCheckbox?: boolean
  helperText?: string
}

/** Something that is on or off. */
export function Toggle({
  icon,
  label,
  value = false,
  onChanged,
  isEnabled = true,
  isCheckbox = false,
  helperText,
}: Props) {
  const aboutId = useId()
  return (
    <div className={styles.toggle}>
      <label>
        <input
          type="checkbox"
          role={isCheckbox ? undefined : 'switch'}
          aria-describedby={aboutId}
          checked={value}
          disabled={!isEnabled}
          onChange={({ target }) => onChanged(target.checked)}
        />
        {icon}
        <span>{label}</span>
      </label>
      <p id={aboutId}>{helperText}</p>
    </div>
  )
}
