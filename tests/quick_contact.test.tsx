/*
 * Follows the quick contact dialog from the home page to calls, messages and mails, and to the
 * profile and form that open above it. Most tests save a contact in the test service, open its
 * dialog and compare the links that come out of a tap. They share one object of replies with the
 * running app, so a test can hold back, refuse or release an answer at a chosen moment. This shows
 * which number the dialog uses between saving and loading, and what is left on the navigator's
 * stack when a contact is gone.
 */
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '../src/core/navigation/navigator'
import { ContactsRepository } from '../src/data/records/contacts_repository'
import type { Entity } from '../src/data/records/records_repository'
import { expectAccessible } from './expect_accessible'
import { handedOver } from './handed_over'
import { openApp, type Replies, refusal } from './open_app'

const dialog = page.getByRole('dialog', { name: 'Ada Okafor' })
/**
 * Without `exact`, a name also matches buttons that merely contain it. The locator searches anew
 * at each use, so it may be made before there is a dialog.
 */
const inDialog = (name: string) => dialog.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })

/**
 * The links join `dialCode` and `value`, which gives +919822012345 here.
 */
const MOBILE = { type: 'MOBILE', code: 'IN', dialCode: '+91', value: '9822012345', primary: true }
const WORK = { type: 'WORK', code: 'GB', dialCode: '+44', value: '2079460000', primary: false }
const MAIL = { type: 'OFFICE', value: 'ada@example.com', primary: true }

interface Options {
  values?: Entity
  email?: string
  /** Installed apps for contacts. */
  actions?: object
}

/** Opens the dialog of a contact that holds such values. `getLinks` gives those that the app has handed to the phone. */
async function openContact({ values, email, actions = {} }: Options = {}) {
  // One response is made in advance so that its `bodyUsed` can be watched. Its body can be read
  // only once, so it serves a single request.
  const reply = Response.json({ contact: actions })
  const replies: Replies = { 'GET marketplace/apps/actions': () => reply }
  await openApp('home', { email, replies })
  // Until the app has read them, a tap does something else.
  await expect.poll(() => reply.bodyUsed).toBe(true)
  const links = handedOver()
  // The values come last, so a test may also replace the name. The dialog is then no longer found,
  // as its locator looks for Ada Okafor.
  const contact = await new ContactsRepository().save({ firstName: 'Ada', lastName: 'Okafor', ...values })
  const id = contact?.id as number
  navigator.open('home/quick_contact', { id })
  await expect.element(inDialog('View Contact profile')).toBeVisible()
  // The links are read at each call, as they are added later. `replies` is the very object that
  // the app was opened with, so changes to it count for requests still to come.
  return { id, getLinks: () => links.map(({ href }) => href), replies }
}

const phones = page.getByRole('group', { name: 'Phone Numbers' })
const save = page.getByRole('button', { name: 'Save' })

/** Opens the form of the contact, from its profile. */
async function openForm() {
  await page.getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('dialog', { name: 'Actions' }).getByRole('button', { name: 'Edit' }).click()
  await expect.element(phones).toBeVisible()
}

const enterNumber = (number: string) => phones.getByLabelText(/^Phone/).fill(number)

/** Goes back from the profile, once the form above it has closed. */
async function returnToDialog() {
  // The order matters: the form must be gone and the profile's own button visible before Back is
  // pressed, so that the press reaches the profile.
  await expect.element(save).not.toBeInTheDocument()
  await expect.element(page.getByRole('button', { name: /^Contact Info/ })).toBeVisible()
  await page.getByRole('button', { name: 'Back' }).click()
  await expect.element(inDialog('View Contact profile')).toBeVisible()
}

test('the dialog says who a contact is, and reaches the person in one tap', async () => {
  const { getLinks } = await openContact({
    values: { designation: 'Bursar', department: 'Finance', phoneNumbers: [MOBILE], emails: [MAIL] },
  })
  await expect.element(dialog).toHaveTextContent(/Ada Okafor.*Bursar.*Department : Finance/)
  await expectAccessible(dialog.element())
  for (const way of ['Message', 'Call', 'Email']) await inDialog(way).click()
  await expect.poll(getLinks).toEqual(['sms:+919822012345', 'tel:+919822012345', 'mailto:ada@example.com'])
})

