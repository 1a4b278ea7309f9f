import { RequestBloc } from '../../core/bloc/request_bloc'
import { UiState } from '../../core/bloc/states_events'
import { getPersonName } from '../../core/utils/strings'
import type { UserProfileResponse } from '../../data/account/account_models'
import { UserApiService } from '../../data/account/user_api_service'
import { spacedTextOf } from '../../data/records/phone_texts'

/** The profile of the user who is signed in. */
export class UserBloc extends RequestBloc<UserProfileResponse> {
  readonly #service = new UserApiService()

  override start(): void {
    this.getUserData()
  }

  getUserData(): Promise<void> {
    return this.requestOnce(() => this.#service.getMyProfile())
  }

  /** When this fails, the profile stays as it was and the caller is told. */
  async refreshMyProfile(): Promise<void> {
    this.emit(UiState.Success(await this.#service.getMyProfile()))
  }

  getUserId(): number | undefined {
    return this.data?.id
  }

  getFullName(): string {
    return getPersonName(this.data ?? {})
  }

  getPrimaryPhoneNumber(): string {
    return spacedTextOf(this.data?.phoneNumbers.findLast(({ primary }) => primary) ?? {})
  }

  getCurrencyName(): string {
    return this.data?.currency ?? ''
  }

  isEmailProviderPresent(): boolean {
    return this.data?.emailProvider !== undefined
  }
}
