import { S } from '../../texts/l10n'
import { CloseIcon } from '../res/icons'
import { InkWellIconButton } from './ink_well_icon_button'

/** Stands at the end of a field, and empties it. */
export function ClearButton({ onTap }: { onTap: () => void }) {
  return <InkWellIconButton icon={CloseIcon} size={20} label={S.lookup_button_clear} onTap={onTap} />
}
