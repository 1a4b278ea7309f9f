import { Combobox } from '@base-ui/react/combobox'
import { useRef, useState } from 'react'
import { useBack } from '../../../core/navigation/back_button'
import type { ColumnResponse } from '../../../data/records/layout'
import { S } from '../../../texts/l10n'
import { Icon } from '../../custom_widgets/icon'
import { InputFrame } from '../../custom_widgets/input_frame'
import { OptionList } from '../../custom_widgets/option_list'
import list from '../../custom_widgets/option_list.module.css'
import { SearchIcon } from '../../res/icons'

interface Props {
  columns: readonly ColumnResponse[]
  onPicked: (column: ColumnResponse) => void
}

/** Finds the column to filter by. What was typed stays, for another column of the same search. */
export function ColumnSearch({ columns, onPicked }: Props) {
  const [isOpen, setOpen] = useState(false)
  const [text, setText] = useState('')
  useBack(isOpen, () => setOpen(false))
  const field = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)

  function pick(column: ColumnResponse) {
    onPicked(column)
    input.current?.blur()
  }

  return (
    <Combobox.Root
      items={columns}
      value={null}
      onValueChange={(column: ColumnResponse | null) => column && pick(column)}
      itemToStringLabel={({ header }: ColumnResponse) => header}
      inputValue={text}
      onInputValueChange={(typed, { reason }) => reason === 'input-change' && setText(typed)}
      open={isOpen}
      onOpenChange={setOpen}
    >
      <InputFrame
        label={S.homeScreen_filters_search_hint}
        isEmpty={text === ''}
        suffix={<Icon shape={SearchIcon} size={20} />}
      >
        {(control) => (
          <div ref={field} className={list.field}>
            <Combobox.Input {...control} ref={input} onFocus={({ target }) => target.select()} />
            <OptionList field={field}>
              <Combobox.Empty className={list.message}>
                {S.filterParam_lookupField_no_match_hint}
              </Combobox.Empty>
              <Combobox.List aria-labelledby={control['aria-labelledby']}>
                {(column: ColumnResponse) => (
                  <Combobox.Item key={column.id} value={column} className={list.option}>
                    {column.header}
                  </Combobox.Item>
                )}
              </Combobox.List>
            </OptionList>
          </div>
        )}
      </InputFrame>
    </Combobox.Root>
  )
}
