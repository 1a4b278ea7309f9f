const values = new Map<string, string>()
export const Preferences = {
  async get(key: string) {
    return values.get(key)
  },
  async set(more: Record<string, string>) {
    for (const [k, v] of Object.entries(more)) values.set(k, v)
  },
  async clear() {
    values.clear()
  },
}
