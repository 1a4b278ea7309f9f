import { type User, users } from './users'

interface Password {
  salt: Uint8Array<ArrayBuffer>
  hash: string
}

/** Few enough for the hundreds of sign-ins of the tests. */
const ROUNDS = 10_000

/** Hashed once, not for every service that a test makes. */
const examplePasswords = users.map((user) => [user, hashed('Example#1')] as const)

export class Passwords {
  readonly #passwords = new Map(examplePasswords)

  set(user: User, password: string): void {
    this.#passwords.set(user, hashed(password))
  }

  async isRight(user: User, password: string): Promise<boolean> {
    const known = await this.#passwords.get(user)
    return known !== undefined && (await hashed(password, known.salt)).hash === known.hash
  }
}

export const isStrong = (password: string) => /^(?=.*\d)(?=.*[^\w\s]).{7,}$/.test(password)

async function hashed(
  password: string,
  salt = crypto.getRandomValues(new Uint8Array(16)),
): Promise<Password> {
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(password), 'PBKDF2', false, [
    'deriveBits',
  ])
  const method = { name: 'PBKDF2', hash: 'SHA-256', salt, iterations: ROUNDS }
  return { salt, hash: new Uint8Array(await crypto.subtle.deriveBits(method, key, 256)).join() }
}
