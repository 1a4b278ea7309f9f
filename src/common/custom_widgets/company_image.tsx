import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useBlocState } from '../../core/bloc/provide'
import { RequestBloc } from '../../core/bloc/request_bloc'
import type { UiState } from '../../core/bloc/states_events'
import { NoConnectionException } from '../../data/network/exceptions'
import { CompaniesRepository } from '../../data/records/companies_repository'
import { SessionManager } from '../../data/session/session_manager'
import { CompanyIcon } from '../res/icons'
import { AppDefaultShimmer } from './app_default_shimmer'
import styles from './company_image.module.css'
import { Icon } from './icon'

interface Props {
  companyId: number
  /** In pixels at the usual text size, as for icons. */
  radius: number
}

/** The company's logo in a circle, or a building when there is none. The company's name stands beside it. */
export function CompanyImage({ companyId, radius }: Props) {
  const logo = logoOf(companyId)
  const side = `${radius / 8}rem`
  useEffect(() => logo.load(), [logo])
  return (
    <div aria-hidden className={styles.circle} style={{ width: side, height: side }}>
      <Content outcome={useBlocState(logo)} radius={radius} />
    </div>
  )
}

function Content({ outcome, radius }: { outcome: UiState<Blob>; radius: number }) {
  const building = <Icon shape={CompanyIcon} size={radius} />
  if (outcome.kind === 'Success') return <Logo picture={outcome.data} fallback={building} />
  if (outcome.kind === 'Error') return building
  return (
    <AppDefaultShimmer>
      <div />
    </AppDefaultShimmer>
  )
}

function Logo({ picture, fallback }: { picture: Blob; fallback: ReactNode }) {
  const image = useRef<HTMLImageElement>(null)
  const [broken, setBroken] = useState<Blob>()
  useLayoutEffect(() => {
    const address = URL.createObjectURL(picture)
    image.current?.setAttribute('src', address)
    return () => URL.revokeObjectURL(address)
  }, [picture])
  return broken === picture ? fallback : <img ref={image} alt="" onError={() => setBroken(picture)} />
}

class CompanyLogoBloc extends RequestBloc<Blob> {
  readonly #repository = new CompaniesRepository()

  constructor(readonly companyId: number) {
    super()
  }

  /** Asks once. Only when the service could not be reached, the next to show the logo asks again. */
  load(): void {
    const { state } = this
    const isMissed = state.kind === 'Error' && state.error instanceof NoConnectionException
    if (state.kind === 'Default' || isMissed) this.request(() => this.#repository.getLogo(this.companyId))
  }
}

/** The logos of this session: the browser keeps none, and a list that is scrolled shows them again and again. */
const logos = new Map<number, CompanyLogoBloc>()
SessionManager.listen(() => logos.clear())

function logoOf(companyId: number): CompanyLogoBloc {
  const logo = logos.get(companyId) ?? new CompanyLogoBloc(companyId)
  logos.set(companyId, logo)
  return logo
}
