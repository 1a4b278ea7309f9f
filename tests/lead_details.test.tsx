/*
 * Checks the page of a lead together with the list below it: loading, the sheet of actions, edits,
 * reassignment, panes and the way back. Tests steer the service through a table of replies keyed
 * by request. A reply function that returns undefined lets the ordinary service answer, so a list
 * of refusals emptied with pop() fails a set number of times and then recovers. A promise that is
 * still pending holds a request open, which lets a test look at the page in between. Several tests
 * add or remove replies after the app has started, so they depend on the table being read at each
 * request.
 */
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { expectAccessible } from './expect_accessible'
import { handedOver } from './handed_over'
import { openApp, type Replies, refusal } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const sheet = page.getByRole('dialog', { name: 'Actions' })

/** Opens a lead by its name, from the list. */
async function openLead(name: string, options: Parameters<typeof openApp>[1] = {}) {
  const sent = await openApp('home', options)
  // The search can't be asked for a full name here, so up to 1000 leads are fetched and compared
  // by "first last". The name must therefore be on that page, and the first match wins.
  const [lead] = (await new LeadsRepository().search({ size: 1000 })).content.filter(
    ({ firstName, lastName }) => `${firstName} ${lastName}` === name,
  )
  // The cast hides a missing lead: a misspelt name gives undefined, and the test then fails at the
  // heading below.
  const id = lead?.id as number
  navigator.open('home/lead_details', { id })
  await expect.element(heading(name)).toBeVisible()
  return { sent, id }
}

/**
 * Expects the form for reassigning to be open already, and does not wait for the outcome, which
 * differs between tests.
 */
async function assignTo(name: string) {
  await page.getByRole('combobox', { name: 'Assign to' }).click()
  await page.getByRole('option', { name }).click()
  await button('Reassign').click()
}

test('a lead is one request away from the list, and says who it is before the rest is there', async () => {
  const sent = await openApp('home')
  await expect.element(page.getByRole('article').first()).toBeVisible()
  // Emptied in place, because the app goes on adding to this very array. A new array would stay
  // empty.
  sent.length = 0
  await page.getByRole('article').first().getByRole('button').click()
  await expect.element(heading('Meera Krishnaswamy')).toBeVisible()
  await expect.element(page.getByText('Company : Amaltas Press').last()).toBeVisible()
  await expect.element(page.getByText('Lead Owner : Asha Rao').last()).toBeVisible()
  // Polled since the requests go out after the first paint. Searches are left out, and the rest
  // must match in number and order, so a request that is doubled or comes too early fails the
  // test.
  await expect
    .poll(() => sent.map(({ request }) => request).filter((request) => request !== 'POST search/lead'))
    .toEqual([
      expect.stringMatching(/^GET leads\/\d+\/duplicates$/),
      'GET tasks/relation',
      'GET notes/relation',
      expect.stringMatching(/^GET leads\/\d+$/),
    ])
  await expectAccessible()
})

test('the sheet offers what the user may do, and gives the lead to somebody else', async () => {
  await openLead('Meera Krishnaswamy')
  await button('Actions').click()
  await expect.element(sheet).toBeVisible()
  await expectAccessible()
  await sheet.getByRole('button', { name: 'Reassign' }).click()
  await expect.element(sheet).not.toBeInTheDocument()
  await assignTo('Ravi Menon')
  await expect.element(page.getByText('Lead Owner : Ravi Menon').last()).toBeVisible()
  // The list must show the new owner as well, though the change was made on the page above it.
  history.back()
  await expect.element(page.getByRole('article').first()).toHaveTextContent('Lead Owner : Ravi Menon')
})

test('a lead that the user gave away and may not see any more closes', async () => {
  // Another user signs in here, one who loses sight of this lead once it belongs to somebody else.
  // Both the page and the row in the list have to go.
  await openLead('Sven Lagerklint', { email: 'lena@example.com' })
  await button('Actions').click()
  await sheet.getByRole('button', { name: 'Reassign' }).click()
  await assignTo('Ravi Menon')
  await expect.element(heading('Sven Lagerklint')).not.toBeInTheDocument()
  await expect.element(page.getByRole('article').first()).toBeVisible()
  await expect.element(page.getByRole('article', { name: 'Sven Lagerklint' })).not.toBeInTheDocument()
})

test('a saved edit closes the sheet and shows on the page, which stays where it was', async () => {
  await openLead('Meera Krishnaswamy')
  await button('Actions').click()
  await sheet.getByRole('button', { name: 'Edit' }).click()
  await page.getByLabelText('Last Name*').fill('Okafor')
  await button('Save').click()
  await expect.element(heading('Meera Okafor')).toBeVisible()
  await expect.element(sheet).not.toBeInTheDocument()
})

