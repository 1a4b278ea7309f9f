import { Combobox } from '@base-ui/react/combobox'
import { type CSSProperties, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { useBack } from '../../../core/navigation/back_button'
import { S } from '../../../texts/l10n'
import { OptionList } from '../option_list'
import list from '../option_list.module.css'
import { type Option, OptionText } from './option'

interface Props<Value> {
  id: string
  labelId: string
  /** The focus starts in the search box. On phones that would bring up their keyboard, over half of the list. */
  hasKeyboard: boolean
  field: RefObject<HTMLElement | null>
  options: readonly Option<Value>[]
  chosen?: Option<Value>
  onPicked: (option: Option<Value>) => void
  onClosed: () => void
}

/** A list with a search box, below its field. It is made anew each time it opens, so that closed fields cost nothing. */
export function SearchableList<Value>({
  id,
  labelId,
  hasKeyboard,
  field,
  options,
  chosen,
  onPicked,
  onClosed,
}: Props<Value>) {
  // Only a list that opens after it was made begins with the chosen option.
  const [isOpen, setOpen] = useState(false)
  useLayoutEffect(() => setOpen(true), [])
  useBack(true, onClosed)
  const rows = useRef<VirtualizerHandle>(null)
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <Combobox.Root<Option<Value>>
      items={options}
      itemToStringLabel={({ text }) => text}
      value={chosen ?? null}
      onValueChange={(option) => option && onPicked(option)}
      onItemHighlighted={(_, { reason, index }) => {
        if (reason !== 'pointer' && index >= 0) rows.current?.scrollToIndex(index, { align: 'nearest' })
      }}
      open={isOpen}
      onOpenChange={(_, { event }) => {
        // The field closes the list by itself.
        if (!field.current?.firstElementChild?.contains(event.target as Node)) onClosed()
      }}
      defaultInputValue=""
      autoHighlight
      virtualized
    >
      <OptionList
        field={field}
        holdsInput
        id={id}
        aria-labelledby={labelId}
        initialFocus={hasKeyboard ? undefined : scroller}
      >
        <Combobox.Input
          aria-label={S.homeScreen_filters_search}
          placeholder={S.homeScreen_filters_search}
          className={list.search}
          // Where nothing is found, Enter would lead on to the form's next input.
          onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        />
        <div
          ref={scroller}
          tabIndex={-1}
          className={list.rows}
          style={{ '--rows': options.length } as CSSProperties}
        >
          <Combobox.Empty className={list.message}>{S.filterParam_lookupField_no_match_hint}</Combobox.Empty>
          <Rows ref={rows} scroller={scroller} />
        </div>
      </OptionList>
    </Combobox.Root>
  )
}

interface RowsProps {
  ref: RefObject<VirtualizerHandle | null>
  scroller: RefObject<HTMLElement | null>
}

/** Draws the options in view alone: there may be hundreds. */
function Rows({ ref, scroller }: RowsProps) {
  const found = Combobox.useFilteredItems<Option<unknown>>()
  return (
    <Combobox.List>
      <Virtualizer ref={ref} data={found} scrollRef={scroller}>
        {(option, index) => (
          <Combobox.Item
            key={JSON.stringify(option.value)}
            value={option}
            index={index}
            aria-setsize={found.length}
            aria-posinset={index + 1}
            className={list.option}
          >
            <OptionText {...option} />
          </Combobox.Item>
        )}
      </Virtualizer>
    </Combobox.List>
  )
}
