import { cdp } from 'vitest/browser'

/** Takes the phone to another zone; without a name, back home. */
export const travelTo = (timezoneId = '') => cdp().send('Emulation.setTimezoneOverride', { timezoneId })
