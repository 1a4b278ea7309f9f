import * as v from 'valibot'

// The service may write a number as a text.
const number = v.union([v.number(), v.pipe(v.string(), v.decimal(), v.transform(Number))])
/** `v.number()` lets numbers through that are too large to be told from infinity. */
export const finiteNumber = v.pipe(number, v.finite())
export const int = v.pipe(number, v.safeInteger())

// A reply is refused only for a value that its screen can't do without. For any other that is missing or can't be read, a
// default stands in.

export const maybe = <Schema extends v.GenericSchema>(schema: Schema) =>
  v.fallback(v.optional(schema), undefined)
export const text = v.fallback(v.optional(v.string(), ''), '')
export const flag = v.fallback(v.optional(v.boolean(), false), false)
export const flagOrTrue = v.fallback(v.optional(v.boolean(), true), true)
export const intOrZero = v.fallback(v.optional(int, 0), 0)

/** Leaves out the items that can't be read. */
export const listOf = <Item extends v.GenericSchema>(item: Item) =>
  v.pipe(v.fallback(v.optional(v.array(v.unknown()), []), []), readable(item))

/** The same for a whole reply, which is refused if it is no list. */
export const replyListOf = <Item extends v.GenericSchema>(item: Item) =>
  v.pipe(v.array(v.unknown()), readable(item))

const readable = <Item extends v.GenericSchema>(item: Item) =>
  v.transform((items: unknown[]) =>
    items.flatMap((one): v.InferOutput<Item>[] => {
      const { success, output } = v.safeParse(item, one)
      return success ? [output] : []
    }),
  )

/** For lists that go back to the service: an item that can't be read refuses the reply, or it would be lost. */
export const wholeListOf = <Item extends v.GenericSchema>(item: Item) => v.optional(v.array(item), [])

/** One of the members, whatever the case of the text that names it; the last one for any other text and for none. */
export const memberOf = <const Member extends string>(members: readonly Member[]) =>
  v.pipe(
    text,
    v.transform((name) => toMember(members, name)),
  )

/** The same for what goes back to the service: any other text stays as it came. */
export const memberOrOther = (members: readonly string[]) =>
  v.pipe(
    text,
    v.transform((name) => members.find((member) => member === name.toLowerCase()) ?? name),
  )

export function toMember<const Member extends string>(members: readonly Member[], name?: string): Member {
  const found = members.find((member) => member.toLowerCase() === name?.toLowerCase())
  return found ?? (members.at(-1) as Member)
}
