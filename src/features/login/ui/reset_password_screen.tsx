import { type FormEvent, useEffect, useState } from 'react'
import passwordReset from '../../../../assets/images/art_password_reset_success.svg'
import { showFailure } from '../../../common/common_error_handler'
import { Button } from '../../../common/custom_widgets/button'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { ToastUtils } from '../../../core/utils/toasts'
import {
  ExpiredTokenException,
  InvalidTokenException,
  PasswordNotStrongException,
} from '../../../data/network/exceptions'
import { S } from '../../../texts/l10n'
import { isStrongPassword, PasswordResetBloc } from '../blocs/password_reset_bloc'
import { PasswordFormField } from './form_fields'
import { MountainPage } from './mountain_page'

const backToSignIn = () => navigator.openAlone('/')

export default function ResetPasswordScreen({ token }: { token: string }) {
  return (
    <MountainPage exit={{ icon: 'close', label: S.app_button_close, onTap: backToSignIn }}>
      <Provide blocs={() => [new PasswordResetBloc(token)]}>
        <MainContent />
      </Provide>
    </MountainPage>
  )
}

function MainContent() {
  const outcome = useBlocState(useBloc(PasswordResetBloc))
  useEffect(() => {
    if (outcome.kind === 'Error') showResetFailure(outcome.error)
  }, [outcome])
  return outcome.kind === 'Success' ? <PasswordResetSuccessful /> : <PasswordResetCard />
}

function PasswordResetCard() {
  const reset = useBloc(PasswordResetBloc)
  const isBusy = useBlocState(reset).kind === 'Progress'
  const [password, setPassword] = useState('')
  const [isPasswordEdited, setPasswordEdited] = useState(false)
  const [confirmation, setConfirmation] = useState('')
  /** Undefined until the confirmation has been typed in. */
  const [isMismatchShown, showMismatch] = useState<boolean>()
  const isWeak = !isStrongPassword(password)

  function changePassword(changed: string) {
    setPassword(changed)
    setPasswordEdited(true)
    if (isMismatchShown !== undefined) showMismatch(changed !== confirmation)
  }

  function changeConfirmation(changed: string) {
    setConfirmation(changed)
    showMismatch((wasShown = false) => wasShown && changed !== password)
  }

  function leaveConfirmation() {
    if (isMismatchShown !== undefined) showMismatch(confirmation !== password)
  }

  function resetPassword(event: FormEvent) {
    event.preventDefault()
    reset.resetPassword(password)
  }

  return (
    <form noValidate onSubmit={resetPassword}>
      <h1>{S.passwordResetScreen_title_updatePassword}</h1>
      <p>{S.passwordResetScreen_message_updatePassword}</p>
      <PasswordFormField
        label={S.passwordResetScreen_newPasswordField_label}
        autoComplete="new-password"
        enterKeyHint="next"
        value={password}
        onChanged={changePassword}
        error={isPasswordEdited && isWeak ? S.passwordResetScreen_newPasswordField_error : undefined}
      />
      <PasswordFormField
        label={S.passwordResetScreen_confirmNewPasswordField_label}
        autoComplete="new-password"
        value={confirmation}
        onChanged={changeConfirmation}
        onBlur={leaveConfirmation}
        error={isMismatchShown ? S.passwordResetScreen_confirmNewPasswordField_error : undefined}
      />
      {isBusy ? (
        <CircularProgress />
      ) : (
        <Button
          label={S.passwordResetScreen_button_updatePassword}
          isEnabled={!isWeak && password === confirmation}
        />
      )}
    </form>
  )
}

function PasswordResetSuccessful() {
  return (
    <div>
      <img src={passwordReset} alt="" />
      <h1>{S.passwordResetSuccessScreen_label_pageTitle}</h1>
      <p>{S.passwordResetSuccessScreen_label_pageMsg}</p>
      <Button label={S.passwordResetSuccessScreen_button_backToSignIn} onPressed={backToSignIn} />
    </div>
  )
}

/** Here a refused token is the link's, not the session's. */
function showResetFailure(error: unknown) {
  const isLinkRefused = error instanceof ExpiredTokenException || error instanceof InvalidTokenException
  if (isLinkRefused) return showRefusal(S.passwordResetScreen_toast_linkExpired)
  if (error instanceof PasswordNotStrongException)
    return showRefusal(S.passwordResetScreen_newPasswordField_error)
  showFailure(error)
}

function showRefusal(message: string) {
  ToastUtils.showCustomToast({ message, toastStatus: 'INVALID' })
}