test('Back leads from a pane to the first one, and then to the list', async () => {
  await openLead('Meera Krishnaswamy')
  await page.getByRole('button', { name: /^Lead Info/ }).click()
  await expect.element(page.getByRole('button', { name: /^Lead Info/ })).not.toBeInTheDocument()
  history.back()
  await expect.element(page.getByRole('button', { name: /^Lead Info/ })).toBeVisible()
  // Escape on the first pane must not close the page. The next Back is what leads to the list.
  await userEvent.keyboard('{Escape}')
  await expect.element(heading('Meera Krishnaswamy')).toBeVisible()
  history.back()
  await expect.element(heading('Meera Krishnaswamy')).not.toBeInTheDocument()
})

test('who comes back from a pane finds the page as it was, and what has changed meanwhile', async () => {
  const { sent } = await openLead('Meera Krishnaswamy')
  const notes = page.getByRole('region', { name: 'Recent Notes' })
  await expect.element(notes).toBeVisible()
  const card = page.getByRole('button', { name: /^Lead Info/ })
  // Measured against the window, so the value changes with any scrolling. Equal values before and
  // after mean that the page came back to the same spot.
  const getTop = () => card.element().getBoundingClientRect().top
  card.element().scrollIntoView({ block: 'end' })
  const top = getTop()
  // The page hears of its scrolling in the next frame.
  await new Promise(requestAnimationFrame)
  await card.click()
  await expect.element(heading('Lead Info')).toBeVisible()
  // Cleared while the pane is open, so that what is counted below was sent on the way back or
  // after it.
  sent.length = 0
  await userEvent.keyboard('{Escape}')
  await expect.element(card).toHaveFocus()
  expect(getTop()).toBe(top)
  // Nothing has changed in between, so tasks and notes must not be loaded again. The second half
  // adds a note, and then the page must show it.
  expect(sent.filter(({ request }) => /^GET (tasks|notes)/.test(request))).toEqual([])

  await card.click()
  await button('Notes').click()
  await page.getByRole('textbox', { name: 'Create a note' }).fill('Call on Monday.')
  await button('CREATE NOTE').click()
  await expect.element(page.getByRole('feed', { name: 'Notes' })).toHaveTextContent('Call on Monday.')
  await userEvent.keyboard('{Escape}')
  await expect.element(notes.getByRole('article').first()).toHaveTextContent('Call on Monday.')
})

test('the sheet stays while the lead is loaded again, and closes when a missing number was added', async () => {
  // Empty at first and filled while the app runs, which works because the app was handed this same
  // object.
  const replies: Replies = {}
  await openApp('home', { replies })
  const leads = new LeadsRepository()
  // The current details are spread first and the new values over them, so the edit keeps the
  // fields that the test doesn't name. It also means that each change sends a GET for the lead
  // before it saves.
  const change = async (values: object) =>
    leads.edit(10175, { ...(await leads.getDetails(10175)), ...values })
  await change({ phoneNumbers: [] })
  navigator.open('home/lead_details', { id: 10175 })
  const panel = page.getByRole('button', { name: /^New customers/ })
  await panel.click()
  await button('Ready for a quote').click()
  // Holds the reload that follows the change of stage, so that the sheet can be opened while it is
  // under way. Resolving with undefined hands the request over to the ordinary service.
  const answer = Promise.withResolvers<undefined>()
  replies['GET leads/10175'] = () => answer.promise
  await button('Mark as current').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await button('Actions').click()
  await expect.element(sheet).toBeVisible()
  // Must come before the change below, which reads the lead too: it would otherwise wait for the
  // promise that is resolved only after it.
  delete replies['GET leads/10175']
  // The new surname marks the end of the reload. Once it is on the page, the sheet has
  // demonstrably outlived the arrival of the lead.
  await change({ lastName: 'Okafor' })
  answer.resolve(undefined)
  await expect.element(page.getByText('Meera Okafor')).toBeInTheDocument()
  await expect.element(sheet).toBeVisible()

  // The lead has no number, so Call offers to add one. Saving it must close the form and the sheet
  // together.
  await sheet.getByRole('button', { name: 'Call', exact: true }).click()
  await button('Add phone number').click()
  const phones = page.getByRole('group', { name: 'Phone Numbers' })
  await phones.getByRole('button', { name: 'Add new phone number' }).click()
  await phones.getByLabelText(/^Phone/).fill('9822012345')
  await button('Save').click()
  await expect.element(heading('Meera Okafor')).toBeVisible()
  await expect.element(sheet).not.toBeInTheDocument()
})

test('a lead with a surname of several words has the same initials as in the list from the start', async () => {
  const replies: Replies = {}
  await openApp('home', { replies })
  const leads = new LeadsRepository()
  // Two words in the surname tell the possible rules apart: "Meera García Ruiz" gives MG by the
  // first word of the surname, but would give MR by the last word of the name.
  await leads.edit(10175, { ...(await leads.getDetails(10175)), lastName: 'García Ruiz' })
  const answer = Promise.withResolvers<undefined>()
  replies['GET leads/10175'] = () => answer.promise
  // Home is opened afresh so that the list shows the new surname before its row is tapped.
  await navigator.openAlone('home')
  await page.getByRole('article', { name: 'Meera García Ruiz' }).getByRole('button').click()
  const lead = page.getByRole('main')
  // The lead's own request is still pending, so this comes from what the list knew. The text of
  // the page starts with the initials, directly followed by the first name.
  await expect.element(lead).toHaveTextContent(/^MGMeera/)
  answer.resolve(undefined)
  // The owner appears with the full lead. Waiting for it makes sure that the next check looks at
  // the loaded page and not at the early one again.
  await expect.element(lead).toHaveTextContent('Lead Owner')
  await expect.element(lead).toHaveTextContent(/^MGMeera/)
})

