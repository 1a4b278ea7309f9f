import { RequestBloc } from '../../core/bloc/request_bloc'
import { type EntityLabelsResponse, EntityRepository } from '../../data/records/entity_repository'
import type { EntityType } from '../../data/records/entity_type'

/** What the account calls its record kinds. Without an answer, every name is empty. */
export class EntityLabelsBloc extends RequestBloc<EntityLabelsResponse> {
  readonly #repository = new EntityRepository()

  override start(): void {
    this.getLabels()
  }

  /** Answers when the labels are there, or could not be had: then the old ones stay. */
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
