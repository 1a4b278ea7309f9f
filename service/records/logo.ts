import { type Entity, nameOf } from './account'

const COLOURS = ['#0b7285', '#5f3dc4', '#a61e4d', '#2b8a3e', '#d9480f', '#364fc7', '#846358']

/** Drawn from the name. Logos are taken from websites, so a company without one has none. */
export function logoOf(company: Entity): string | undefined {
  if (!company.website) return undefined
  const [first = '', second = ''] = nameOf(company).split(' ')
  const colour = COLOURS[company.id % COLOURS.length]
  return `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96"><rect width="96" height="96" fill="${colour}"/><circle cx="76" cy="20" r="34" fill="#fff" opacity=".15"/><text x="48" y="62" font-family="sans-serif" font-size="40" font-weight="600" text-anchor="middle" fill="#fff">${initial(first)}${initial(second)}</text></svg>`
}

/** A letter or a digit, so nothing that would need escaping. */
const initial = (word: string) => word.match(/[\p{L}\d]/u)?.[0].toUpperCase() ?? ''
