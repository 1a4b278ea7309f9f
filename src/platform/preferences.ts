import { isPhone } from '../build_config'
import { tellOtherTabs } from './other_tabs'

/**
 * Values that outlive the app, encrypted. Calls take effect in their order. Where the browser keeps nothing, as in some
 * private windows, the values last as long as the page.
 *
 * Tabs share the store. Once a tab has cleared it or begun a new one, the others can't write to it until they reload.
 */
export const Preferences = {
  async get(key: string): Promise<string | undefined> {
    return (await values).get(key)
  },

  /** Keeps all of them or none. A new store replaces the former one, whichever tab has filled that. */
  async set(changed: Record<string, string>, isNewStore = false): Promise<void> {
    const all = await values
    if (isNewStore) all.clear()
    for (const [key, value] of Object.entries(changed)) all.set(key, value)
    await inOrder((vault) => vault.write(changed, all, isNewStore))
  },

  /** Leaves nothing behind. */
  async clear(): Promise<void> {
    const all = await values
    all.clear()
    await inOrder((vault) => vault.clear())
  },

  /** Reads what other tabs have written. Gives false, and reads nothing, if one has cleared or replaced the store. */
  async update(): Promise<boolean> {
    const all = await values
    let isSame = true
    await inOrder(async (vault) => {
      const stored = await vault.read()
      isSame = stored.id === storeId
      if (isSame) for (const [key, value] of stored.values) all.set(key, value)
    })
    return isSame
  },
}

let last = Promise.resolve()

function inOrder(step: (vault: Vault) => Promise<void>): Promise<void> {
  last = last.then(async () => step(await vault)).catch(() => {})
  return last
}

type Values = Map<string, string>

interface Vault {
  read(): Promise<{ id?: string; values: Values }>
  write(changed: Record<string, string>, all: Values, isNewStore: boolean): Promise<void>
  clear(): Promise<void>
}

/** The phone's keystore never lets its key go. All values are one entry, so that a change is whole. */
async function openKeystore(): Promise<Vault> {
  const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
  return {
    read: async () => ({ values: new Map(JSON.parse((await SecureStorage.getItem(NAME)) ?? '[]')) }),
    write: (_, all) => SecureStorage.setItem(NAME, JSON.stringify([...all])),
    clear: () => SecureStorage.clear(),
  }
}

/** Marks every entry of the store that this tab has read or begun. Undefined if that is empty. */
let storeId: string | undefined

/** Each value lies beside its crypto key, which can decrypt but can't be exported. */
const database: Vault = {
  async read() {
    const { result } = await inStore('readonly', (store): IDBRequest<Encrypted[]> => store.getAll())
    const read = await Promise.allSettled(result.map(decrypt))
    const values = new Map(read.flatMap((entry) => (entry.status === 'fulfilled' ? [entry.value] : [])))
    return { id: result[0]?.storeId, values }
  },
  async write(changed, _, isNewStore) {
    const key = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, ['encrypt', 'decrypt'])
    const entries = await Promise.all(Object.entries(changed).map((entry) => encrypt(key, entry)))
    const id = isNewStore ? crypto.randomUUID() : storeId
    if (isNewStore) storeId = undefined
    await change((store) => entries.map((entry) => store.put({ ...entry, storeId: id })), isNewStore)
    storeId = id
  },
  async clear() {
    await change((store) => store.clear())
    storeId = undefined
  },
}

const NAME = 'preferences'
const CIPHER = 'AES-GCM'

interface Encrypted {
  name: string
  storeId?: string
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

/** Changes nothing if another tab has cleared or replaced the store. */
async function change(work: (store: IDBObjectStore) => void, isNewStore = false): Promise<void> {
  await inStore('readwrite', (store) => {
    if (isNewStore) store.clear()
    const first = store.openCursor()
    first.onsuccess = () => {
      if (first.result?.value.storeId === storeId) work(store)
    }
  })
  tellOtherTabs()
}

/** Resolves when the whole transaction is through. */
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

/** Read as soon as the app starts. Values that can't be read, because they are damaged say, count as missing. */
const values = readAll()

async function readAll(): Promise<Values> {
  try {
    const stored = await (await vault).read()
    storeId = stored.id
    return stored.values
  } catch {
    return new Map()
  }
}
