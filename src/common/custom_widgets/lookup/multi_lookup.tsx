import { isSameReference } from '../../../data/records/entity_type'
import { S } from '../../../texts/l10n'
import { ClearButton } from '../clear_button'
import { Chips } from '../fields/chips'
import type { FrameProps } from '../input_frame'
import styles from './lookup.module.css'
import { type LookupOption, OptionSearch, useOptionSearch } from './option_search'

interface Props<Option> extends Omit<FrameProps, 'suffix'> {
  value: readonly Option[]
  onChanged: (value: Option[]) => void
  /** Finds the options for a text. A field that begins to offer something else needs a new `key`. */
  getOptions: (text: string) => Promise<readonly Option[]>
  isEnabled?: boolean
}

/** Collects some of many records, in the order in which they are picked. */
export function MultiLookup<Option extends LookupOption>({
  value,
  onChanged,
  getOptions,
  isEnabled = true,
  ...frame
}: Props<Option>) {
  const search = useOptionSearch(getOptions)

  function clear() {
    onChanged([])
    search.keepFocus()
  }

  return (
    <OptionSearch
      {...frame}
      search={search}
      value={value}
      onPicked={(option) =>
        value.some((one) => isSameReference(one, option)) || onChanged([...value, option])
      }
      isEnabled={isEnabled}
      suffix={value.length > 0 && isEnabled && <Count count={value.length} onCleared={clear} />}
    >
      {(id) =>
        value.length > 0 && (
          <Chips
            fieldId={id}
            className={styles.chosen}
            options={value.map((option) => ({ value: option.id, text: option.name }))}
            onRemoved={
              isEnabled ? (removed) => onChanged(value.filter((one) => one.id !== removed)) : undefined
            }
          />
        )
      }
    </OptionSearch>
  )
}

function Count({ count, onCleared }: { count: number; onCleared: () => void }) {
  return (
    <div className={styles.count}>
      {S.lookupMultiValueField_label_selected(count)}
      <ClearButton onTap={onCleared} />
    </div>
  )
}
