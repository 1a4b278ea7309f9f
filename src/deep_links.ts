import { navigator } from './core/navigation/navigator'
import { S } from './texts/l10n'

const loadAlert = () => import('./common/custom_widgets/confirmation_alert')
const PLACES = [`${location.origin}/`, 'marnu://app/']

/** The token of a link that lets the user set a new password; nothing for any other link. */
export function getResetToken(link: string): string | undefined {
  const place = PLACES.find((start) => link.startsWith(start))
  const path = place && link.slice(place.length).replace(/[?#].*/, '')
  const token = path?.match(/^users\/setPassword\/([^/]+)$/)?.[1]
  try {
    return token && decodeURIComponent(token)
  } catch {
    return undefined
  }
}

/** Follows a link that arrives while the app runs. */
export async function openLink(link: string): Promise<void> {
  const token = getResetToken(link)
  if (!token) return
  if (navigator.hasChanges) {
    const alert = await navigator.load(loadAlert)
    if (!(await alert?.confirm({ message: S.deepLink_message_unsavedChanges }))) return
  }
  await navigator.replace('forgot_password/reset_password', { token })
}
