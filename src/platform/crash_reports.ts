/** Where reports go; without an address they go nowhere. */
const ADDRESS: string | undefined = import.meta.env.VITE_CRASH_REPORTS

/** Tells the makers of the app about errors that nobody was prepared for, and nothing about the user's data. */
export const CrashReports = {
  start(): void {
    window.addEventListener('error', ({ error }) => this.record(error))
    window.addEventListener('unhandledrejection', ({ reason }) => this.record(reason))
  },

  record(error: unknown): void {
    if (ADDRESS && error instanceof Error) navigator.sendBeacon(ADDRESS, JSON.stringify(describe(error)))
  },
}

/** Messages may quote records, and addresses hold tokens: only the kind of error and its places in the code are told. */
export function describe({ name, stack = '' }: Error) {
  const frames = stack.split('\n').filter((line) => /^\s*at |@/.test(line) && /:\d+:\d+\)?$/.test(line))
  return { name, frames: frames.map((line) => line.trim().replace(/\?[^:)]*/, '')) }
}
