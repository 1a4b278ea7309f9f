import { useEffect } from 'react'
import type { UiState } from '../core/bloc/states_events'
import { navigator, type Route } from '../core/navigation/navigator'
import { type Toast, ToastUtils } from '../core/utils/toasts'
import {
  BadRequestException,
  ContentNotFoundException,
  ExpiredTokenException,
  InternalServerError,
  InvalidTokenException,
  NoConnectionException,
  PermissionFailException,
  SessionEndedException,
} from '../data/network/exceptions'
import { SessionManager } from '../data/session/session_manager'
import { S } from '../texts/l10n'

/** For failures that a screen has no answer of its own to. */
export const CommonErrorHandler = {
  /** Shows a toast; a missing record also opens the error screen, and a 500 ends the session. */
  showToast(error: unknown, route: Route): void {
    showFailure(error)
    // Where the code of the error screen can't be loaded, the page closes all the same.
    if (error instanceof ContentNotFoundException)
      navigator.openInPlaceOf(route, 'home/error_screen').then(() => route.close())
    // A fault of the service must not cost the user a text that is being typed.
    if (error instanceof InternalServerError && !navigator.hasChanges) SessionManager.end()
  },
}

/** Shows a toast and no more: for screens on which the user can try again, or is typing. */
export function showFailure(error: unknown): void {
  if (!(error instanceof SessionEndedException)) ToastUtils.showCustomToast(toastFor(error))
}

export function useFailureToast(outcome: UiState<unknown>): void {
  useEffect(() => {
    if (outcome.kind === 'Error') showFailure(outcome.error)
  }, [outcome])
}

function toastFor(error: unknown): Toast {
  if (error instanceof NoConnectionException) return neutral(S.app_internet_unavailable)
  if (error instanceof PermissionFailException) return neutral(error.message)
  if (error instanceof InvalidTokenException || error instanceof ExpiredTokenException)
    return neutral(S.loginScreen_toast_loginAgain)
  // What the service has to say may take longer to read.
  if (error instanceof BadRequestException && error.error.message)
    return { ...neutral(error.error.message), isShort: false }
  if (error instanceof BadRequestException) return neutral(S.app_error_unknown)
  return { message: S.app_error_unknown, toastStatus: 'INVALID' }
}

const neutral = (message: string): Toast => ({ message, toastStatus: 'NEUTRAL' })
