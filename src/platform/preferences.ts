import { isPhone } from './is_phone'

interface Store {
  get(key: string): Promise<string | undefined>
  set(values: Record<string, string>): Promise<void>
  clear(): Promise<void>
}

/** What outlives the app. Everything in it is encrypted, and what is done to it takes effect in the order of the calls. */
export const Preferences: Store = {
  get: (key) => inOrder((store) => store.get(key)),
  /** All of them or none. */
  set: (values) => inOrder((store) => store.set(values)),
  /** Leaves nothing behind. */
  clear: () => inOrder((store) => store.clear()),
}

let store: Promise<Store> | undefined
let last: Promise<unknown> = Promise.resolve()

function inOrder<Answer>(action: (store: Store) => Promise<Answer>): Promise<Answer> {
  const own = last.then(async () => {
    store ??= isPhone ? openKeystore() : openDatabase().catch(openMemory)
    return action(await store)
  })
  last = own.catch(() => {})
  return own
}

/** The phone keeps the key in its own hardware. */
async function openKeystore(): Promise<Store> {
  const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
  return {
    get: async (key) => (await SecureStorage.getItem(key)) ?? undefined,
    async set(values) {
      for (const [key, value] of Object.entries(values)) await SecureStorage.setItem(key, value)
    },
    clear: () => SecureStorage.clear(),
  }
}

/** A browser that lets pages store nothing keeps the values as long as the page is open. */
async function openMemory(): Promise<Store> {
  const held = new Map<string, string>()
  return {
    get: async (key) => held.get(key),
    async set(values) {
      for (const [key, value] of Object.entries(values)) held.set(key, value)
    },
    clear: async () => held.clear(),
  }
}

const NAME = 'preferences'
/** Its own key lies among the values. It can be used here, but not be read. */
const KEY = 'KEY'

interface Encrypted {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

async function openDatabase(): Promise<Store> {
  const opening = indexedDB.open('marnu', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore(NAME)
  const database = await answered(opening)
  const values = (mode: IDBTransactionMode) => database.transaction(NAME, mode).objectStore(NAME)

  async function makeKey(): Promise<CryptoKey> {
    const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
      'encrypt',
      'decrypt',
    ])
    await answered(values('readwrite').put(key, KEY))
    return key
  }

  return {
    async get(name) {
      const stored = values('readonly')
      const [key, value] = await Promise.all([
        answered<CryptoKey | undefined>(stored.get(KEY)),
        answered<Encrypted | undefined>(stored.get(name)),
      ])
      // What can't be read, because it is damaged say, is as good as missing.
      return key && value && decrypt(key, value).catch(() => undefined)
    },
    async set(changed) {
      const key = (await answered<CryptoKey | undefined>(values('readonly').get(KEY))) ?? (await makeKey())
      const encrypted = await Promise.all(
        Object.entries(changed).map(async ([name, value]) => [name, await encrypt(key, value)] as const),
      )
      const stored = values('readwrite')
      await Promise.all(encrypted.map(([name, value]) => answered(stored.put(value, name))))
    },
    async clear() {
      await answered(values('readwrite').clear())
    },
  }
}

function answered<Answer>(request: IDBRequest<Answer>): Promise<Answer> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

async function encrypt(key: CryptoKey, text: string): Promise<Encrypted> {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  return {
    iv,
    data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text)),
  }
}

async function decrypt(key: CryptoKey, { iv, data }: Encrypted): Promise<string> {
  return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, data))
}
