import { type ComponentProps, useState } from 'react'
import { TextInput } from '../../../common/custom_widgets/text_input'
import { isEmailValid } from '../../../core/utils/strings'
import { S } from '../../../texts/l10n'
import { PasswordToggleIcon } from './password_toggle_icon'

interface EmailProps {
  onChanged: (email: string) => void
  isLast?: boolean
}

/** Complains of an invalid address when the user leaves it, and no longer than it is invalid. */
export function EmailFormField({ onChanged, isLast = false }: EmailProps) {
  const [isEdited, setEdited] = useState(false)
  const [isRefused, setRefused] = useState(false)
  return (
    <TextInput
      type="email"
      label={S.loginScreen_label_email}
      autoComplete="username"
      enterKeyHint={isLast ? 'done' : 'next'}
      onChanged={(email) => {
        setEdited(true)
        if (isEmailValid(email)) setRefused(false)
        onChanged(email)
      }}
      onBlur={({ target }) => setRefused(isEdited && !isEmailValid(target.value))}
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
