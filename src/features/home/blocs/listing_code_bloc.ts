import type { ComponentType, ReactNode } from 'react'
import { RequestBloc } from '../../../core/bloc/request_bloc'
import { navigator } from '../../../core/navigation/navigator'

type ListingScreen = ComponentType<{ menu: ReactNode }>

export interface ListingModule {
  default: ListingScreen
}
export type LoadListing = () => Promise<ListingModule>

/** Loads the code of a listing when that is chosen. */
export class ListingCodeBloc extends RequestBloc<ListingScreen> {
  constructor(private readonly listing: LoadListing) {
    super()
  }

  override start(): void {
    this.load()
  }

  load(): Promise<void> {
    return this.request(async () => (await navigator.fetchCode(this.listing)).default)
  }
}
