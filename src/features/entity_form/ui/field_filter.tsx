import type { IconNode } from 'lucide'
import { type ComponentProps, type FocusEvent, type FormEvent, useEffect, useRef, useState } from 'react'
import { Icon } from '../../../common/custom_widgets/icon'
import { EntityFormBloc, type EntityFormView, type FieldSection } from '../../../common/form/entity_form_bloc'
import { enterField, enterSectionOf } from '../../../common/form/form_focus'
import { JumpIcon, MandatoryIcon, SearchIcon } from '../../../common/res/icons'
import { useBloc } from '../../../core/bloc/provide'
import { useBack } from '../../../core/navigation/back_button'
import { S } from '../../../texts/l10n'
import styles from './field_filter.module.css'

/** Floats over a form: hides all but the important and mandatory fields, and leads to a section or a field. */
export function FieldFilter({ view: { sections, isMandatoryEnabled } }: { view: EntityFormView }) {
  const form = useBloc(EntityFormBloc)
  const [popup, setPopup] = useState<keyof typeof POPUPS>()
  const buttons = useRef<HTMLDivElement>(null)
  useBack(popup !== undefined, close)

  function close() {
    // The pop-up goes away, and would take the focus along.
    buttons.current?.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus()
    setPopup(undefined)
  }

  function closeWhenLeft({ currentTarget, relatedTarget }: FocusEvent) {
    if (relatedTarget && !currentTarget.contains(relatedTarget)) setPopup(undefined)
  }

  function toggleMandatoryFields() {
    setPopup(undefined)
    if (isMandatoryEnabled) form.showAllFields()
    else form.showImportantRequiredFields()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing is done here, it is only left
    <div className={styles.filter} onBlur={closeWhenLeft}>
      {popup && (
        <button
          type="button"
          tabIndex={-1}
          aria-label={S.app_button_close}
          className={styles.beside}
          onClick={close}
        />
      )}
      <div ref={buttons} className={styles.buttons}>
        <FilterButton
          icon={MandatoryIcon}
          aria-label={S.formFilter_label_showMandatoryFields}
          aria-pressed={isMandatoryEnabled}
          onClick={toggleMandatoryFields}
        />
        <FilterButton
          icon={JumpIcon}
          aria-label={S.formFilter_label_quickJumpTo}
          aria-expanded={popup === 'sections'}
          onClick={() => setPopup('sections')}
        />
        <FilterButton
          icon={SearchIcon}
          aria-label={S.formFilter_button_search}
          aria-expanded={popup === 'fields'}
          onClick={() => setPopup('fields')}
        />
      </div>
      {popup && (
        <Popup key={popup} {...POPUPS[popup]} sections={sections} onPicked={() => setPopup(undefined)} />
      )}
    </div>
  )
}

function FilterButton({ icon, ...button }: ComponentProps<'button'> & { icon: IconNode }) {
  return (
    // The focus stays in the input in use: hidden fields come and go around it.
    <button type="button" onMouseDown={(event) => event.preventDefault()} {...button}>
      <Icon shape={icon} size={14} />
    </button>
  )
}

interface PopupKind {
  icon: IconNode
  title: string
  isSearch: boolean
  getTargets: (sections: readonly FieldSection[]) => { label: string; enter: () => void }[]
}

const POPUPS = {
  sections: {
    icon: JumpIcon,
    title: S.formFilter_label_quickJumpTo,
    isSearch: false,
    getTargets: (sections) =>
      sections.map(({ heading, fields: [first] }) => ({
        label: heading,
        enter: () => enterSectionOf(first?.item.internalName),
      })),
  },
  fields: {
    icon: SearchIcon,
    title: S.formFilter_button_search,
    isSearch: true,
    getTargets: (sections) =>
      sections
        .flatMap(({ fields }) => fields)
        .map(({ item }) => ({ label: item.displayName, enter: () => enterField(item.internalName) })),
  },
} satisfies Record<string, PopupKind>

interface PopupProps extends PopupKind {
  sections: readonly FieldSection[]
  onPicked: () => void
}

/** What can be picked follows the text at once. */
function Popup({ icon, title, isSearch, getTargets, sections, onPicked }: PopupProps) {
  const [text, setText] = useState('')
  const card = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  useEffect(() => (input.current ?? card.current)?.focus(), [])
  const searched = text.trim().toLowerCase()
  const found = getTargets(sections).filter(
    ({ label }) => label !== '' && label.toLowerCase().includes(searched),
  )

  function pick(target?: (typeof found)[number]) {
    if (!target) return
    target.enter()
    onPicked()
  }

  function pickFirst(event: FormEvent) {
    event.preventDefault()
    pick(found[0])
  }

  return (
    <div ref={card} role="dialog" aria-label={title} tabIndex={-1} className={styles.popup}>
      <header>
        <Icon shape={icon} size={18} color="var(--secondary)" />
        {isSearch ? (
          <form onSubmit={pickFirst}>
            <input
              ref={input}
              aria-label={title}
              enterKeyHint="go"
              value={text}
              onChange={({ target }) => setText(target.value)}
            />
          </form>
        ) : (
          <h2>{title}</h2>
        )}
      </header>
      <ul>
        {found.map((target, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: several may have one name, and their order stays
          <li key={index}>
            <button type="button" onClick={() => pick(target)}>
              {target.label}
            </button>
          </li>
        ))}
      </ul>
      <p role="status">{!found.length && S.filterParam_lookupField_no_match_hint}</p>
    </div>
  )
}
