import * as v from 'valibot'
import { UiState } from '../../core/bloc/states_events'
import { int, listOf, maybe, text } from '../../core/utils/models'
import { getInitials, getPersonInitials, getPersonName } from '../../core/utils/strings'
import { ConversionDetails } from '../../data/records/leads_repository'
import {
  FieldListValueItem,
  ForecastingType,
  IdStore,
  Metadata,
  MoneyResponse,
  nameOf,
  PipelineFieldResponse,
  RecordActions,
  referenceIn,
} from '../../data/records/record_values'
import type { Entity, RecordKind, RecordReference } from '../../data/records/records_repository'
import { repositoryOf } from '../../data/records/repositories'
import type { PermissionsBloc } from '../blocs/permissions_bloc'
import type { RecordChangesBloc } from '../blocs/record_changes_bloc'
import { RecordRights } from '../blocs/record_rights'
import type { UserBloc } from '../blocs/user_bloc'
import type { CommunicationArgs } from '../communication/use_communication'
import { DetailsBloc } from './details_bloc'

/** What pages ask of a record, whatever its kind. */
const Known = v.object({
  ...ConversionDetails.entries,
  firstName: text,
  lastName: text,
  name: text,
  companyName: text,
  ownerId: maybe(int),
  phoneNumbers: listOf(FieldListValueItem),
  emails: listOf(FieldListValueItem),
  dnd: maybe(v.boolean()),
  pipeline: maybe(PipelineFieldResponse),
  forecastingType: ForecastingType,
  updatedAt: text,
  annualRevenue: maybe(MoneyResponse),
  website: text,
  designation: text,
  department: text,
  estimatedValue: maybe(MoneyResponse),
  estimatedClosureOn: text,
  associatedContacts: listOf(IdStore),
  metaData: maybe(Metadata),
  recordActions: maybe(RecordActions),
})

/** A record as it came, and what is known of it. */
type Details = ReturnType<typeof toDetails>

const toDetails = (entity: Entity) => ({
  ...v.parse(Known, entity),
  ownedBy: referenceIn(entity, 'ownedBy'),
  company: referenceIn(entity, 'company'),
  product: referenceIn(entity, 'product'),
  industry: referenceIn(entity, 'industry'),
  businessType: referenceIn(entity, 'businessType'),
  numberOfEmployees: referenceIn(entity, 'numberOfEmployees'),
  entity,
})

/** The app-wide holders that a record's page depends on. */
interface Sources {
  changes: RecordChangesBloc
  permissions: PermissionsBloc
  user: UserBloc
}

/** One record, for its page and everything that opens from there. */
export class RecordDetailsBloc extends DetailsBloc<Details> {
  constructor(
    readonly kind: RecordKind,
    readonly id: number,
    private readonly sources: Sources,
    /** Until the record is there. */
    private readonly listed: { name?: string; initials?: string } = {},
  ) {
    super(sources.changes)
  }

  override start(): void {
    super.start()
    this.follow(this.sources.changes, (change) => {
      const isOwn = change?.kind === this.kind && change.id === this.id
      if (isOwn && change.saved && this.state.kind === 'Success')
        this.emit(UiState.Success(toDetails({ ...this.state.data.entity, ...change.saved })))
    })
  }

  protected async load(): Promise<Details> {
    return toDetails(await repositoryOf(this.kind).getDetails(this.id))
  }

  getReference(): RecordReference {
    return { kind: this.kind, id: this.id, name: this.getFullName() }
  }

  getCommunicationArgs(): CommunicationArgs {
    const { phoneNumbers = [], emails = [] } = this.data ?? {}
    return {
      ...this.getReference(),
      phoneNumbers,
      emails,
      isConverted: this.isConverted(),
      mayUpdate: this.getRights().hasUpdateAccess(),
    }
  }

  getFullName(): string {
    if (!this.data) return this.listed.name ?? ''
    return this.data.name || getPersonName(this.data)
  }

  getInitials(): string {
    if (!this.data) return this.listed.initials ?? getInitials(this.getFullName())
    return this.data.name ? getInitials(this.data.name) : getPersonInitials(this.data)
  }

  getOwnerName(): string {
    const { ownerId, ownedBy, metaData } = this.data ?? {}
    return (ownedBy?.name || nameOf(metaData, 'ownerId', ownerId)) ?? ''
  }

  getCompanyId(): number | undefined {
    return this.data?.company?.id
  }

  getCompanyName(): string {
    const { company, companyName = '' } = this.data ?? {}
    return company?.name || companyName
  }

  isOwned(): boolean {
    const { ownerId, ownedBy } = this.data ?? {}
    const owner = ownerId ?? ownedBy?.id
    return owner !== undefined && owner === this.sources.user.getUserId()
  }

  isConverted(): boolean {
    return this.data?.entity.convertedBy !== undefined
  }

  /** Such a lead stays where it is in its pipeline. */
  isConvertedAndWon(): boolean {
    return this.isConverted() && this.data?.forecastingType === 'CLOSED_WON'
  }

  /** The user's rights on this record. */
  getRights(): RecordRights {
    return new RecordRights(this.sources.permissions, this.kind, this.data?.recordActions)
  }
}
