import { Bloc } from '../../core/bloc/bloc'
import { UserApiService } from '../../data/account/user_api_service'
import { isFinal, SessionManager } from '../../data/session/session_manager'
import { showFailure } from '../common_error_handler'

type AuthenticationState = 'AUTHENTICATED' | 'UNAUTHENTICATED' | 'CHANGING'

/** Says whether a user is signed in, and signs out. */
export class AuthenticationBloc extends Bloc<AuthenticationState> {
  readonly #service = new UserApiService()

  constructor() {
    super('UNAUTHENTICATED')
  }

  override start(): void {
    this.follow(SessionManager, () => this.#announce())
  }

  async logout(): Promise<void> {
    if (this.state !== 'AUTHENTICATED') return
    this.emit('CHANGING')
    try {
      await this.#service.logout()
      await SessionManager.end()
    } catch (error) {
      if (isFinal(error)) await SessionManager.end()
      else showFailure(error)
    }
    this.#announce()
  }

  #announce(): void {
    this.emit(SessionManager.state ? 'AUTHENTICATED' : 'UNAUTHENTICATED')
  }
}
