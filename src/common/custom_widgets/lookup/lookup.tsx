import { Combobox } from '@base-ui/react/combobox'
import { type FocusEvent, type RefObject, useRef, useState } from 'react'
import { useBlocState } from '../../../core/bloc/provide'
import type { UiState } from '../../../core/bloc/states_events'
import { useBack } from '../../../core/navigation/back_button'
import type { LookupContent } from '../../../data/records/lookup_repository'
import { S } from '../../../texts/l10n'
import { CloseIcon } from '../../res/icons'
import { CircularProgress } from '../circular_progress'
import { InkWellIconButton } from '../ink_well_icon_button'
import { type FrameProps, InputFrame } from '../input_frame'
import { LoadAgain } from '../load_again'
import { OptionList } from '../option_list'
import list from '../option_list.module.css'
import styles from './lookup.module.css'
import { LookupBloc, MinCharsException } from './lookup_bloc'

interface Props<Option> extends Omit<FrameProps, 'suffix'> {
  /** The chosen option. */
  value?: Option
  onChanged: (value?: Option) => void
  /** Finds the options for a text. A field that begins to offer something else needs a new `key`. */
  getOptions: (text: string) => Promise<readonly Option[]>
  isEnabled?: boolean
}

/** Chooses one of many records: they are searched while the user types. */
export function Lookup<Option extends LookupContent>({
  value,
  onChanged,
  getOptions,
  isEnabled = true,
  ...frame
}: Props<Option>) {
  const [bloc] = useState(() => new LookupBloc(getOptions))
  const found = useBlocState(bloc)
  const [isSearching, setSearching] = useState(false)
  /** Stands in place of the choice until the search is over. */
  const [typed, setTyped] = useState<string>()
  const input = useRef<HTMLInputElement>(null)
  const field = useRef<HTMLDivElement>(null)
  const isLoading = isSearching && found.kind === 'Progress'

  function search(text?: string) {
    setSearching(true)
    setTyped(text)
    bloc.search(text ?? '')
    if (text === undefined && document.activeElement === input.current) input.current?.select()
  }

  function close() {
    setSearching(false)
    setTyped(undefined)
  }
  useBack(isSearching, close)

  /** The focus also goes when the user looks into another app for a moment, but the document keeps it then. */
  function closeWhenLeft({ target, currentTarget, relatedTarget }: FocusEvent) {
    if (document.activeElement !== target && !currentTarget.contains(relatedTarget)) close()
  }

  function choose(option: Option, event: Event) {
    onChanged(option)
    // Who has tapped an option doesn't need the phone's keyboard any more.
    if (!(event instanceof KeyboardEvent)) input.current?.blur()
  }

  function clear() {
    onChanged()
    // The button goes away, and would take the focus along.
    if (field.current?.parentElement?.contains(document.activeElement)) input.current?.focus()
  }

  const clearButton = value && isEnabled && (
    <InkWellIconButton icon={CloseIcon} size={20} label={S.lookup_button_clear} onTap={clear} />
  )
  return (
    <Combobox.Root
      items={found.kind === 'Success' ? found.data : []}
      filter={null}
      value={value ?? null}
      isItemEqualToValue={(one, other) => one.id === other.id}
      onValueChange={(option, { event }) => option && choose(option, event)}
      inputValue={typed ?? value?.name ?? ''}
      onInputValueChange={(text, { reason }) => reason === 'input-change' && search(text)}
      open={isSearching && !isLoading}
      onOpenChange={(isOpening, { reason }) => {
        if (!isOpening) close()
        else if (!isSearching && reason !== 'input-change') search()
      }}
      disabled={!isEnabled}
    >
      <InputFrame {...frame} suffix={isLoading ? <Searching /> : clearButton}>
        {(control) => (
          // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here, it is only left
          <div ref={field} className={list.field} onBlur={closeWhenLeft}>
            <Combobox.Input
              {...control}
              ref={input}
              placeholder={isEnabled ? S.lookup_label_searchHint : '-'}
              onFocus={() => typed === undefined && search()}
              onKeyDown={(event) => event.key === 'Escape' && event.preventBaseUIHandler()}
            />
            <Suggestions
              found={found}
              field={field}
              labelId={control['aria-labelledby']}
              onSearchAgain={() => {
                search(typed)
                input.current?.focus()
              }}
            />
          </div>
        )}
      </InputFrame>
    </Combobox.Root>
  )
}

function Searching() {
  return (
    <div className={styles.searching}>
      <CircularProgress size={20} />
    </div>
  )
}

interface SuggestionsProps<Option> {
  found: UiState<readonly Option[]>
  field: RefObject<HTMLElement | null>
  labelId: string
  onSearchAgain: () => void
}

function Suggestions<Option extends LookupContent>({
  found,
  field,
  labelId,
  onSearchAgain,
}: SuggestionsProps<Option>) {
  const options = found.kind === 'Success' ? found.data : undefined
  const isTooShort = found.kind === 'Error' && found.error instanceof MinCharsException
  const hasNamesake = ({ id, name }: Option) =>
    options?.some((other) => other.name === name && other.id !== id)
  return (
    <OptionList field={field}>
      <Combobox.Status className={list.message}>
        {isTooShort && S.filterParam_lookupField_enter_text_hint}
        {options?.length === 0 && S.filterParam_lookupField_no_match_hint}
      </Combobox.Status>
      {found.kind === 'Error' && !isTooShort && <LoadAgain error={found.error} onPressed={onSearchAgain} />}
      <Combobox.List aria-labelledby={labelId}>
        {(option: Option) => (
          <Combobox.Item key={option.id} value={option} className={list.option}>
            {option.name}
            {hasNamesake(option) && <small>{` (#${option.id})`}</small>}
          </Combobox.Item>
        )}
      </Combobox.List>
    </OptionList>
  )
}
