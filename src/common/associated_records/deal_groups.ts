import { S } from '../../texts/l10n'

/** Deals that have come to the same end, or to none yet. */
export interface DealGroup {
  title: string
  color: string
  /** The service's words for that end. */
  forecastingTypes: readonly string[]
}

export const OPEN: DealGroup = {
  title: S.associatedDeals_title_open,
  color: 'var(--primary)',
  forecastingTypes: ['OPEN'],
}
export const WON: DealGroup = {
  title: S.associatedDeals_title_won,
  color: 'var(--valid)',
  forecastingTypes: ['CLOSED_WON'],
}
export const LOST: DealGroup = {
  title: S.associatedDeals_title_lost,
  color: 'var(--invalid)',
  forecastingTypes: ['CLOSED_LOST', 'CLOSED_UNQUALIFIED'],
}
