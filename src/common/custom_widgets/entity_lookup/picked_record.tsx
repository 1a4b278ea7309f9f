import { getInitials } from '../../../core/utils/strings'
import { S } from '../../../texts/l10n'
import { DeleteIcon } from '../../res/icons'
import { CircularBoxedText } from '../circular_boxed_text'
import { InkWellIconButton } from '../ink_well_icon_button'
import styles from './entity_selector.module.css'

interface Props {
  name: string
  /** Stand below the name, each on its line. */
  details: readonly string[]
  /** Without it, the record can't be removed. */
  onRemoved?: () => void
}

/** One of the records or people that a field has collected. */
export function PickedRecord({ name, details, onRemoved }: Props) {
  return (
    <li>
      <CircularBoxedText text={getInitials(name)} />
      <span className={styles.name}>
        <strong>{name}</strong>
        {details.map((detail) => (
          <small key={detail}>{detail}</small>
        ))}
      </span>
      {onRemoved && (
        <InkWellIconButton
          icon={DeleteIcon}
          size={18}
          color="var(--secondary)"
          label={S.multi_select_drop_down_remove(name)}
          onTap={onRemoved}
        />
      )}
    </li>
  )
}
