import type { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Bloc } from '../../../core/bloc/bloc'

/** The record kinds that have a listing, in the order of the drawer. */
const LISTED = ['lead', 'contact', 'deal', 'company', 'task', 'meeting'] as const

export type ListedKind = (typeof LISTED)[number]

/** The record kind on show: leads, until the permissions show that the user may not read them. */
export class NavigationBloc extends Bloc<ListedKind> {
  constructor(private readonly permissions: PermissionsBloc) {
    super('lead')
  }

  override start(): void {
    this.follow(this.permissions, () => {
      const [first] = this.drawerEntries
      if (this.permissions.data && first && !this.drawerEntries.includes(this.state)) this.emit(first)
    })
  }

  get drawerEntries(): readonly ListedKind[] {
    return LISTED.filter((kind) => this.permissions.hasReadAccess(kind))
  }

  navigate(kind: ListedKind): void {
    this.emit(kind)
  }
}
