import type { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Bloc } from '../../../core/bloc/bloc'
import type { EntityType } from '../../../data/records/entity_type'

/** The record kinds that have a listing, in the order of the drawer. */
const LISTED: readonly EntityType[] = ['lead', 'contact', 'deal', 'company', 'task', 'meeting']

/** The record kind on show: leads, until the permissions show that the user may not read them. */
export class NavigationBloc extends Bloc<EntityType> {
  constructor(private readonly permissions: PermissionsBloc) {
    super('lead')
  }

  override start(): void {
    this.follow(this.permissions, () => {
      const [first] = this.drawerEntries
      if (this.permissions.data && first && !this.drawerEntries.includes(this.state)) this.emit(first)
    })
  }

  get drawerEntries(): readonly EntityType[] {
    return LISTED.filter((kind) => this.permissions.hasReadAccess(kind))
  }

  navigate(kind: EntityType): void {
    this.emit(kind)
  }
}
