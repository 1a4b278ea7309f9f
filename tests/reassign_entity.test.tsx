/*
 * Covers giving a deal a new owner in a dialog, from the choice to the answer that the dialog
 * leaves to its opener. The helper opens it for the first deal of the account and returns that
 * answer as a pending promise, with ways to count requests, read the owner from the service and
 * make one request fail. The answer is true after a reassignment and undefined when the dialog is
 * closed without one.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { DealsRepository } from '../src/data/records/deals_repository'
import { openApp, refusal } from './open_app'

const dialog = page.getByRole('dialog', { name: 'Reassign a Deal' })
const reassign = dialog.getByRole('button', { name: 'Reassign' })

/** Asks for a new owner of the first deal. */
async function openDialog() {
  const replies: Record<string, () => Response | undefined> = {}
  const sent = await openApp('home', { replies })
  const deals = new DealsRepository()
  const [deal] = (await deals.search()).content
  if (!deal) throw new Error('The account has no deals')
  // Not awaited here, as it settles only when the dialog closes. It is returned inside an object
  // because an async function would wait for a bare promise.
  const answer = navigator.open('home/reassign_entity', { kind: 'deal', ...deal })
  await expect.element(dialog).toHaveTextContent(`Deal${deal.name} (#${deal.id})`)
  return {
    answer,
    countSent: () => sent.filter(({ request }) => request === `PUT deals/${deal.id}/owner`).length,
    getOwner: async () => (await deals.getDetails(deal.id)).ownedBy,
    failOnce(status: number) {
      // The list holds one refusal. Once it is taken, `pop` gives undefined and the service
      // answers as usual.
      const refusals = [refusal(status)]
      replies[`PUT deals/${deal.id}/owner`] = () => refusals.pop()
    },
  }
}

async function choose(name: string) {
  await dialog.getByLabelText('Assign to').click()
  await dialog.getByRole('option', { name }).click()
}

test('a deal gets a new owner, who must be allowed to have it', async () => {
  const { answer, getOwner } = await openDialog()
  await choose('Lena Vogel')
  await reassign.click()
  await expect
    .element(page.getByRole('status'))
    .toHaveTextContent(
      "Could not reassign this deal. Looks like the target User doesn't have the necessary permissions to own this deal",
    )
  // The dialog is still open after the refusal, so another user can be chosen in it.
  await choose('Ravi Menon')
  await reassign.click()
  expect(await answer).toBe(true)
  expect(await getOwner()).toMatchObject({ id: 2 })
})

test('nothing changes without a choice, and a tap beside the dialog leaves it open', async () => {
  const { answer, getOwner } = await openDialog()
  const owner = await getOwner()
  await expect.element(reassign).toBeDisabled()
  await choose('Ravi Menon')
  await expect.element(reassign).toBeEnabled()
  await dialog.getByRole('button', { name: 'Clear' }).click()
  await expect.element(reassign).toBeDisabled()
  // The corner of the dialog's element lies beside its visible content. Had this tap closed it,
  // the Close button could not be clicked next.
  await dialog.click({ position: { x: 5, y: 5 } })
  await dialog.getByRole('button', { name: 'Close' }).click()
  expect(await answer).toBeUndefined()
  expect(await getOwner()).toEqual(owner)
})

test('ten clicks in the same moment reassign once', async () => {
  const { answer, countSent } = await openDialog()
  await choose('Ravi Menon')
  // Clicks on the element itself run in one go, without a pause in which the page could disable
  // the button. Awaited clicks would leave time for that, and the test would pass without a guard.
  for (let i = 0; i < 10; i++) (reassign.element() as HTMLElement).click()
  expect(await answer).toBe(true)
  expect(countSent()).toBe(1)
})

test('a fault of the service leaves the choice, to try again', async () => {
  const { answer, failOnce } = await openDialog()
  failOnce(500)
  await choose('Ravi Menon')
  await reassign.click()
  await expect.element(page.getByRole('status')).toHaveTextContent('Something went wrong!')
  // Clicked again without choosing, which works only if the choice has survived the failure.
  await reassign.click()
  expect(await answer).toBe(true)
})

test('a deal that is gone makes way for a page that says so', async () => {
  const { failOnce } = await openDialog()
  failOnce(404)
  await choose('Ravi Menon')
  await reassign.click()
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('been lost')
})
