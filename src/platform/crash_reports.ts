import { BuildConfig } from '../build_config'

/** Tells the makers of the app about errors that nobody was prepared for, and nothing about the user's data. */
export const CrashReports = {
  start(): void {
    window.addEventListener('error', ({ error }) => this.record(error))
    window.addEventListener('unhandledrejection', ({ reason }) => this.record(reason))
  },

  record(error: unknown): void {
    if (!BuildConfig.crashReports || !(error instanceof Error)) return
    const report = { name: error.name, frames: places(error) }
    navigator.sendBeacon(BuildConfig.crashReports, JSON.stringify(report))
  },
}

/** Where in the app's code it happened. Messages may quote records, and addresses hold tokens: both are left out. */
function places({ message, stack = '' }: Error): string[] {
  const frames = stack.replace(message, '').matchAll(/https?:\/\/[^/\s]+([^\s?#:]*)\S*?(:\d+:\d+)\)?$/gm)
  return Array.from(frames, ([, path, position]) => `${path}${position}`)
}
