import { isSameReference } from '../../../data/records/entity_type'
import { ClearButton } from '../clear_button'
import { InfoButton } from '../info_button'
import type { FrameProps } from '../input_frame'
import { type LookupOption, type OptionLook, OptionSearch, useOptionSearch } from './option_search'

export interface LookupProps<Option> extends Omit<FrameProps, 'suffix'>, OptionLook<Option> {
  /** The chosen option. */
  value?: Option
  onChanged: (value?: Option) => void
  /** Finds the options for a text. A field that begins to offer something else needs a new `key`. */
  getOptions: (text: string) => Promise<readonly Option[]>
  /** Asks the user before another choice, or none, takes effect. */
  confirmChange?: () => Promise<boolean>
  isEnabled?: boolean
  isClearable?: boolean
  /** Says why the choice is what it is. */
  info?: string
}

/** Chooses one of many records: they are searched while the user types. */
export function Lookup<Option extends LookupOption>({
  value,
  onChanged,
  getOptions,
  confirmChange,
  isEnabled = true,
  isClearable = true,
  info,
  ...frame
}: LookupProps<Option>) {
  const search = useOptionSearch(getOptions)

  function choose(option: Option, event: Event) {
    // Who has tapped an option doesn't need the phone's keyboard any more.
    if (!(event instanceof KeyboardEvent)) search.input.current?.blur()
    if (!value || !isSameReference(option, value)) change(option)
  }

  async function change(option?: Option) {
    if (confirmChange) {
      const isConfirmed = await confirmChange()
      // The focus, back in the input, has opened the list again.
      search.close()
      if (!isConfirmed) return
    }
    onChanged(option)
    if (!option) search.keepFocus()
  }

  const clearButton = value && isEnabled && isClearable && <ClearButton onTap={() => change()} />
  return (
    <OptionSearch
      {...frame}
      search={search}
      value={value}
      onPicked={choose}
      isEnabled={isEnabled}
      suffix={info ? <InfoButton text={info} /> : clearButton}
    />
  )
}
