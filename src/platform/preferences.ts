import { isPhone } from '../build_config'

/**
 * What outlives the app, encrypted. Everything takes effect in the order of the calls. Where nothing can be kept,
 * as in some private windows, the values last as long as the page.
 */
export const Preferences = {
  async get(key: string): Promise<string | undefined> {
    return (await values).get(key)
  },

  /** Keeps all of them or none. */
  async set(changed: Record<string, string>): Promise<void> {
    const all = await values
    for (const [key, value] of Object.entries(changed)) all.set(key, value)
    await inOrder((vault) => vault.write(changed, all))
  },

  /** Leaves nothing behind. */
  async clear(): Promise<void> {
    const all = await values
    all.clear()
    await inOrder((vault) => vault.clear())
  },
}

let last = Promise.resolve()

function inOrder(write: (vault: Vault) => Promise<void>): Promise<void> {
  last = last.then(async () => write(await vault)).catch(() => {})
  return last
}

type Values = Map<string, string>

interface Vault {
  read(): Promise<Values>
  write(changed: Record<string, string>, all: Values): Promise<void>
  clear(): Promise<void>
}

/** The key never leaves the phone's keystore. All values are one entry, so that a change is whole. */
async function openKeystore(): Promise<Vault> {
  const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
  return {
    read: async () => new Map(JSON.parse((await SecureStorage.getItem(NAME)) ?? '[]')),
    write: (_, all) => SecureStorage.setItem(NAME, JSON.stringify([...all])),
    clear: () => SecureStorage.clear(),
  }
}

/** Each value lies beside its key, with which this page can decrypt, but which nobody can read. */
const database: Vault = {
  async read() {
    const { result } = await inStore('readonly', (store): IDBRequest<Encrypted[]> => store.getAll())
    const read = await Promise.allSettled(result.map(decrypt))
    return new Map(read.flatMap((entry) => (entry.status === 'fulfilled' ? [entry.value] : [])))
  },
  async write(changed) {
    const key = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt'])
    const entries = await Promise.all(Object.entries(changed).map((entry) => encrypt(key, entry)))
    await inStore('readwrite', (store) => entries.map((entry) => store.put(entry)))
  },
  async clear() {
    await inStore('readwrite', (store) => store.clear())
  },
}

const NAME = 'preferences'
const CIPHER = 'AES-GCM'

interface Encrypted {
  name: string
  key: CryptoKey
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

async function encrypt(key: CryptoKey, [name, text]: [string, string]): Promise<Encrypted> {
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const data = await crypto.subtle.encrypt({ name: CIPHER, iv }, key, new TextEncoder().encode(text))
  return { name, key, iv, data }
}

async function decrypt({ name, key, iv, data }: Encrypted): Promise<[string, string]> {
  return [name, new TextDecoder().decode(await crypto.subtle.decrypt({ name: CIPHER, iv }, key, data))]
}

/** Gives what was asked for when the whole transaction is through. */
async function inStore<Asked>(
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => Asked,
): Promise<Asked> {
  const opening = indexedDB.open(NAME)
  opening.onupgradeneeded = () => opening.result.createObjectStore(NAME, { keyPath: 'name' })
  await done(opening)
  try {
    const transaction = opening.result.transaction(NAME, mode)
    const asked = ask(transaction.objectStore(NAME))
    await done(transaction)
    return asked
  } finally {
    opening.result.close()
  }
}

function done(work: IDBRequest | IDBTransaction): Promise<void> {
  return new Promise((resolve, reject) => {
    for (const end of ['success', 'complete']) work.addEventListener(end, () => resolve())
    for (const end of ['error', 'abort']) work.addEventListener(end, () => reject(new Error(end)))
  })
}

const vault = isPhone ? openKeystore() : database

/** Read once, as soon as the app starts. What can't be read, because it is damaged say, is as good as missing. */
const values = readAll()

async function readAll(): Promise<Values> {
  try {
    return await (await vault).read()
  } catch {
    return new Map()
  }
}
