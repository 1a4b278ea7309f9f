import { RequestBloc } from '../../core/bloc/request_bloc'
import type { PermissionAction, PermissionResponse } from '../../data/account/account_models'
import { UserApiService } from '../../data/account/user_api_service'
import type { EntityType } from '../../data/records/entity_type'
import { CONVERSION_KINDS } from '../../data/records/leads_repository'

interface Ownership {
  isConverted: boolean
  isEntityOwner: boolean
}

/** The user's rights on each kind of records. Until they are there, only meetings are allowed. */
export class PermissionsBloc extends RequestBloc<PermissionResponse[]> {
  readonly #service = new UserApiService()

  override start(): void {
    this.getPermissions()
  }

  getPermissions(): Promise<void> {
    return this.requestOnce(() => this.#service.getPermissions())
  }

  hasReadAccess(kind: EntityType): boolean {
    return kind === 'meeting' || this.#may(kind, 'read') || this.#may(kind, 'readAll')
  }

  hasWriteAccess(kind: EntityType): boolean {
    return kind === 'meeting' || this.#may(kind, 'write')
  }

  /** Own records or everybody's. */
  hasUpdateAccess(kind: EntityType): boolean {
    return kind === 'meeting' || this.#may(kind, 'update') || this.#may(kind, 'updateAll')
  }

  /** Everybody's. */
  updateAllAccess(kind: EntityType): boolean {
    return this.#may(kind, 'updateAll')
  }

  /** Both rights. */
  hasUpdateAllAccess(kind: EntityType): boolean {
    return this.#may(kind, 'update') && this.#may(kind, 'updateAll')
  }

  /** The kinds of which the user can make a lead into a new or an existing record. */
  getConversionKinds() {
    return CONVERSION_KINDS.filter((kind) => this.hasWriteAccess(kind) || this.hasUpdateAccess(kind))
  }

  /** Own records. */
  hasDeletePermission(kind: EntityType): boolean {
    return this.#may(kind, 'delete')
  }

  mayDelete(kind: EntityType, isOwned: boolean): boolean {
    return this.#may(kind, 'deleteAll') || (isOwned && this.#may(kind, 'delete'))
  }

  hasNoteAccess(kind: EntityType): boolean {
    return this.#may(kind, 'note')
  }

  hasCallAccess(kind: EntityType): boolean {
    return this.#may(kind, 'call')
  }

  hasEmailAccess(kind: EntityType): boolean {
    return this.#may(kind, 'email')
  }

  hasSMSAccess(kind: EntityType): boolean {
    return this.#may(kind, 'sms')
  }

  hasTaskAccess(kind: EntityType): boolean {
    return this.#may(kind, 'task')
  }

  hasMeetingAccess(kind: EntityType): boolean {
    return this.#may(kind, 'meeting')
  }

  // A note on a lead needs two rights: to write notes on leads, and to write notes at all.

  canAccessNoteAndReadThem(kind: EntityType): boolean {
    return this.hasNoteAccess(kind) && this.hasReadAccess('note')
  }

  canAccessNoteAndWriteThem(kind: EntityType): boolean {
    return kind !== 'company' && this.hasNoteAccess(kind) && this.hasWriteAccess('note')
  }

  canAccessTaskAndReadThem(kind: EntityType): boolean {
    return this.hasTaskAccess(kind) && this.hasReadAccess('task')
  }

  canAccessTaskAndWriteThem(kind: EntityType): boolean {
    return this.hasTaskAccess(kind) && this.hasWriteAccess('task')
  }

  /** May update, or write notes. */
  hasCreateAndUpdateAccess(kind: EntityType): boolean {
    return this.hasUpdateAccess(kind) || (this.hasWriteAccess('note') && this.hasNoteAccess(kind))
  }

  hasActivityFeedsAccess(kind: EntityType): boolean {
    return (
      this.canAccessNoteAndReadThem(kind) ||
      this.canAccessTaskAndReadThem(kind) ||
      this.hasMeetingAccess(kind)
    )
  }

  hasActivitySheetUpdateAccess(kind: EntityType, { isConverted, isEntityOwner }: Ownership): boolean {
    return (!isConverted && isEntityOwner && this.hasUpdateAccess(kind)) || this.updateAllAccess(kind)
  }

  /** Whether there is anything at all that the user may do with a record of this kind. */
  hasActivitiesPermission(kind: EntityType, ownership: Ownership): boolean {
    return (
      this.canAccessNoteAndWriteThem(kind) ||
      this.canAccessTaskAndWriteThem(kind) ||
      this.hasActivitySheetUpdateAccess(kind, ownership) ||
      this.hasCallAccess(kind) ||
      this.hasEmailAccess(kind) ||
      this.hasSMSAccess(kind)
    )
  }

  #may(kind: EntityType, action: keyof PermissionAction): boolean {
    return this.data?.find(({ name }) => name === kind)?.action?.[action] ?? false
  }
}
