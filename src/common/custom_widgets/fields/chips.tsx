import { useRef } from 'react'
import { S } from '../../../texts/l10n'
import { CloseIcon } from '../../res/icons'
import { InkWellIconButton } from '../ink_well_icon_button'
import styles from './chips.module.css'
import type { Option } from './option'

interface Props<Value> {
  fieldId: string
  /** Says where they stand in the field. */
  className?: string
  options: readonly Option<Value>[]
  /** Without it, they can only be read. */
  onRemoved?: (value: Value) => void
}

/** The text of a chip is a label of the field: a tap on it opens the list, and a screen reader reads it out. */
export function Chips<Value>({ fieldId, className, options, onRemoved }: Props<Value>) {
  const row = useRef<HTMLUListElement>(null)

  function remove(value: Value) {
    onRemoved?.(value)
    // The button goes away, and would take the focus along.
    if (row.current?.contains(document.activeElement)) document.getElementById(fieldId)?.focus()
  }

  return (
    <ul ref={row} className={`${styles.chips} ${className}`}>
      {options.map(({ value, text }) => (
        <li key={JSON.stringify(value)} ref={scrollTo}>
          <label htmlFor={fieldId}>{text}</label>
          {onRemoved && (
            <InkWellIconButton
              icon={CloseIcon}
              size={14}
              label={S.multi_select_drop_down_remove(text)}
              onTap={() => remove(value)}
            />
          )}
        </li>
      ))}
    </ul>
  )
}

/** Brings a new chip into view at the end of its row. */
function scrollTo(chip: HTMLElement | null) {
  chip?.parentElement?.scrollTo({ left: chip.offsetLeft })
}
