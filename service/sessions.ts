import { refuse } from './refuse'
import type { User } from './users'

/** Read whenever a token is made or checked, so a test can change them while the service runs. */
export interface Times {
  /** How long an access token lives, in milliseconds. */
  tokenLife?: number
  /** The service's clock: set forward, it ends the tokens that are out. */
  now?: () => number
}

interface Token {
  kind: 'access' | 'refresh'
  user: User
  session: string
  expiry: number
  /** The refresh token that this one was given for. */
  replaces?: string
}

const HOUR = 3_600_000
const REFRESH_TOKEN_LIFE = 30 * 24 * HOUR

/** Who is signed in, and with which tokens. */
export class Sessions {
  readonly #tokens = new Map<string, Token>()
  readonly #times: Times

  constructor(times: Times) {
    this.#times = times
  }

  begin(user: User): string {
    return this.#grant({ user, session: crypto.randomUUID() })
  }

  refresh(refreshToken: string): string {
    const { user, session } = this.#use('refresh', refreshToken)
    return this.#grant({ user, session, replaces: refreshToken })
  }

  user(accessToken: string): User {
    return this.#use('access', accessToken).user
  }

  end(accessToken: string): void {
    const { session } = this.#use('access', accessToken)
    this.#drop((token) => token.session === session)
  }

  endAll(user: User): void {
    this.#drop((token) => token.user === user)
  }

  #grant(owner: Pick<Token, 'user' | 'session' | 'replaces'>): string {
    const { tokenLife = HOUR } = this.#times
    const expiry = this.#now() + tokenLife
    const accessToken = crypto.randomUUID()
    const refreshToken = crypto.randomUUID()
    this.#tokens.set(accessToken, { ...owner, kind: 'access', expiry })
    this.#tokens.set(refreshToken, { ...owner, kind: 'refresh', expiry: this.#now() + REFRESH_TOKEN_LIFE })
    const data = { accessToken, tokenType: 'bearer', expiresIn: tokenLife / 1000, expiry, refreshToken }
    // The app reads only the middle part, so the other two need no real content.
    return ['header', btoa(JSON.stringify({ data })), 'signature'].join('.')
  }

  #use(kind: Token['kind'], text: string): Token {
    const token = this.#tokens.get(text)
    if (token?.kind !== kind) refuse(401, '001002', 'Invalid token')
    if (token.expiry <= this.#now()) refuse(401, '001003', 'Token is expired')
    // A refresh token stays good until its successor is used: the answer that brought that may have been lost.
    if (token.replaces) this.#tokens.delete(token.replaces)
    return token
  }

  #drop(isOver: (token: Token) => boolean): void {
    for (const [text, token] of this.#tokens) if (isOver(token)) this.#tokens.delete(text)
  }

  #now(): number {
    return (this.#times.now ?? Date.now)()
  }
}
