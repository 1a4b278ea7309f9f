import { Combobox } from '@base-ui/react/combobox'
import { type CSSProperties, type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { useBack } from '../../../core/navigation/back_button'
import { useRoute } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import { OptionList } from '../option_list'
import list from '../option_list.module.css'
import { TitledDialog } from '../titled_dialog'
import { type Option, OptionText } from './option'
import styles from './searchable_list.module.css'

interface ListProps<Value> {
  options: readonly Option<Value>[]
  chosen?: Option<Value>
  /** The focus starts in the search box. On phones that would bring up their keyboard, over half of the list. */
  hasKeyboard: boolean
}

interface PickProps<Value> extends ListProps<Value> {
  onPicked: (option: Option<Value>) => void
}

interface BelowFieldProps<Value> extends PickProps<Value> {
  id: string
  labelId: string
  field: RefObject<HTMLElement | null>
  onClosed: () => void
}

/** A list with a search box, below its field. It is made anew each time it opens, so that closed fields cost nothing. */
export function SearchableList<Value>(props: BelowFieldProps<Value>) {
  const { id, labelId, field, hasKeyboard, onClosed } = props
  // Only a list that opens after it was made begins with the chosen option.
  const [isOpen, setOpen] = useState(false)
  useLayoutEffect(() => setOpen(true), [])
  useBack(true, onClosed)

  function close({ target }: Event) {
    // The field closes the list by itself.
    if (!field.current?.firstElementChild?.contains(target as Node)) onClosed()
  }

  return (
    <SearchableOptions {...props} isOpen={isOpen} onClosed={close}>
      {(content, scroller) => (
        <OptionList
          field={field}
          holdsInput
          id={id}
          aria-labelledby={labelId}
          initialFocus={hasKeyboard ? undefined : scroller}
        >
          {content}
        </OptionList>
      )}
    </SearchableOptions>
  )
}

/** The same list as a route of its own, which closes with the picked option. */
export function SearchableDialog<Value>({ title, ...list }: ListProps<Value> & { title: string }) {
  const route = useRoute()
  return (
    <SearchableOptions
      {...list}
      isInline
      isOpen
      onPicked={(option) => route.close(option)}
      onClosed={() => route.close()}
    >
      {(content) => (
        <TitledDialog title={title} className={styles.dialog}>
          {content}
        </TitledDialog>
      )}
    </SearchableOptions>
  )
}

interface OptionsProps<Value> extends PickProps<Value> {
  isOpen: boolean
  /** The options stand where they are drawn, not in a pop-up. */
  isInline?: boolean
  onClosed: (event: Event) => void
  /** Draws the frame around the search box and the options. The options scroll by themselves. */
  children: (content: ReactNode, scroller: RefObject<HTMLElement | null>) => ReactNode
}

function SearchableOptions<Value>({
  options,
  chosen,
  onPicked,
  hasKeyboard,
  isOpen,
  isInline = false,
  onClosed,
  children,
}: OptionsProps<Value>) {
  const rows = useRef<VirtualizerHandle>(null)
  const scroller = useRef<HTMLDivElement>(null)
  const content = (
    <>
      <Combobox.Input
        aria-label={S.homeScreen_filters_search}
        placeholder={S.homeScreen_filters_search}
        className={list.search}
        autoFocus={isInline && hasKeyboard}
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
    </>
  )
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
      inline={isInline}
      onOpenChange={(_, { event }) => onClosed(event)}
      defaultInputValue=""
      autoHighlight
      virtualized
    >
      {children(content, scroller)}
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
