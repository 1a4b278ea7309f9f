import { cdp } from 'vitest/browser'

/** Takes the phone to another zone; without a name, back home. */
export const travelTo = (timezoneId = '') => cdp().send('Emulation.setTimezoneOverride', { timezoneId })

/** Sets the phone to a language, such as "de-DE"; without one, back to its own. */
export const setLanguage = (locale?: string) => cdp().send('Emulation.setLocaleOverride', { locale })
