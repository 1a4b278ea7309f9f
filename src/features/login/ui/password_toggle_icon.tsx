import { InkWellIconButton } from '../../../common/custom_widgets/ink_well_icon_button'
import { HidePasswordIcon, ShowPasswordIcon } from '../../../common/res/icons'
import { S } from '../../../texts/l10n'

interface Props {
  isPasswordVisible: boolean
  onToggle: (isPasswordVisible: boolean) => void
}

/** The eye at the end of a password field. */
export function PasswordToggleIcon({ isPasswordVisible, onToggle }: Props) {
  return (
    <InkWellIconButton
      icon={isPasswordVisible ? HidePasswordIcon : ShowPasswordIcon}
      size={20}
      color="var(--secondary)"
      label={isPasswordVisible ? S.passwordToggle_label_hide : S.passwordToggle_label_show}
      onTap={() => onToggle(!isPasswordVisible)}
    />
  )
}
