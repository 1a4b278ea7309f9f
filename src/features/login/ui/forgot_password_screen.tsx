import { type FormEvent, useState } from 'react'
import linkSent from '../../../../assets/images/art_link_sent.svg'
import { useFailureToast } from '../../../common/common_error_handler'
import { Button } from '../../../common/custom_widgets/button'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { isEmailValid } from '../../../core/utils/strings'
import { S } from '../../../texts/l10n'
import { PasswordResetRequestBloc } from '../blocs/password_reset_request_bloc'
import { EmailFormField } from './form_fields'
import { MountainPage } from './mountain_page'

export default function ForgotPasswordScreen() {
  const route = useRoute()
  return (
    <MountainPage exit={{ icon: 'back', label: S.app_button_back, onTap: () => route.close() }}>
      <Provide blocs={() => [new PasswordResetRequestBloc()]}>
        <MainContent />
      </Provide>
    </MountainPage>
  )
}

function MainContent() {
  const request = useBloc(PasswordResetRequestBloc)
  useFailureToast(useBlocState(request))
  return request.data === undefined ? <EnterEmailForm /> : <ResendLinkCard email={request.data} />
}

function EnterEmailForm() {
  const request = useBloc(PasswordResetRequestBloc)
  const isBusy = useBlocState(request).kind === 'Progress'
  const [email, setEmail] = useState('')

  function requestLink(event: FormEvent) {
    event.preventDefault()
    // With the button away, Enter still sends a form of one input.
    if (!isBusy) request.requestLink(email.trim())
  }

  return (
    <form noValidate onSubmit={requestLink}>
      <h1>{S.forgotPasswordScreen_label_formTitle}</h1>
      <p>{S.forgotPasswordScreen_label_formDetails}</p>
      <EmailFormField isLast onChanged={setEmail} />
      {isBusy ? (
        <CircularProgress />
      ) : (
        <Button label={S.forgotPasswordScreen_button_requestLink} isEnabled={isEmailValid(email)} />
      )}
    </form>
  )
}

function ResendLinkCard({ email }: { email: string }) {
  const request = useBloc(PasswordResetRequestBloc)
  const isBusy = useBlocState(request).kind === 'Progress'
  return (
    <div>
      <img src={linkSent} alt="" />
      <h1>{S.forgotPasswordScreen_title_linkSent}</h1>
      <p>{S.forgotPasswordScreen_message_linkSent(email)}</p>
      {isBusy ? (
        <CircularProgress />
      ) : (
        <Button
          look="stroked"
          label={S.forgotPasswordScreen_button_resendLink}
          onPressed={() => request.requestLink(email)}
        />
      )}
    </div>
  )
}
