import { expect, test, vi } from 'vitest'
import { type Page, PagedBloc } from '../src/core/bloc/paged_bloc'

/** Each request waits for its turn, and is answered with one row: its name and page. */
class Rows extends PagedBloc<{ id: string }> {
  protected readonly pageSize = 1
  readonly waiting = new Map<string, PromiseWithResolvers<Page<{ id: string }>>>()
  #name = ''

  ask(name: string): Promise<void> {
    this.#name = name
    if (name.startsWith('refresh')) return this.refresh()
    return name === 'reload' ? this.reload() : this.loadNext()
  }

  answer(name: string, succeeds: boolean): void {
    const reply = this.waiting.get(name)
    if (!succeeds) reply?.reject(new Error(name))
    else reply?.resolve({ rows: [{ id: name }], isLast: false })
  }

  protected fetchPage(): Promise<Page<{ id: string }>> {
    const reply = Promise.withResolvers<Page<{ id: string }>>()
    this.waiting.set(this.#name, reply)
    return reply.promise
  }
}

// What is asked for, how it is answered (- fails), the rows then, and what the caller or the list is told.
test.each([
  ['refresh, next', 'refresh, next', 'refresh', ''],
  ['refresh, next', 'next, refresh', 'refresh', ''],
  ['refresh, next', '-refresh, next', 'first, next', 'refresh'],
  ['refresh, next', 'next, -refresh', 'first, next', 'refresh'],
  ['refresh, next', 'refresh, -next', 'refresh', ''],
  ['refresh, next', '-next, refresh', 'refresh', ''],
  ['refresh, next', '-refresh, -next', 'first', 'refresh, next'],
  ['next, refresh', 'refresh, next', 'refresh', ''],
  ['next, refresh', '-refresh, next', 'first, next', 'refresh'],
  ['next, refresh', '-next, -refresh', 'first', 'refresh, next'],
  ['refresh 1, refresh 2', 'refresh 2, refresh 1', 'refresh 2', ''],
  ['refresh 1, refresh 2', '-refresh 2, refresh 1', 'refresh 1', 'refresh 2'],
  ['refresh, reload', 'reload, refresh', 'reload', ''],
  ['refresh, reload', '-refresh, reload', 'reload', ''],
])('%s, answered as %s, show %s', async (asked, answered, rows, told) => {
  const list = new Rows()
  const first = list.ask('first')
  list.answer('first', true)
  await first
  const failures: string[] = []
  for (const name of asked.split(', ')) list.ask(name).catch(({ message }) => failures.push(message))
  for (const name of answered.split(', ')) {
    list.answer(name.replace('-', ''), !name.startsWith('-'))
    await new Promise((resolve) => setTimeout(resolve))
  }
  const { error } = list.state
  if (error instanceof Error) failures.push(error.message)
  const shown = () => list.state.rows.map(({ id }) => id).join(', ')
  expect([shown(), failures.join(', ')]).toEqual([rows, told])

  list.ask('more')
  list.answer('more', true)
  await expect.poll(shown).toBe(`${rows}, more`)
  expect(list.state.error).toBeUndefined()
})

test('a page of known rows, pushed down by changed ones, is followed by the next', async () => {
  const pages = [[1, 2], [1, 2], [3]]
  class Moving extends PagedBloc<{ id: number }> {
    protected readonly pageSize = 2
    protected async fetchPage(page: number) {
      return { rows: (pages[page] ?? []).map((id) => ({ id })), isLast: page === 2 }
    }
  }
  const list = new Moving()
  await list.reload()
  await list.loadNext()
  expect(list.state.rows.map(({ id }) => id)).toEqual([1, 2, 3])
})

test('a refresh that overtakes a page and brings the same rows is told, so that the page is asked for again', async () => {
  const late = Promise.withResolvers<void>()
  class Slow extends PagedBloc<{ id: number }> {
    protected readonly pageSize = 1
    protected async fetchPage(page: number) {
      if (page === 1) await late.promise
      return { rows: [{ id: page }], isLast: false }
    }
  }
  const list = new Slow()
  await list.reload()
  const next = list.loadNext()
  const told = vi.fn()
  list.listen(told)
  await list.refresh()
  expect(told).toHaveBeenCalledOnce()
  late.resolve()
  await next
  await list.loadNext()
  expect(list.state.rows.map(({ id }) => id)).toEqual([0, 1])
})

test('a refresh in place keeps the pages that came while it was on its way', async () => {
  const late = Promise.withResolvers<void>()
  class Growing extends PagedBloc<{ id: number }> {
    protected readonly pageSize = 1
    protected async fetchPage(page: number, size: number) {
      if (page === 0 && this.state.rows.length === 1) await late.promise
      return { rows: Array.from({ length: size }, (_, index) => ({ id: page + index })), isLast: false }
    }
  }
  const list = new Growing()
  await list.reload()
  const refreshed = list.refreshInPlace()
  await list.loadNext()
  await list.loadNext()
  late.resolve()
  await refreshed
  expect(list.state.rows.map(({ id }) => id)).toEqual([0, 1, 2])
})

/** Ten rows a page. A row that is taken from the service's list moves up all behind it. */
class Pages extends PagedBloc<{ id: number; isDone?: boolean }> {
  protected readonly pageSize = 10
  /** How many rows the service gives at most. */
  limit = Number.POSITIVE_INFINITY
  readonly service = Array.from({ length: 35 }, (_, id) => ({ id }))

