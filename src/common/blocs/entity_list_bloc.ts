import { RequestBloc } from '../../core/bloc/request_bloc'
import { toEntityType } from '../../data/records/entity_type'
import { LookupRepository } from '../../data/records/lookup_repository'
import type { EntityLookupResponse } from '../../data/records/record_values'
import type { EntityLabelsBloc } from './entity_labels_bloc'

/** Finds the name of the record that a task or a meeting is about, where the service left it out. */
export class EntityListBloc extends RequestBloc<string> {
  readonly #repository = new LookupRepository()

  constructor(private readonly labels: EntityLabelsBloc) {
    super()
  }

  getName({ targetEntityId: id = 0, targetEntityType = '', targetEntityName }: EntityLookupResponse) {
    return this.request(async () => {
      if (targetEntityName) return targetEntityName
      const kind = toEntityType(targetEntityType)
      const name = kind === 'undefined' ? '' : await this.#repository.getLookupName(kind, id).catch(() => '')
      return name || `${this.labels.getLabel(kind)} #${id}`.trim()
    })
  }
}
