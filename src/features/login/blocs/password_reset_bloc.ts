import { RequestBloc } from '../../../core/bloc/request_bloc'
import { UserApiService } from '../../../data/account/user_api_service'

export class PasswordResetBloc extends RequestBloc<void> {
  readonly #service = new UserApiService()

  constructor(private readonly token: string) {
    super()
  }

  resetPassword(password: string): Promise<void> {
    return this.request(async () => {
      await this.#service.resetPassword(this.token, password)
    })
  }
}

/** The service's rule for new passwords. */
export function isStrongPassword(text: string): boolean {
  return /^(?=.*?[A-Z,a-z])(?=.*?[0-9])(?=.*?[!@#/<>;:{}|$&*~]).{7,}$/.test(text)
}
