import * as v from 'valibot'

/** `v.number()` lets numbers through that are too large to be told from infinity. */
export const finiteNumber = v.pipe(v.number(), v.finite())
export const int = v.pipe(v.number(), v.safeInteger())

// Keys that may be missing in a reply of the service, with what the app takes instead.

export const text = v.optional(v.string(), '')
export const flag = v.optional(v.boolean(), false)
export const listOf = <Item extends v.GenericSchema>(item: Item) => v.optional(v.array(item), [])
export const mapOf = <Item extends v.GenericSchema>(item: Item) => v.optional(v.record(v.string(), item), {})

/** One of the members, whatever the case of the text that names it; the last one for any other text and for none. */
export const memberOf = <const Member extends string>(members: readonly Member[]) =>
  v.pipe(
    text,
    v.transform((name) => toMember(members, name)),
  )

export function toMember<const Member extends string>(members: readonly Member[], name?: string): Member {
  const found = members.find((member) => member.toLowerCase() === name?.toLowerCase())
  return found ?? (members.at(-1) as Member)
}
