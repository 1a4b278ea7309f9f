import { isPhone } from '../build_config'

/** Reaches the other tabs of this browser, which share its store. A phone has one page only. */
const channel = isPhone ? undefined : openChannel()

function openChannel(): BroadcastChannel | undefined {
  try {
    return new BroadcastChannel('preferences')
  } catch {
    // Firefox refuses it where it keeps no site data. There, the tabs share nothing.
  }
}

export function tellOtherTabs(): void {
  channel?.postMessage('changed')
}

/**
 * Calls the listener when another tab has changed the store, or may have done so while this one slept. Only the first
 * listener counts.
 */
export function onOtherTabs(listener: () => void): void {
  if (!channel || channel.onmessage) return
  channel.onmessage = listener
  document.addEventListener('visibilitychange', () => document.hidden || listener())
  // Safari drops the messages to a page in its back/forward cache.
  window.addEventListener('pageshow', ({ persisted }) => persisted && listener())
}