  take(id: number, isDeleted: boolean): void {
    this.service.splice(
      this.service.findIndex((row) => row.id === id),
      1,
    )
    this.change(id, (row) => (isDeleted ? undefined : { ...row, isDone: true }))
  }

  protected async fetchPage(page: number, size: number): Promise<Page<{ id: number }>> {
    const end = page * size + Math.min(size, this.limit)
    const rows = this.service.slice(page * size, end)
    await new Promise((resolve) => setTimeout(resolve))
    return { rows, isLast: end >= this.service.length, total: this.service.length }
  }
}

test.each([
  ['completed ones stay in their place', [3, 4], false],
  ['deleted ones leave the list', [3, 4], true],
  ['a whole page is deleted', [0, 1, 2, 3, 4, 5, 6, 7, 8, 9], true],
])('no row is missed when others go from the list: %s', async (_, taken, isDeleted) => {
  const list = new Pages()
  await list.reload()
  for (const id of taken) list.take(id, isDeleted)
  // One more goes while the next page is on its way.
  list.loadNext()
  list.take(12, isDeleted)
  while (!list.state.isLast) {
    list.loadNext()
    await new Promise((resolve) => setTimeout(resolve))
  }
  const gone = isDeleted ? [...taken, 12] : [12]
  const expected = Array.from({ length: 35 }, (_, id) => id).filter((id) => !gone.includes(id))
  expect(list.state.rows.map(({ id }) => id)).toEqual(expected)
  expect(list.state.rows.filter(({ isDone }) => isDone)).toHaveLength(isDeleted ? 0 : taken.length)
})

test('no row is missed when a changed one goes from the list late, between two pages', async () => {
  const list = new Pages()
  await list.reload()
  list.change(3, (row) => ({ ...row, isDone: true }))
  await list.loadNext()
  list.service.splice(3, 1)
  while (!list.state.isLast) await list.loadNext()
  expect(list.state.rows.map(({ id }) => id)).toEqual(Array.from({ length: 35 }, (_, id) => id))
})

test('a list stays whole when the service gives fewer rows than it is asked for', async () => {
  const list = new Pages()
  await list.reload()
  for (let page = 1; page < 3; page++) await list.loadNext()
  expect(list.state.rows).toHaveLength(30)
  list.limit = 25
  await list.refreshInPlace()
  expect(list.state.rows).toHaveLength(30)
  while (!list.state.isLast) await list.loadNext()
  expect(list.state.rows.map(({ id }) => id)).toEqual(list.service.map(({ id }) => id))
})

test('a service that gives the same rows for every page is not asked for ever', async () => {
  const asked = vi.fn()
  class Same extends PagedBloc<{ id: number }> {
    protected readonly pageSize = 2
    protected async fetchPage(page: number) {
      asked(page)
      const rows = [{ id: 1 }, { id: 2 }]
      return { rows: page % 2 ? rows : rows.toReversed(), isLast: false, total: 2000 }
    }
  }
  const list = new Same()
  await list.reload()
  await list.loadNext()
  expect(list.state).toMatchObject({ rows: [{ id: 2 }, { id: 1 }], isLast: true })
  expect(asked.mock.calls.flat()).toEqual([0, 1, 2, 3])
})

test('deleted rows that the service still gives stay away, and are not counted', async () => {
  const list = new Pages()
  await list.reload()
  list.revise = (row) => (row.id === 3 ? undefined : row)
  list.change(3, () => undefined)
  await list.refreshInPlace()
  expect(list.state.rows.map(({ id }) => id)).toEqual([0, 1, 2, 4, 5, 6, 7, 8, 9])
  expect(list.state.total).toBe(34)
})
