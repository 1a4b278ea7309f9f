import { RequestBloc } from '../../core/bloc/request_bloc'
import type { Entity } from '../../data/records/records_repository'

/** Sends a form. A second press while it is on its way does nothing: it would make a second record. */
export class SaveEntityBloc<Saved> extends RequestBloc<Saved> {
  constructor(private readonly save: (entity: Entity) => Promise<Saved>) {
    super()
  }

  async saveForm(entity: Entity): Promise<void> {
    if (this.state.kind !== 'Progress') await this.request(() => this.save(entity))
  }
}
