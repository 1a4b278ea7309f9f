import { type KeyboardEvent, type MouseEvent, useRef, useState } from 'react'
import { navigator } from '../../../core/navigation/navigator'
import { same } from '../../../core/utils/same'
import { S } from '../../../texts/l10n'
import { DropDownIcon } from '../../res/icons'
import { ClearButton } from '../clear_button'
import { Icon } from '../icon'
import { type FrameProps, InputFrame } from '../input_frame'
import styles from './fields.module.css'
import { type Option, OptionText } from './option'
import { SearchableDialog, SearchableList } from './searchable_list'

interface Props<Value> extends Omit<FrameProps, 'suffix'> {
  options: readonly Option<Value>[]
  /** As the field shows it. One that is offered no more stays until the user picks another. */
  chosen?: Option<Value>
  onChanged: (value?: Value) => void
  /** Stands in the field as long as nothing is chosen. */
  hint?: string
  isEnabled?: boolean
  /** Offers a button that empties the field. */
  isClearable?: boolean
  /** The options open in a dialog, not in a list below the field. */
  isDialog?: boolean
}

/** Chooses one of many values, which can be searched. */
export function SearchableDropDown<Value>({
  options,
  chosen,
  onChanged,
  hint = S.multi_select_drop_down_hint,
  isEnabled = true,
  isClearable = false,
  isDialog = false,
  ...frame
}: Props<Value>) {
  const [isOpen, setOpen] = useState(false)
  const [hasKeyboard, setHasKeyboard] = useState(true)
  const field = useRef<HTMLDivElement>(null)
  const button = useRef<HTMLButtonElement>(null)
  const hasClearButton = chosen && isClearable && isEnabled

  function toggle({ detail }: MouseEvent) {
    // A click by a key has no count.
    const hasKeyboard = detail === 0 || matchMedia('(pointer: fine)').matches
    setHasKeyboard(hasKeyboard)
    if (isDialog) pickInDialog(hasKeyboard)
    else setOpen(!isOpen)
  }

  async function pickInDialog(hasKeyboard: boolean) {
    const list = { options, chosen: findChosen(), hasKeyboard }
    const picked = await navigator.push<Option<Value>>(
      <SearchableDialog title={frame.label} {...list} />,
      'overlay',
    )
    if (picked) onChanged(picked.value)
  }

  const findChosen = () => options.find(({ value }) => same(value, chosen?.value))

  function openByArrow(event: KeyboardEvent<HTMLButtonElement>) {
    if (event.key !== 'ArrowDown') return
    event.preventDefault()
    event.currentTarget.click()
  }

  function clear() {
    onChanged()
    // The button goes away, and would take the focus along.
    button.current?.focus()
  }

  return (
    <InputFrame {...frame} suffix={hasClearButton && <ClearButton onTap={clear} />}>
      {({ className, 'aria-labelledby': labelId, ...control }) => (
        <div ref={field} className={styles.field}>
          <button
            {...control}
            ref={button}
            type="button"
            role="combobox"
            aria-haspopup="dialog"
            aria-expanded={isOpen}
            aria-controls={`${control.id}-list`}
            disabled={!isEnabled}
            className={`${className} ${styles.button}`}
            onClick={toggle}
            onKeyDown={openByArrow}
          >
            {chosen ? <OptionText {...chosen} /> : <span className={styles.hint}>{hint}</span>}
            {!hasClearButton && <Icon shape={DropDownIcon} size={20} />}
          </button>
          {isOpen && (
            <SearchableList
              id={`${control.id}-list`}
              labelId={labelId}
              hasKeyboard={hasKeyboard}
              field={field}
              options={options}
              chosen={findChosen()}
              onPicked={({ value }) => onChanged(value)}
              onClosed={() => setOpen(false)}
            />
          )}
        </div>
      )}
    </InputFrame>
  )
}
