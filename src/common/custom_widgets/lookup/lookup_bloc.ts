import { RequestBloc } from '../../../core/bloc/request_bloc'
import { Debouncer } from '../../../core/utils/debouncer'

const SHORTEST_TEXT = 3

/** So short a text would find nearly everything. */
export class MinCharsException extends Error {}

/** Finds options for what is being typed: once the typing rests, and never for a character or two. */
export class LookupBloc<Option> extends RequestBloc<readonly Option[]> {
  readonly #typing = new Debouncer(300)
  /** The options for an empty text, asked for once. */
  #first?: Promise<readonly Option[]>

  constructor(private readonly getOptions: (text: string) => Promise<readonly Option[]>) {
    super()
  }

  search(typed: string): void {
    this.#typing.close()
    const text = typed.trim()
    this.request(() => (text ? this.#find(text) : this.#getFirst()))
  }

  async #find(text: string): Promise<readonly Option[]> {
    if (text.length < SHORTEST_TEXT) throw new MinCharsException()
    await new Promise<void>((resolve) => this.#typing.run(resolve))
    return this.getOptions(text)
  }

  #getFirst(): Promise<readonly Option[]> {
    this.#first ??= this.getOptions('').catch((error) => {
      this.#first = undefined
      throw error
    })
    return this.#first
  }
}