test.each([
  ['with', { read: true, note: true }],
  ['without', { read: true }],
])('%s a feed, the dialog stays where it is when the contact comes', async (_, action) => {
  // Holds the answer back so that the dialog can be measured while it loads. Resolving it with
  // undefined leaves the request to the service's usual answer.
  const { promise, resolve } = Promise.withResolvers<undefined>()
  const permissions = ['contact', 'note'].map((name) => ({ name, action: { ...action, write: true } }))
  const replies: Replies = { 'GET users/me/permissions': () => Response.json(permissions) }
  await openApp('home', { replies })
  const contact = await new ContactsRepository().save({ firstName: 'Ada', lastName: 'Okafor' })
  const id = contact?.id as number
  // Set after saving, when the id is known, and before opening, so that the dialog's first load
  // already waits.
  replies[`GET contacts/${id}`] = () => promise
  // The name is passed along because the dialog has to be found by it before the contact has come.
  navigator.open('home/quick_contact', { id, name: 'Ada Okafor' })
  // If the dialog grew or moved when its content arrives, the top edge of its Close button would
  // shift. The comparison is exact to the fraction of a pixel.
  const getTop = () => inDialog('Close').element().getBoundingClientRect().top
  await expect.element(inDialog('Close')).toBeVisible()
  const top = getTop()
  await expect.element(dialog.getByRole('progressbar')).toBeVisible()
  expect(getTop()).toBe(top)
  resolve(undefined)
  await expect.element(inDialog('View Contact profile')).toBeVisible()
  expect(getTop()).toBe(top)
})

test('of several numbers, the user chooses one, above the dialog', async () => {
  const { getLinks } = await openContact({ values: { phoneNumbers: [MOBILE, WORK] } })
  await inDialog('Call').click()
  const choice = page.getByRole('dialog', { name: 'Call Ada Okafor' })
  await choice.getByRole('button', { name: /2079460000/ }).click()
  await expect.poll(getLinks).toEqual(['tel:+442079460000'])
  // The choice stays open after a number was taken, and closing it must uncover the first dialog.
  await choice.getByRole('button', { name: 'Close' }).click()
  await expect.element(inDialog('Call')).toBeVisible()
})

test.each([
  ['without number and address', 'asha@example.com', {}, []],
  [
    'for a user who may only write',
    'lena@example.com',
    { phoneNumbers: [MOBILE], emails: [MAIL] },
    ['Email'],
  ],
])('%s, the dialog offers no more than there is', async (_, email, values, ways) => {
  await openContact({ email, values })
  const names = () =>
    dialog
      .getByRole('button')
      .elements()
      .map((button) => button.getAttribute('aria-label') ?? button.textContent)
  // The whole list is compared, so one button too many fails as well. For this user Message and
  // Call are missing although the contact has a number.
  await expect.poll(names).toEqual(['Close', 'View Contact profile', ...ways])
})

