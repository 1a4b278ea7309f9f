import { type ComponentProps, type ReactNode, useId, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { hasLeft } from '../../../core/utils/focus'
import { capitalize } from '../../../core/utils/strings'
import { S } from '../../../texts/l10n'
import { AddEntryIcon, PrimaryIcon } from '../../res/icons'
import { AppDropDown } from '../fields/app_drop_down'
import { Icon } from '../icon'
import { OptionsMenu } from '../options_menu'
import { type Communication, isStored } from './communication'
import styles from './communication_list.module.css'

export interface CommunicationListProps {
  label: string
  entries?: readonly Communication[]
  onChanged: (entries: Communication[]) => void
  /** Starts with an empty row, which is no part of `entries` yet, and keeps the last one. */
  isRequired?: boolean
  isEnabled?: boolean
  /** Stands at every wrong entry. */
  error?: string
  helperText?: string
  /** The entries before the user touched them. They are never wrong: old ones may break the rules of today. */
  stored?: readonly Communication[]
}

/** For the inputs that hold the number or address of an entry. */
export interface ValueProps extends Pick<ComponentProps<'input'>, 'ref'> {
  entry: Communication
  onChanged: (entry: Communication) => void
  isStored: boolean
  error?: string
  suffix: ReactNode
}

interface Props extends CommunicationListProps {
  /** The types on offer, with their texts. */
  types: Record<string, string>
  /** An old entry without a type is taken to be of the same type. */
  newEntry: Communication & { type: string }
  addLabel: string
  isValid: (entry: Communication) => boolean
  children: (value: ValueProps) => ReactNode
}

/** Several phone numbers or e-mail addresses. One of them is the primary one. */
export function CommunicationList({
  label,
  entries = [],
  onChanged,
  isRequired = false,
  isEnabled = true,
  error,
  helperText,
  stored,
  types,
  newEntry,
  addLabel,
  isValid,
  children,
}: Props) {
  const aboutId = useId()
  const list = useRef<HTMLFieldSetElement>(null)
  /** The index of a new entry, which isn't called wrong before the user leaves it. */
  const [added, setAdded] = useState<number>()
  const shown = entries.length || !isRequired ? entries : [{ ...newEntry, primary: true }]

  function add() {
    onChanged([...shown, { ...newEntry, primary: !shown.length }])
    setAdded(shown.length)
  }

  function change(index: number, entry: Communication) {
    onChanged(shown.with(index, entry))
  }

  function remove(index: number) {
    setAdded(undefined)
    changeByMenu(shown.toSpliced(index, 1))
  }

  function markPrimary(index: number) {
    const isMarked = (entry: Communication) => entry === shown[index]
    changeByMenu(
      shown.map((entry) =>
        isMarked(entry) === Boolean(entry.primary) ? entry : { ...entry, primary: isMarked(entry) },
      ),
    )
  }

  /** The menu may go away with its row, and would take the focus along. */
  function changeByMenu(changed: Communication[]) {
    flushSync(() => onChanged(changed))
    if (document.activeElement === document.body) list.current?.focus({ preventScroll: true })
  }

  function rowOf(held: Communication, index: number) {
    const entry = { ...held, type: held.type ?? newEntry.type }
    const isNew = index === added
    const isOld = isStored(entry, stored)
    const canDelete = shown.length === 1 ? !isRequired : !entry.primary
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here, it is only left
      <div
        key={index}
        className={styles.row}
        onBlur={(event) => isNew && hasLeft(event) && setAdded(undefined)}
      >
        <Type types={types} entry={entry} onChanged={(changed) => change(index, changed)} />
        {children({
          entry,
          onChanged: (changed) => changed !== entry && change(index, changed),
          isStored: isOld,
          error: isNew || isOld || isValid(entry) ? undefined : error,
          ref: isNew ? focus : undefined,
          suffix: canDelete && (
            <OptionsMenu
              label={S.formField_button_options}
              options={[
                { text: S.formField_menuItem_delete, onChosen: () => remove(index) },
                ...(entry.primary
                  ? []
                  : [{ text: S.formField_menuItem_markPrimary, onChosen: () => markPrimary(index) }]),
              ]}
            />
          ),
        })}
      </div>
    )
  }

  return (
    <fieldset
      ref={list}
      tabIndex={-1}
      disabled={!isEnabled}
      aria-describedby={aboutId}
      className={styles.list}
    >
      <legend>{label}</legend>
      {shown.map(rowOf)}
      <p id={aboutId}>{helperText}</p>
      <button type="button" className={styles.add} onClick={add}>
        <Icon shape={AddEntryIcon} />
        {addLabel}
      </button>
    </fieldset>
  )
}

interface TypeProps {
  types: Record<string, string>
  entry: Communication & { type: string }
  onChanged: (entry: Communication) => void
}

/** A type that is no longer on offer stays in the list until another one is picked. */
function Type({ types, entry, onChanged }: TypeProps) {
  const { type, primary } = entry
  const offered = { ...types, [type]: types[type] ?? capitalize(type.toLowerCase()) }
  return (
    <div className={styles.type}>
      <AppDropDown
        label={S.formField_dropdownLabel_type}
        options={Object.entries(offered).map(([value, text]) => ({ value, text }))}
        value={type}
        onChanged={(picked) => onChanged({ ...entry, type: picked })}
      />
      {primary && (
        <p className={styles.primary}>
          <Icon shape={PrimaryIcon} size={16} />
          {S.formField_label_primary}
        </p>
      )}
    </div>
  )
}

const focus = (input: HTMLElement | null) => input?.focus()
