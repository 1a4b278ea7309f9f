import { Preferences } from '../../platform/preferences'
import type { JwtPayload } from './token_parser'

/** All that the app keeps on the phone. */
export const UserDao = {
  saveAuthToken({ accessToken, refreshToken, expiry, expiresIn = 0 }: JwtPayload): Promise<void> {
    return Preferences.set({
      ACCESS_TOKEN: accessToken,
      REFRESH_TOKEN: refreshToken,
      EXPIRY_TIME: String(expiry),
      EXPIRES_IN: String(expiresIn),
    })
  },

  /** Nothing without an access token. A missing expiry counts as past. */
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
}
