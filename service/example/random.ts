/** The same numbers every time, so that the example account is always the same. */
export class Random {
  #state = 20_260_101

  /** From 0 up to 1. */
  next(): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  isSo(share: number): boolean {
    return this.next() < share
  }

  between(least: number, most: number): number {
    return least + Math.floor(this.next() * (most - least + 1))
  }

  pick<Item>(...items: readonly Item[]): Item {
    return items[this.between(0, items.length - 1)] as Item
  }

  /** A value for some records, none for the others. */
  sometimes<Value>(share: number, value: () => Value): Value | undefined {
    return this.isSo(share) ? value() : undefined
  }

  pickSometimes<Item>(share: number, ...items: readonly Item[]): Item | undefined {
    return this.sometimes(share, () => this.pick(...items))
  }
}
