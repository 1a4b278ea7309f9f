import { navigator } from '../navigation/navigator'
import { RequestBloc } from './request_bloc'

/** Loads the code of a part of the screen when that part is first needed. */
export class CodeBloc<Part> extends RequestBloc<Part> {
  constructor(private readonly code: () => Promise<{ default: Part }>) {
    super()
  }

  override start(): void {
    this.load()
  }

  load(): Promise<void> {
    return this.request(async () => (await navigator.fetchCode(this.code)).default)
  }
}
