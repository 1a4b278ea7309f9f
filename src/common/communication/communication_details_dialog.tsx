import { spacedTextOf } from '../../data/records/phone_texts'
import type { FieldListValueItem } from '../../data/records/record_values'
import { S } from '../../texts/l10n'
import { Icon } from '../custom_widgets/icon'
import { TitledDialog } from '../custom_widgets/titled_dialog'
import { CompanyIcon, HomePhoneIcon, MobilePhoneIcon } from '../res/icons'
import styles from './communication.module.css'
import { CONTACT_MODES, type ContactMode, findPrimary } from './contact_mode'

interface Props {
  mode: ContactMode
  entries: readonly FieldListValueItem[]
  /** Stands in the title. */
  name: string
}

/** Lets the user choose one of several numbers or addresses. It stays open, in case that one doesn't answer. */
export function CommunicationDetailsDialog({ mode, entries, name }: Props) {
  const { title, launch } = CONTACT_MODES[mode]
  const primary = findPrimary(entries)
  const others = entries.filter((entry) => entry !== primary)
  return (
    <TitledDialog title={title(name)}>
      <div className={styles.choice}>
        <p>{`${S.associatedContactsDialog_label_selectMode} ${mode.toLowerCase()}`}</p>
        <ul>
          {(primary ? [primary, ...others] : others).map((entry, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list stays as it is
            <li key={index}>
              <button type="button" onClick={() => launch(entry)}>
                <Icon shape={getIcon(entry)} size={20} color="var(--secondary)" />
                <span className={styles.entry}>
                  {spacedTextOf(entry)}
                  {entry === primary && <small>{S.associatedContactsDialog_label_primary}</small>}
                </span>
              </button>
            </li>
          ))}
        </ul>
      </div>
    </TitledDialog>
  )
}

const ICONS = new Map([
  ['work', CompanyIcon],
  ['office', CompanyIcon],
  ['home', HomePhoneIcon],
])

const getIcon = ({ type = '' }: FieldListValueItem) => ICONS.get(type.toLowerCase()) ?? MobilePhoneIcon