test('a lead that could not be loaded can be asked for again', async () => {
  // The first request gets the 500; "Try again" finds the list empty and reaches the service.
  const answers = [refusal(500)]
  await openApp('home', { replies: { 'GET leads/10175': () => answers.pop() } })
  navigator.open('home/lead_details', { id: 10175 })
  await expect.element(button('Back')).toBeVisible()
  await button('Try again').click()
  await expect.element(heading('Meera Krishnaswamy')).toBeVisible()
})

test('a lead that is gone makes way for a page that says so', async () => {
  await openApp('home')
  navigator.open('home/lead_details', { id: 1 })
  await expect.element(heading("Seems like you've been lost")).toBeVisible()
})

// The same edit meets two kinds of failure on the reload. A 500 may pass, so the page stays and
// soon shows the new name; a 404 means the lead is out of reach, so the page gives way to the
// list.
test.each([
  ['a service that fails once delays the new name', 500, true],
  ['a lead that the user may not see any more closes', 404, false],
])('after an edit, %s', async (_, status, stays) => {
  const answers: Response[] = []
  await openLead('Meera Krishnaswamy', { replies: { 'GET leads/10175': () => answers.pop() } })
  await button('Actions').click()
  await sheet.getByRole('button', { name: 'Edit' }).click()
  await page.getByLabelText('First Name').fill('Mira')
  // Added just before saving, as the page and the form have to load without trouble first. The
  // next GET of the lead takes it.
  answers.push(refusal(status))
  await button('Save').click()
  await expect.element(page.getByRole('heading', { name: 'Edit Lead' })).not.toBeInTheDocument()
  // The page asks again by itself.
  if (stays) await expect.element(heading('Mira Krishnaswamy')).toBeVisible()
  else await expect.element(page.getByRole('article', { name: 'Mira Krishnaswamy' })).toBeVisible()
  // With a 500 home and the lead remain, which makes 2; with a 404 home alone, which makes 1.
  await expect.poll(() => navigator.state).toHaveLength(stays ? 2 : 1)
})

test('a list that could not be refreshed below the page of a lead tries again on return', async () => {
  const answers: Response[] = []
  await openLead('Meera Krishnaswamy', { replies: { 'POST search/lead': () => answers.pop() } })
  await button('Actions').click()
  await sheet.getByRole('button', { name: 'Edit' }).click()
  await page.getByLabelText('First Name').fill('Mira')
  // Refuses the refresh of the list that the save sets off. Added any earlier, it could hit the
  // search with which the test opens the lead.
  answers.push(refusal(503))
  await button('Save').click()
  await expect.element(heading('Mira Krishnaswamy')).toBeVisible()
  // Going back before the refusal was used up would let the list meet it on return, which is a
  // different case.
  await expect.poll(() => answers.length).toBe(0)
  history.back()
  await expect.element(page.getByRole('article', { name: 'Mira Krishnaswamy' })).toBeVisible()
  // Read at once and without waiting, after the row is there: the earlier failure must leave no
  // message behind.
  expect(page.getByText('Something went wrong!').elements()).toEqual([])
})

test.each([
  ['Phone Numbers', 'Call'],
  ['Company Phones', '+91-9876543210 (MOBILE)'],
])('one of the %s that was just added can be called before the lead is there again', async (list, call) => {
  const replies: Replies = {
    'GET marketplace/apps/actions': () => Response.json({}),
  }
  const { id } = await openLead('Meera Krishnaswamy', { replies })
  // Set up before the tap, since it has to be in place when the app hands over the link.
  const links = handedOver()
  await page.getByRole('button', { name: /^Lead Info/ }).click()
  await button('Actions').click()
  await sheet.getByRole('button', { name: 'Edit' }).click()
  const phones = page.getByRole('group', { name: list })
  await phones.getByRole('button', { name: 'Add new phone number' }).click()
  await phones.getByLabelText(/^Phone/).fill('9876543210')
  // This promise is left pending for good, so the number on the page can come only from what was
  // just saved. It is set after the form has opened, as the form may need the lead.
  replies[`GET leads/${id}`] = () => new Promise(() => {})
  await button('Save').click()
  await expect.element(button('Save')).not.toBeInTheDocument()
  await button(call).click()
  // The ten digits typed gain the +91 of the country, and the link leaves out the hyphen that the
  // button shows.
  expect(links.map(({ href }) => href)).toEqual(['tel:+919876543210'])
})
