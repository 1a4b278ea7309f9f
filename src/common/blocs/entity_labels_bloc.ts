import { RequestBloc } from '../../core/bloc/request_bloc'
import { type EntityLabelsResponse, EntityRepository } from '../../data/records/entity_repository'
import type { EntityType } from '../../data/records/entity_type'

/** The account's own names for its record kinds; empty until they are there. */
export class EntityLabelsBloc extends RequestBloc<EntityLabelsResponse> {
  readonly #repository = new EntityRepository()

  override start(): void {
    this.getLabels()
  }

  /** Loads the labels, also anew. The old ones stay if that fails. */
  getLabels(): Promise<void> {
    return this.refresh(() => this.#repository.getEntityLabels())
  }

  getLabel(kind: EntityType): string {
    return this.#find(kind)?.displayName ?? ''
  }

  getLabelPlural(kind: EntityType): string {
    return this.#find(kind)?.displayNamePlural ?? ''
  }

  #find(kind: EntityType) {
    if (kind === 'meeting') return this.data && { displayName: 'Meeting', displayNamePlural: 'Meetings' }
    return this.data?.[kind.toUpperCase() as keyof EntityLabelsResponse]
  }
}
