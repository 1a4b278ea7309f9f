import { type ComponentProps, useState } from 'react'
import { PasswordToggleIcon } from '../../../common/custom_widgets/password_toggle_icon'
import { TextInput } from '../../../common/custom_widgets/text_input'
import { isEmailValid } from '../../../core/utils/strings'
import { S } from '../../../generated/l10n'

interface FieldProps {
  value: string
  onChanged: (value: string) => void
}

/** Complains of an invalid address when the user leaves it, and no longer than it is invalid. */
export function EmailFormField({ value, onChanged, isLast = false }: FieldProps & { isLast?: boolean }) {
  const [isEdited, setEdited] = useState(false)
  const [isRefused, setRefused] = useState(false)
  return (
    <TextInput
      type="email"
      label={S.loginScreen_label_email}
      autoComplete="username"
      enterKeyHint={isLast ? 'done' : 'next'}
      value={value}
      onChanged={(changed) => {
        setEdited(true)
        if (isEmailValid(changed)) setRefused(false)
        onChanged(changed)
      }}
      onBlur={() => setRefused(isEdited && !isEmailValid(value))}
      error={isRefused ? S.loginScreen_validation_invalidEmail : undefined}
    />
  )
}

export function PasswordFormField(props: ComponentProps<typeof TextInput>) {
  const [isShown, setShown] = useState(false)
  return (
    <TextInput
      {...props}
      type={isShown ? 'text' : 'password'}
      suffix={<PasswordToggleIcon isPasswordVisible={isShown} onToggle={setShown} />}
    />
  )
}
