/** Runs only the last of several actions, once nothing new has come for a while. */
export class Debouncer {
  #pending?: ReturnType<typeof setTimeout>

  constructor(private readonly milliseconds: number) {}

  run(action: () => void): void {
    this.close()
    this.#pending = setTimeout(action, this.milliseconds)
  }

  close(): void {
    clearTimeout(this.#pending)
  }
}
