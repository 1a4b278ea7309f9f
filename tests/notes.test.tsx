import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openNoteEditor } from '../src/common/activities/open_note_editor'
import { navigator } from '../src/core/navigation/navigator'
import { NotesRepository } from '../src/data/activities/notes_repository'
import { ContactsRepository } from '../src/data/records/contacts_repository'
import { repositoryOf } from '../src/data/records/repositories'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'

const editor = page.getByRole('dialog', { name: 'Create a note' })
const text = editor.getByRole('textbox', { name: 'Create a note' })
const create = editor.getByRole('button', { name: 'CREATE NOTE' })
const close = editor.getByRole('button', { name: 'Close' })
const question = page.getByRole('dialog', { name: 'Confirmation' })
const sheet = page.getByRole('dialog', { name: 'Actions' })
const notes = page.getByRole('feed', { name: 'Notes' }).getByRole('article')
const button = (name: string) => page.getByRole('button', { name, exact: true })

/** Gives the id of a contact without notes. */
async function addContact(): Promise<number> {
  const contact = await new ContactsRepository().save({ firstName: 'Ada', lastName: 'Okafor' })
  return contact?.id as number
}

type Answer = (sent: Request) => Response | Promise<Response>

/** Opens the note editor on a new contact. The first note gets this answer, later ones the service's own. */
async function writeNote(answer?: Answer) {
  const answers = [answer]
  const sent = await openApp('home', { replies: { 'POST notes/relation': (note) => answers.pop()?.(note) } })
  const id = await addContact()
  const isSaved = openNoteEditor({ kind: 'contact', id, name: 'Ada Okafor' })
  await expect.element(text).toHaveFocus()
  const getTexts = async () => {
    const { content } = await new NotesRepository().getNotes({ kind: 'contact', id })
    return content.map(({ description }) => description)
  }
  const countRequests = () => sent.filter(({ request }) => request === 'POST notes/relation').length
  return { isSaved, getTexts, countRequests }
}

