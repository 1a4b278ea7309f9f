import { CSPProvider } from '@base-ui/react/csp-provider'
import { Select } from '@base-ui/react/select'
import { type ReactNode, useRef, useState } from 'react'
import { useBack } from '../../../core/navigation/back_button'
import { same } from '../../../core/utils/same'
import { S } from '../../../generated/l10n'
import { CloseIcon, DropDownIcon } from '../../res/icons'
import { InkWellIconButton } from '../ink_well_icon_button'
import { type FrameProps, InputFrame } from '../input_frame'
import list from '../option_list.module.css'
import styles from './fields.module.css'

export interface Option<Value> {
  value: Value
  text: string
  icon?: ReactNode
}

interface Props<Value> extends Omit<FrameProps, 'suffix'> {
  options: readonly Option<Value>[]
  isEnabled?: boolean
  /** Stands in the field as long as nothing is chosen. */
  hint?: string
}

interface SingleProps<Value> extends Props<Value> {
  /** One that is not among the options is like none. */
  value?: Value
  onChanged: (value: Value) => void
}

/** Chooses one of a few values. */
export function AppDropDown<Value>({ value, onChanged, ...field }: SingleProps<Value>) {
  return <DropDown {...field} chosen={find(field.options, value)} onPicked={onChanged} />
}

interface MultiProps<Value> extends Props<Value> {
  value: readonly Value[]
  onChanged: (value: Value[]) => void
}

/** Collects some of a few values, in the order in which they are picked. */
export function MultiSelectDropDown<Value>({ value, onChanged, ...field }: MultiProps<Value>) {
  const chips = value.flatMap((picked) => find(field.options, picked) ?? [])
  return (
    <DropDown
      hint={S.multi_select_drop_down_hint}
      {...field}
      chips={chips}
      onPicked={(picked) => value.some((other) => same(other, picked)) || onChanged([...value, picked])}
      onRemoved={(removed) => onChanged(value.filter((other) => !same(other, removed)))}
    />
  )
}

interface DropDownProps<Value> extends Props<Value> {
  chosen?: Option<Value>
  onPicked: (value: Value) => void
  /** Stand in the field, each with a button to remove it. */
  chips?: readonly Option<Value>[]
  onRemoved?: (value: Value) => void
}

function DropDown<Value>({
  options,
  isEnabled = true,
  hint,
  chosen,
  onPicked,
  chips = [],
  onRemoved,
  ...frame
}: DropDownProps<Value>) {
  const [isOpen, setOpen] = useState(false)
  useBack(isOpen, () => setOpen(false))
  const field = useRef<HTMLDivElement>(null)
  return (
    <Select.Root<Value>
      value={chosen?.value ?? null}
      // When the options change, it would choose another one by itself.
      onValueChange={(picked, { reason }) => reason === 'item-press' && onPicked(picked as Value)}
      isItemEqualToValue={same}
      open={isOpen}
      onOpenChange={setOpen}
      disabled={!isEnabled}
    >
      <InputFrame {...frame}>
        {({ className, ...control }) => (
          <div ref={field} className={styles.field}>
            <Select.Trigger
              {...control}
              // The chips are labels, too.
              aria-labelledby={undefined}
              className={`${className} ${styles.button}`}
            >
              {chosen && isEnabled ? (
                <OptionText {...chosen} />
              ) : (
                <span className={styles.hint}>{chips.length === 0 && hint}</span>
              )}
              <DropDownIcon size={20} />
            </Select.Trigger>
            {chips.length > 0 && (
              <ul className={styles.chips}>
                {chips.map(({ value, text }) => (
                  <li key={JSON.stringify(value)} ref={scrollTo}>
                    <label htmlFor={control.id}>{text}</label>
                    <InkWellIconButton
                      icon={<CloseIcon size={14} />}
                      label={S.multi_select_drop_down_remove(text)}
                      onTap={() => onRemoved?.(value)}
                    />
                  </li>
                ))}
              </ul>
            )}
          </div>
        )}
      </InputFrame>
      <Select.Portal container={field}>
        <CSPProvider disableStyleElements>
          <Select.Positioner
            alignItemWithTrigger={false}
            positionMethod="fixed"
            sideOffset={4}
            className={list.place}
          >
            <Select.Popup className={list.list}>
              {options.map((option) => (
                <Select.Item
                  key={JSON.stringify(option.value)}
                  value={option.value}
                  label={option.text}
                  className={list.option}
                >
                  <OptionText {...option} />
                </Select.Item>
              ))}
            </Select.Popup>
          </Select.Positioner>
        </CSPProvider>
      </Select.Portal>
    </Select.Root>
  )
}

/** Brings a new chip into view at the end of its row. */
function scrollTo(chip: HTMLElement | null) {
  chip?.parentElement?.scrollTo({ left: chip.offsetLeft })
}

function OptionText({ icon, text }: Option<unknown>) {
  return (
    <span className={styles.text}>
      {icon}
      <span>{text}</span>
    </span>
  )
}

const find = <Value,>(options: readonly Option<Value>[], value?: Value) =>
  options.find((option) => same(option.value, value))
