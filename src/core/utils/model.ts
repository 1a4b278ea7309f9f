// How values from outside are read. A library for it would be a large part of what is loaded before the first list.

/** Gives the value, or throws when it is not what it should be. `key` is where it stood. */
export type Model<Value> = (given: unknown, key?: string) => Value

type Fields = Record<string, Model<unknown>>
/** The fields that may be missing. */
type Optional<Of extends Fields> = {
  [Key in keyof Of]: undefined extends ReturnType<Of[Key]> ? Key : never
}[keyof Of]
type Read<Of extends Fields> = { [Key in Exclude<keyof Of, Optional<Of>>]: ReturnType<Of[Key]> } & {
  [Key in Optional<Of>]?: ReturnType<Of[Key]>
}
type Flat<Type> = { [Key in keyof Type]: Type[Key] }

/** Takes the keys that are named here, and no others. */
export function object<Of extends Fields>(fields: Of): Model<Flat<Read<Of>>> {
  const models = Object.entries(fields)
  return (given, key) => {
    const parts = toParts(given, key)
    const read: Record<string, unknown> = {}
    for (const [name, model] of models) {
      const value = model(parts[name], name)
      if (value !== undefined) read[name] = value
    }
    return read as Flat<Read<Of>>
  }
}

export const anything: Model<unknown> = (given) => given
export const string = check('a text', (given) => typeof given === 'string')
export const boolean = check('true or false', (given) => typeof given === 'boolean')
export const number = check('a number', (given): given is number => Number.isFinite(given))
export const int = check('a whole number', (given): given is number => Number.isSafeInteger(given))

export const optional = <Value>(model: Model<Value>) => withDefault<Value | undefined>(model, undefined)

/** Without the empty places that the service may leave in a list. */
export function arrayOf<Item>(item: Model<Item>): Model<Item[]> {
  return (given, key) => {
    if (!Array.isArray(given)) throw new UnreadableError('a list', key)
    return given.filter((one) => one !== undefined).map((one) => item(one, key))
  }
}

export function recordOf<Item>(item: Model<Item>): Model<Record<string, Item>> {
  return (given, key) =>
    Object.fromEntries(Object.entries(toParts(given, key)).map(([name, one]) => [name, item(one, name)]))
}

// Keys that may be missing in a reply of the service, with what the app takes instead.

export function withDefault<Value>(model: Model<Value>, value: Value): Model<Value> {
  return (given, key) => (given === undefined ? value : model(given, key))
}

export const text = withDefault(string, '')
export const flag = withDefault(boolean, false)

export function listOf<Item>(item: Model<Item>): Model<Item[]> {
  const list = arrayOf(item)
  return (given = [], key) => list(given, key)
}

export function mapOf<Item>(item: Model<Item>): Model<Record<string, Item>> {
  const record = recordOf(item)
  return (given = {}, key) => record(given, key)
}

/** One of the members, whatever the case of the text that names it; the last one for any other text and for none. */
export function memberOf<const Member extends string>(members: readonly Member[]): Model<Member> {
  const name = optional(string)
  return (given, key) => toMember(members, name(given, key))
}

export function toMember<const Member extends string>(members: readonly Member[], name?: string): Member {
  const found = members.find((member) => member.toLowerCase() === name?.toLowerCase())
  return found ?? (members.at(-1) as Member)
}

class UnreadableError extends Error {
  constructor(expected: string, key = 'What came') {
    super(`${key} is not ${expected}`)
  }
}

function check<Value>(expected: string, isRight: (given: unknown) => given is Value): Model<Value> {
  return (given, key) => {
    if (isRight(given)) return given
    throw new UnreadableError(expected, key)
  }
}

function toParts(given: unknown, key?: string): Record<string, unknown> {
  if (typeof given === 'object' && given !== null && !Array.isArray(given))
    return given as Record<string, unknown>
  throw new UnreadableError('an object', key)
}
