/*
 * Checks the blocks for pending tasks and recent notes on the page of a lead or a deal: what they
 * request and show, who may change a task there, and how a block recovers from a failed request.
 * Apart from the test on deals, the tests go through openLead, which takes an id from the list,
 * empties the request log and then opens the page. Promises held back in the replies settle the
 * order in which answers arrive, and the polling assertions wait for the page to catch up.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { DealsRepository } from '../src/data/records/deals_repository'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const TASKS = 'GET tasks/relation'
const NOTES = 'GET notes/relation'
const button = (name: string) => page.getByRole('button', { name, exact: true })
const block = (name: string) => page.getByRole('region', { name })

/** The second lead of the list has many tasks and notes. */
async function openLead(options: Parameters<typeof openApp>[1] = {}, place = 1) {
  const sent = await openApp('home', options)
  const id = (await new LeadsRepository().search()).content[place]?.id as number
  // Requests of the opened page are still written to this same array, so it is emptied in place; a
  // new array would stay empty.
  sent.length = 0
  await navigator.load(navigator.screens['home/lead_details'])
  navigator.open('home/lead_details', { id })
  return { sent, id }
}

test('a lead shows its next tasks and newest notes, which are asked for together with the lead', async () => {
  const later = Promise.withResolvers<undefined>()
  const wait = () => later.promise
  // All three replies hang on one promise. The requests for tasks and notes show up below while
  // the lead is still unanswered, which proves that they do not wait for it. The path contains the
  // id, so 10180 has to be the lead at place 1, or its reply would not be held.
  const { sent, id } = await openLead({ replies: { [TASKS]: wait, [NOTES]: wait, 'GET leads/10180': wait } })
  await expect
    .poll(() => sent.filter(({ request }) => [TASKS, NOTES].includes(request)))
    .toMatchObject([
      { query: { targetEntityType: 'LEAD', targetEntityId: String(id), size: '20', filterParam: 'pending' } },
      { query: { targetEntityType: 'LEAD', targetEntityId: String(id), size: '4' } },
    ])
  // A reply that comes to undefined gives way to the usual answer, so the counts below are those
  // of the ordinary data.
  later.resolve(undefined)
  await expect
    .element(block('Pending Activities'))
    .toHaveTextContent(/^Pending Activities\( 1\/20 \)View all/)
  await expect.element(block('Recent Notes')).toHaveTextContent(/^Recent Notes\( 1\/4 \)View all/)
  await expectAccessible()
})

test('a task that is completed on its card makes room for the next one', async () => {
  await openLead({}, 2)
  const tasks = block('Pending Activities')
  const card = tasks.getByRole('article').first()
  await expect.element(tasks).toHaveTextContent('( 1/4 )')
  await card.getByRole('button', { name: 'Task options' }).click()
  await page.getByRole('menuitem', { name: 'Mark as completed' }).click()
  await expect.element(page.getByText('Task completed successfully.')).toBeVisible()
  await expect.element(tasks).toHaveTextContent('( 1/3 )')
})

test('a task without a type and a due date leaves their places empty, and stands out as if it were late', async () => {
  await openLead({ replies: { [TASKS]: () => Response.json({ content: [{ id: 7, name: 'Call back' }] }) } })
  const task = block('Pending Activities').getByRole('article', { name: 'Call back' })
  await expect.element(task).toHaveTextContent('Task : Call backAssigned to: Due by:')
  await expect.element(task.getByText('Due by:')).toHaveStyle({ color: 'rgb(225, 85, 84)' })
})

test('a task that the Tab key reaches is shown whole', async () => {
  await openLead()
  const cards = block('Pending Activities').getByRole('article')
  await expect.element(cards.nth(1)).toBeInTheDocument()
  const second = cards.nth(1).element()
  // Focus starts in the first card, and Tab is pressed until it lands somewhere in the second,
  // however many controls lie between.
  cards.nth(0).element().querySelector('button')?.focus()
  while (!second.contains(document.activeElement)) await userEvent.keyboard('{Tab}')
  await expect.poll(() => Math.round(second.getBoundingClientRect().left)).toBeLessThan(30)
})

test('what could not be loaded can be tried again, and the rest of the page is there', async () => {
  // The first request finds 1 > 0, gets the 503 and leaves 0 behind. The second finds 0 > 0 false,
  // and undefined lets the usual answer through.
  let failures = 1
  await openLead({ replies: { [TASKS]: () => (failures-- > 0 ? refusal(503) : undefined) } })
  await expect.element(block('Recent Notes')).toBeVisible()
  await block('Pending Activities').getByRole('button', { name: 'Try again' }).click()
  await expect.element(block('Pending Activities')).toHaveTextContent('( 1/20 )')
})

test.each([
  ['asha', 1, true],
  // Ravi may change the tasks of his own leads alone.
  ['ravi', 1, true],
  ['ravi', 0, false],
])('%s may change the tasks of lead %i: %s', async (name, place, mayEdit) => {
  await openLead({ email: `${name}@example.com` }, place)
  // A card has to be there first, or a missing button could just mean that no task had arrived
  // yet.
  await expect.element(block('Pending Activities').getByRole('article').first()).toBeVisible()
  await expect.poll(() => button('Task options').elements().length > 0).toBe(mayEdit)
})

test.each(['page', 'feed'])(
  'the %s of a lead lets its owner change tasks, though his profile comes last',
  async (place) => {
    const profile = Promise.withResolvers<undefined>()
    // With the profile held back, the cards appear before the rights are settled, and the button
    // has to follow later without a reload.
    await openLead({ email: 'ravi@example.com', replies: { 'GET users/me.json': () => profile.promise } })
    const pending = block('Pending Activities')
    if (place === 'feed') await pending.getByRole('button', { name: 'View all' }).click()
    const tasks = place === 'feed' ? page.getByRole('tabpanel', { name: 'Tasks' }) : pending
    await expect.element(tasks.getByRole('article').first()).toBeVisible()
    await expect.element(button('Task options')).not.toBeInTheDocument()
    profile.resolve(undefined)
    await expect.element(button('Task options').first()).toBeVisible()
  },
)

test('who may see neither tasks nor notes of deals has no blocks there, and sends no request', async () => {
  const sent = await openApp('home', { email: 'mina@example.com' })
  // Until her rights are known, leads stand there.
  await expect.element(page.getByRole('feed', { name: 'Deals' })).toBeVisible()
  const id = (await new DealsRepository().search()).content[0]?.id as number
  navigator.open('home/deal_details', { id })
  // An empty log proves something only once the page stands, hence this wait. The log is not
  // emptied in this test, so it reaches back to the start of the app.
  await expect.element(page.getByRole('button', { name: /^Deal Info/ })).toBeVisible()
  expect(sent.filter(({ request }) => [TASKS, NOTES].includes(request))).toEqual([])
})