test('a note is sent as it was typed, and once, however often the button is tapped', async () => {
  const { isSaved, getTexts, countRequests } = await writeNote()
  await expect.element(editor).toHaveTextContent(/Contact.*Ada Okafor \(#\d+\)/)
  await expectAccessible(editor.element())
  await text.fill(' \n ')
  await expect.element(create).toBeDisabled()
  const typed = '  <b>3 < 5</b>\n\n  desks '
  await text.fill(typed)
  const element = create.element() as HTMLElement
  for (let tap = 0; tap < 10; tap++) element.click()
  expect(await isSaved).toBe(true)
  expect(countRequests()).toBe(1)
  expect(await getTexts()).toEqual([typed])
})

const lost: Answer = () => {
  throw new TypeError('Failed to fetch')
}

test.each<[string, Answer, string]>([
  ['a refusal', () => refusal(400, undefined, 'This contact is locked'), 'This contact is locked'],
  ['missing rights', () => refusal(403), 'Something went wrong!'],
  ['a fault of the service', () => refusal(500), 'Something went wrong!'],
  ['a lost connection', lost, 'There was no answer, so the note may have been saved.'],
])('after %s the text is still there, and the next tap saves it', async (_, answer, message) => {
  const { isSaved, getTexts } = await writeNote(answer)
  await text.fill('Call back on Monday')
  await create.click()
  await expect.element(page.getByRole('status')).toHaveTextContent(message)
  await expect.element(text).toHaveValue('Call back on Monday')
  await create.click()
  expect(await isSaved).toBe(true)
  expect(await getTexts()).toEqual(['Call back on Monday'])
})

test('only who says so loses a text that is not saved yet', async () => {
  const { isSaved, getTexts } = await writeNote()
  await text.fill('Call back on Monday')
  await editor.click({ position: { x: 5, y: 5 } })
  const waysOut = [() => history.back(), () => userEvent.keyboard('{Escape}'), () => close.click()]
  for (const leave of waysOut) {
    await leave()
    await question.getByRole('button', { name: 'No' }).click()
    await expect.element(question).not.toBeInTheDocument()
    await expect.element(text).toHaveValue('Call back on Monday')
  }
  history.back()
  await question.getByRole('button', { name: 'Yes' }).click()
  expect(await isSaved).toBe(false)
  expect(await getTexts()).toEqual([])
})

test('an empty editor closes without a question', async () => {
  const { isSaved } = await writeNote()
  history.back()
  expect(await isSaved).toBe(false)
})

test('a note has 2500 characters at most, and the last hundred are counted', async () => {
  await writeNote()
  const about = () => document.getElementById(text.element().getAttribute('aria-describedby') ?? '')
  for (const [length, message] of [
    [2399, ''],
    [2400, 'You can only add 100 characters more'],
    [2499, '*You can only add 1 character more'],
    [2500, '*You can not add more than 2500 characters'],
  ] as const) {
    await text.fill('x'.repeat(length))
    await expect.poll(() => about()?.textContent).toBe(message)
  }
  await text.fill('')
  document.execCommand('insertText', false, 'x'.repeat(3000))
  await expect.element(text).toHaveValue('x'.repeat(2500))
})

test('the button stays in view above the keyboard, however long the note is', async () => {
  await writeNote()
  await text.fill('A line\n'.repeat(100))
  const root = document.getElementById('root') as HTMLElement
  root.style.cssText = 'height: 300px; contain: paint'
  await expect.poll(() => create.element().getBoundingClientRect().bottom).toBeLessThanOrEqual(300)
  await expect.poll(() => text.element().getBoundingClientRect().height).toBeGreaterThan(60)
})

/** Opens the feed of a new contact with these notes, the first text on top. */
async function openFeed(texts: readonly string[], replies: Replies = {}) {
  const sent = await openApp('home', { replies })
  const id = await addContact()
  for (const text of texts.toReversed()) await new NotesRepository().addNote({ kind: 'contact', id }, text)
  navigator.open('home/contact_details', { id })
  await button('Activity Feed').click()
  await expect.element(page.getByRole('tab', { name: 'Notes' })).toHaveAttribute('aria-selected', 'true')
  return sent
}

/** Goes to the last note that is loaded, and gives its text. */
async function goToEnd() {
  await userEvent.keyboard('{End}')
  return document.activeElement?.textContent
}

const numbered = (count: number) => Array.from({ length: count }, (_, index) => `Note ${index + 1}.`)

test('the notes come page by page, and a new one stands on top, wherever the user was', async () => {
  const sent = await openFeed(numbered(25))
  await expect.element(notes.first()).toHaveTextContent(/^Note 1.Created at: Today, .*Created by: Asha Rao$/)
  await expectAccessible()
  await notes.first().click()
  await expect.poll(goToEnd).toMatch(/^Note 25\./)
  const pages = sent.filter(({ request, query }) => request === 'GET notes/relation' && query.size === '10')
  expect(pages.map(({ query }) => query.page)).toEqual(['0', '1', '2'])
  await page.getByRole('tab', { name: 'Tasks' }).click()
  await button('Notes').click()
  await text.fill('Note 0.')
  await create.click()
  await expect.element(notes.first()).toHaveTextContent('Note 0.')
  await expect.element(notes.first()).toBeInViewport()
})

test('who leaves the editor without an answer finds what was saved all the same', async () => {
  const answers: Answer[] = [
    async (note) => {
      await fetch(note)
      throw new TypeError('Failed to fetch')
    },
  ]
  await openFeed([], { 'POST notes/relation': (note) => answers.pop()?.(note) })
  await button('Notes').click()
  await text.fill('Call back on Monday')
  await create.click()
  await expect.element(page.getByRole('status')).toHaveTextContent('may have been saved')
  await close.click()
  await question.getByRole('button', { name: 'Yes' }).click()
  await expect.element(notes).toHaveTextContent('Call back on Monday')
})

test('a long note is text, folded to three lines, and stays as the user has left it', async () => {
  const long = '<b>Open</b> questions\n1. Who has the key?\n2. Is there a lift?\n3. Who pays?'
  await openFeed([long, 'One\ntwo\nthree', ...numbered(28)])
  const whole = notes.getByText('Who pays?')
  const height = () => whole.element().getBoundingClientRect().height
  await expect.element(button('Read more')).toHaveLength(1)
  expect(whole.element().textContent).toBe(long)
  const folded = height()
  await button('Read more').click()
  await expect.poll(() => height() / folded).toBeCloseTo(4 / 3, 1)
  await expect.poll(goToEnd).toMatch(/^Note 28\./)
  await expect.element(whole).not.toBeInTheDocument()
  await userEvent.keyboard('{Home}')
  await button('See less').click()
  await expect.poll(height).toBe(folded)
})

test('a very long note stays in view when it is folded again', async () => {
  await openFeed([...numbered(7), 'A line\n'.repeat(200), ...numbered(20)])
  const note = notes.filter({ hasText: 'A line' })
  await button('Read more').click()
  await button('See less').click()
  await expect.element(button('Read more')).toBeInViewport({ ratio: 0.9 })
  await expect.element(note).toBeInViewport({ ratio: 0.9 })
})

test('"Today" becomes "Yesterday" at midnight', async () => {
  await openFeed(['Call back on Monday'])
  await expect.element(notes).toHaveTextContent('Created at: Today')
  const now = Temporal.Now.plainDateISO
  vi.spyOn(Temporal.Now, 'plainDateISO').mockImplementation((zone) => now(zone).add({ days: 1 }))
  await expect.element(notes).toHaveTextContent('Created at: Yesterday')
})

test('a turned phone may show the whole note, or cut it', async () => {
  await openFeed(['The old desks are too low for half of the team. '.repeat(4)])
  await expect.element(button('Read more')).toBeVisible()
  onTestFinished(() => page.viewport(390, 844))
  await page.viewport(844, 390)
  await expect.element(button('Read more')).not.toBeInTheDocument()
  await page.viewport(390, 844)
  await expect.element(button('Read more')).toBeVisible()
})

test('where no note could be loaded, the user can try again, and hears that there is none', async () => {
  const answers = [refusal(500)]
  await openFeed([], {
    'GET notes/relation': ({ url }) => (url.includes('size=10') ? answers.pop() : undefined),
  })
  await button('Try again').click()
  const tab = page.getByRole('tabpanel', { name: 'Notes' })
  await expect.element(tab).toHaveTextContent('You have not added any notes on this contact yet')
})

/** Opens the first record of its list, and all that can be done with it. */
async function openSheet(kind: 'lead' | 'contact' | 'deal' | 'company') {
  await openApp('home')
  const [record] = (await repositoryOf(kind).search()).content
  navigator.open(`home/${kind}_details`, { id: record?.id as number })
  await button('Actions').click()
  await expect.element(sheet.getByRole('button', { name: 'Edit' })).toBeVisible()
}

test.each(['lead', 'contact', 'deal'] as const)('a note on a %s leads to its notes', async (kind) => {
  await openSheet(kind)
  await sheet.getByRole('button', { name: 'Notes' }).click()
  await text.fill('Call back on Monday')
  await create.click()
  await expect.element(notes.first()).toHaveTextContent('Call back on Monday')
  await expect.element(sheet).not.toBeInTheDocument()
})

test('there are no notes on companies', async () => {
  await openSheet('company')
  await expect.element(sheet.getByRole('button', { name: 'Notes' })).not.toBeInTheDocument()
})

test('nobody reads or writes notes on a record that grants none', async () => {
  const replies: Replies = {}
  await openApp('home', { replies })
  const id = await addContact()
  const contact = await new ContactsRepository().getDetails(id)
  const recordActions = { ...(contact.recordActions as object), note: false }
  replies[`GET contacts/${id}`] = () => Response.json({ ...contact, recordActions })
  navigator.open('home/contact_details', { id })
  await expect.element(button('Email')).toBeEnabled()
  await expect.element(button('Notes')).toBeDisabled()
  await expect.element(page.getByRole('region', { name: 'Pending Activities' })).toBeVisible()
  await expect.element(page.getByRole('region', { name: 'Recent Notes' })).not.toBeInTheDocument()
  await button('Actions').click()
  await expect.element(sheet.getByRole('button', { name: 'Edit' })).toBeVisible()
  await expect.element(sheet.getByRole('button', { name: 'Notes' })).not.toBeInTheDocument()
})
