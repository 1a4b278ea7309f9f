import { refuse } from './refuse'
import type { User } from './users'

interface Token {
  kind: 'access' | 'refresh' | 'reset'
  user: User
  /** The sign-in that an access or refresh token belongs to. */
  session?: string
  expiry: number
}

/** Every token that is out, until the sign-in or the password that it stands for ends. */
export class Tokens {
  readonly #tokens = new Map<string, Token>()
  readonly #now: () => number

  constructor(now: () => number) {
    this.#now = now
  }

  give(token: Token): string {
    const text = crypto.randomUUID()
    this.#tokens.set(text, token)
    return text
  }

  check(kind: Token['kind'], text = ''): Token {
    const token = this.#tokens.get(text)
    if (token?.kind !== kind) refuse(401, '001002', 'Invalid token')
    if (token.expiry <= this.#now()) refuse(401, '001003', 'Token is expired')
    return token
  }

  end(isOver: (token: Token) => boolean): void {
    for (const [text, token] of this.#tokens) if (isOver(token)) this.#tokens.delete(text)
  }
}
