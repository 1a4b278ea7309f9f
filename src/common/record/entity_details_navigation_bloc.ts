import type { ComponentType } from 'react'
import { Bloc } from '../../core/bloc/bloc'
import { navigator } from '../../core/navigation/navigator'

export type LoadPane = () => Promise<{ default: ComponentType }>

/** The pane that fills the lower part of a record's page. Without one, the page shows its home pane. */
export class EntityDetailsNavigationBloc extends Bloc<ComponentType | undefined> {
  constructor() {
    super(undefined)
  }

  async select(pane: LoadPane): Promise<void> {
    const code = await navigator.load(pane)
    if (code) this.emit(code.default)
  }

  selectHome(): void {
    this.emit(undefined)
  }
}