test('the call dialog of an installed app takes the place of this one', async () => {
  const app = { actionType: 'basic', name: 'Cloud', targetUrl: 'https://apps.test/', logoUrl: '', appId: '1' }
  // One installed app for calls is enough for the Call button to open a dialog instead of handing
  // over a tel: link.
  await openContact({ values: { phoneNumbers: [MOBILE] }, actions: { CLICK_TO_CALL: [app] } })
  await inDialog('Call').click()
  await expect.element(page.getByRole('dialog', { name: 'Call' })).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('the profile opens above the dialog, which is there again on the way back, with the new number', async () => {
  const { getLinks } = await openContact({ values: { phoneNumbers: [MOBILE] } })
  await inDialog('View Contact profile').click()
  await openForm()
  await enterNumber('9000000009')
  await save.click()
  await returnToDialog()
  await inDialog('Call').click()
  await expect.poll(getLinks).toEqual(['tel:+919000000009'])
})

test('the number that was saved last is called until the contact is loaded again', async () => {
  const { id, getLinks, replies } = await openContact({ values: { phoneNumbers: [MOBILE] } })
  // Fetched while the service still answers by itself, to serve as the basis of the replies made
  // up below.
  const contact = await new ContactsRepository().getDetails(id)
  // Two saves lead to two loads, and each gets a promise of its own so that the test decides when
  // it ends.
  const [early, latest] = [Promise.withResolvers<object>(), Promise.withResolvers<object>()]
  await inDialog('View Contact profile').click()
  for (const [number, reply] of [
    ['9000000008', early],
    ['9000000009', latest],
  ] as const) {
    // The form is filled in by the service itself.
    delete replies[`GET contacts/${id}`]
    await openForm()
    await enterNumber(number)
    // Replaced after the form was filled in and before it is saved, so that the load which follows
    // the save is the one that waits.
    replies[`GET contacts/${id}`] = async () =>
      Response.json({ ...contact, phoneNumbers: [await reply.promise] })
    await save.click()
    await expect.element(save).not.toBeInTheDocument()
  }
  await returnToDialog()
  await inDialog('Call').click()
  // The answer to the first load is out of date by now. Taking it over would bring back 9822012345
  // in place of the 9000000009 that was saved last.
  early.resolve(MOBILE)
  // Nothing is expected to change, so there is no sign to wait for, only a span in which a wrong
  // change would show.
  await new Promise((resolve) => setTimeout(resolve, 300))
  await inDialog('Call').click()
  expect(getLinks()).toEqual(['tel:+919000000009', 'tel:+919000000009'])
  latest.resolve(WORK)
  // The link arises only from a tap, so each attempt taps again and looks at the newest link.
  await expect
    .poll(async () => {
      await inDialog('Call').click()
      return getLinks().at(-1)
    })
    .toBe('tel:+442079460000')
})

test('a number that was deleted is not offered any more, before the contact is there again', async () => {
  const { id, replies } = await openContact({ values: { phoneNumbers: [MOBILE], emails: [MAIL] } })
  await inDialog('View Contact profile').click()
  await openForm()
  await phones.getByRole('button', { name: 'Options' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  // A promise that never settles: the dialog has to learn of the deletion from the save, not from
  // loading the contact again.
  replies[`GET contacts/${id}`] = () => new Promise(() => {})
  await save.click()
  await returnToDialog()
  await expect.element(inDialog('Call')).not.toBeInTheDocument()
  await expect.element(inDialog('Email')).toBeVisible()
})

test('a number that could not be saved is not called', async () => {
  const { id, getLinks, replies } = await openContact({ values: { phoneNumbers: [MOBILE] } })
  await inDialog('View Contact profile').click()
  await openForm()
  await enterNumber('9000000009')
  replies[`PUT contacts/${id}`] = () => refusal(400)
  // No load may come to the rescue, so the old number in the link shows that the refused one was
  // never taken over.
  replies[`GET contacts/${id}`] = () => new Promise(() => {})
  await save.click()
  await expect.element(page.getByText('Something went wrong!')).toBeVisible()
  // After a refusal the form stays open with its entry, and has to be left before the profile can
  // be.
  history.back()
  await returnToDialog()
  await inDialog('Call').click()
  expect(getLinks()).toEqual(['tel:+919822012345'])
})

test('a contact that could not be loaded can be asked for again or left', async () => {
  // The first request takes the only refusal out of the list. The next gets undefined, and with it
  // the service's usual answer.
  const answers = [refusal(500)]
  const replies: Replies = {}
  await openApp('home', { replies })
  const [contact] = (await new ContactsRepository().search()).content
  const id = contact?.id as number
  replies[`GET contacts/${id}`] = () => answers.pop()
  navigator.open('home/quick_contact', { id })
  // No name was passed and none could be loaded, so the dialog has the general title.
  const failed = page.getByRole('dialog', { name: 'Contact' })
  await expect.element(failed.getByRole('button', { name: 'Close' })).toBeVisible()
  await failed.getByRole('button', { name: 'Try again' }).click()
  await expect.element(page.getByRole('button', { name: 'View Contact profile' })).toBeVisible()
})

test('a contact that the user gives away and may not see any more takes its dialog along', async () => {
  const { id, replies } = await openContact({ email: 'lena@example.com' })
  await inDialog('View Contact profile').click()
  await page.getByRole('button', { name: 'Actions' }).click()
  await page.getByRole('button', { name: 'Reassign' }).click()
  await page.getByRole('combobox', { name: 'Assign to' }).click()
  await page.getByRole('option', { name: 'Ravi Menon' }).click()
  // The profile hears first that the contact can't be seen any more.
  const { promise, resolve } = Promise.withResolvers<undefined>()
  // One request after the reassignment is held back, and later ones are answered at once. So the
  // stack first shrinks to the home page and the dialog, and to the home page alone when the held
  // answer comes.
  const waiting = [promise]
  replies[`GET contacts/${id}`] = () => waiting.pop()
  await page.getByRole('button', { name: 'Reassign' }).click()
  await expect.poll(() => navigator.state.length).toBe(2)
  resolve(undefined)
  await expect.poll(() => navigator.state.length).toBe(1)
})

test('a contact that is gone makes way for a page that says so', async () => {
  await openApp('home')
  navigator.open('home/quick_contact', { id: 1 })
  await expect.element(heading("Seems like you've been lost")).toBeVisible()
})

test('a contact that is gone closes its dialog where the page that says so can not be loaded', async () => {
  await openApp('home')
  const { screens } = navigator
  // The navigator is shared by the tests, so its screens must be put back even if an expectation
  // below fails.
  onTestFinished(() => {
    navigator.screens = screens
  })
  // A copy with one loader replaced, which fails as an import does when the network is gone.
  navigator.screens = {
    ...screens,
    'home/error_screen': () => Promise.reject(new TypeError('Failed to fetch')),
  }
  // The promise settles when the dialog has closed, so the stack can be checked without polling.
  await navigator.open('home/quick_contact', { id: 1 })
  expect(navigator.state).toHaveLength(1)
})
