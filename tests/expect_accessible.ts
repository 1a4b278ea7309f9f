import axe from 'axe-core'
import { expect } from 'vitest'

/** Lets axe look at the page, or at a part of it. The contrast of the colours is given. */
export async function expectAccessible(part: Element | Document = document): Promise<void> {
  const { violations } = await axe.run(part, { rules: { 'color-contrast': { enabled: false } } })
  expect(violations.map(({ id, nodes }) => [id, nodes.map(({ html }) => html)])).toEqual([])
}
