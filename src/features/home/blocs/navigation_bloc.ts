import type { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { Bloc } from '../../../core/bloc/bloc'
import type { EntityType } from '../../../data/records/entity_type'

/** The kinds of records that have a listing, in the order of the drawer. */
const LISTED: readonly EntityType[] = ['lead', 'contact', 'deal', 'company', 'task', 'meeting']

/** The listing on show. It begins with the leads: whoever may not read them is the exception, and that is known soon. */
export class NavigationBloc extends Bloc<EntityType> {
  constructor(private readonly permissions: PermissionsBloc) {
    super('lead')
  }

  override start(): void {
    this.follow(this.permissions, () => {
      const [first] = this.readable
      if (this.permissions.data && first && !this.readable.includes(this.state)) this.emit(first)
    })
  }

  get readable(): readonly EntityType[] {
    return LISTED.filter((kind) => this.permissions.hasReadAccess(kind))
  }

  navigate(kind: EntityType): void {
    this.emit(kind)
  }
}
