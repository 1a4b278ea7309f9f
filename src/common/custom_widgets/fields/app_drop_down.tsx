import { CSPProvider } from '@base-ui/react/csp-provider'
import { Select } from '@base-ui/react/select'
import { type ReactNode, type RefObject, useRef, useState } from 'react'
import { useBack } from '../../../core/navigation/back_button'
import { same } from '../../../core/utils/same'
import { S } from '../../../texts/l10n'
import { DropDownIcon } from '../../res/icons'
import { clearOfBars } from '../clear_of_bars'
import { Icon } from '../icon'
import { type FrameProps, InputFrame } from '../input_frame'
import list from '../option_list.module.css'
import { Chips } from './chips'
import styles from './fields.module.css'
import { type Option, OptionText } from './option'

interface Props<Value> extends Omit<FrameProps, 'suffix'> {
  options: readonly Option<Value>[]
  /** Stands in the field as long as nothing is chosen. */
  hint?: string
  isEnabled?: boolean
  /** Shows what is chosen, but offers nothing else. */
  isReadOnly?: boolean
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
export function MultiSelectDropDown<Value>({
  value,
  onChanged,
  hint = S.multi_select_drop_down_hint,
  ...field
}: MultiProps<Value>) {
  const chosen = value.flatMap((picked) => find(field.options, picked) ?? [])
  return (
    <DropDown
      {...field}
      hint={chosen.length ? undefined : hint}
      onPicked={(picked) => value.some((other) => same(other, picked)) || onChanged([...value, picked])}
    >
      {(id) => (
        <Chips
          fieldId={id}
          className={styles.chips}
          options={chosen}
          onRemoved={(removed) => onChanged(value.filter((other) => !same(other, removed)))}
        />
      )}
    </DropDown>
  )
}

interface DropDownProps<Value> extends Props<Value> {
  chosen?: Option<Value>
  onPicked: (value: Value) => void
  /** Lies over the field, whose id it gets. */
  children?: (id: string) => ReactNode
}

function DropDown<Value>({
  options,
  hint,
  isEnabled = true,
  isReadOnly = false,
  chosen,
  onPicked,
  children,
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
      disabled={!isEnabled || isReadOnly}
    >
      <InputFrame {...frame}>
        {({ className, ...control }) => (
          <div ref={field} className={styles.field}>
            <Select.Trigger
              {...control}
              aria-labelledby={undefined}
              className={`${className} ${styles.button}`}
            >
              {chosen && isEnabled ? <OptionText {...chosen} /> : <span className={styles.hint}>{hint}</span>}
              <Icon shape={DropDownIcon} size={20} />
            </Select.Trigger>
            {children?.(control.id)}
            <Choices options={options} field={field} labelId={control['aria-labelledby']} />
          </div>
        )}
      </InputFrame>
    </Select.Root>
  )
}

interface ChoicesProps<Value> {
  options: readonly Option<Value>[]
  field: RefObject<HTMLElement | null>
  labelId: string
}

/** The list that opens below the field, or above it where there is more room. */
function Choices<Value>({ options, field, labelId }: ChoicesProps<Value>) {
  return (
    <Select.Portal container={field}>
      <CSPProvider disableStyleElements>
        <Select.Positioner
          alignItemWithTrigger={false}
          align="start"
          positionMethod="fixed"
          sideOffset={4}
          collisionBoundary={clearOfBars()}
          className={list.place}
        >
          <Select.Popup aria-labelledby={labelId} className={list.list}>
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
  )
}

const find = <Value,>(options: readonly Option<Value>[], value?: Value) =>
  options.find((option) => same(option.value, value))
