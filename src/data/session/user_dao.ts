import { Preferences } from '../../platform/preferences'
import type { JwtPayload } from './token_parser'

/** All that the app keeps on the phone. */
export const UserDao = {
  /** The tokens of a new session replace everything that is kept, whichever tab has saved it. */
  saveAuthToken(tokens: JwtPayload, isNewSession = false): Promise<void> {
    const { accessToken, refreshToken, expiry, expiresIn = 0 } = tokens
    const entries = {
      ACCESS_TOKEN: accessToken,
      REFRESH_TOKEN: refreshToken,
      EXPIRY_TIME: String(expiry),
      EXPIRES_IN: String(expiresIn),
    }
    return Preferences.set(entries, isNewSession)
  },

  /** Undefined without an access token. A missing expiry counts as past. */
  async getAuthToken(): Promise<JwtPayload | undefined> {
    const [accessToken, refreshToken = '', expiry = '0'] = await Promise.all([
      Preferences.get('ACCESS_TOKEN'),
      Preferences.get('REFRESH_TOKEN'),
      Preferences.get('EXPIRY_TIME'),
    ])
    return accessToken ? { accessToken, refreshToken, expiry: Number(expiry) } : undefined
  },

  clearUserData(): Promise<void> {
    return Preferences.clear()
  },

  /** Reads what other tabs have saved. Gives false, and reads nothing, if one has begun or ended a session. */
  update(): Promise<boolean> {
    return Preferences.update()
  },
}
