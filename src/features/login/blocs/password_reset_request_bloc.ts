import { RequestBloc } from '../../../core/bloc/request_bloc'
import { UserApiService } from '../../../data/account/user_api_service'
import { InvalidCredentialsException } from '../../../data/network/exceptions'

/** Gives the address that a reset link was asked for. Whether it has an account is never told. */
export class PasswordResetRequestBloc extends RequestBloc<string> {
  readonly #service = new UserApiService()

  requestLink(email: string): Promise<void> {
    return this.request(async () => {
      try {
        await this.#service.requestResetPasswordLink(email)
      } catch (error) {
        if (!(error instanceof InvalidCredentialsException)) throw error
      }
      return email
    })
  }
}
