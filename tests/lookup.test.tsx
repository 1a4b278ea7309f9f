/*
 * Tests the lookup field, a combobox that searches a service for options, on a small form inside
 * the running app. Form keeps the choice in its state and shows its id in a heading, so the tests
 * can check the chosen record apart from the text in the input. openForm pushes a form onto the
 * navigator and returns a function that lists the texts searched for so far. Tests of order and
 * failure hand out replies one by one from an array, where undefined stands for the usual reply.
 */
import { useState } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { Lookup } from '../src/common/custom_widgets/lookup/lookup'
import { navigator } from '../src/core/navigation/navigator'
import { type LookupContent, LookupRepository } from '../src/data/records/lookup_repository'
import { expectAccessible } from './expect_accessible'
import { openApp, type Replies, refusal } from './open_app'

/**
 * Serves both as the key for replacing the reply and as the filter on recorded requests, so the
 * two can't drift apart.
 */
const LOOKUP = 'GET users/lookup'
const RAVI = { id: 2, name: 'Ravi Menon' }
const owner = page.getByRole('combobox', { name: 'Owner' })
const options = page.getByRole('option')
const option = (name: string) => page.getByRole('option', { name })
/**
 * Hidden headings count too, because the choice must be found even when the page behind is kept
 * from screen readers.
 */
const chosen = (id: number | string) =>
  page.getByRole('heading', { name: `Owner ${id}`, includeHidden: true })

/**
 * The parent owns the value, as Lookup reports a choice through onChanged and shows what it is
 * given. Without a choice the heading says 'unknown'.
 */
function Form({ before, isEnabled }: { before?: LookupContent; isEnabled?: boolean }) {
  const [chosen, setChosen] = useState(before)
  return (
    <main>
      <h1>{`Owner ${chosen?.id ?? 'unknown'}`}</h1>
      <Lookup
        label="Owner"
        value={chosen}
        onChanged={setChosen}
        getOptions={(text) => new LookupRepository().getLookupContent('users/lookup?q=firstName:', text)}
        isEnabled={isEnabled}
      />
      <button type="button">Save</button>
    </main>
  )
}

/** Gives the texts that the service is asked for. */
async function openForm(form = <Form />, replies: Replies = {}) {
  const sent = await openApp('home', { replies })
  navigator.push(form)
  await expect.element(page.getByRole('button', { name: 'Save' })).toBeVisible()
  // The query has the form 'firstName:Rav', of which the part after the colon is kept; the first
  // options are asked for with nothing behind it. A search text with a colon of its own would be
  // cut short here.
  return () => sent.filter(({ request }) => request === LOOKUP).map(({ query }) => query.q?.split(':')[1])
}

test('the first options are there at once, and asked for once', async () => {
  const asked = await openForm()
  await owner.click()
  await expect.element(options).toHaveLength(4)
  await option('Lena Vogel').click()
  await expect.element(chosen(3)).toBeVisible()
  await expect.element(owner).toHaveValue('Lena Vogel')
  await expect.element(owner).not.toHaveFocus()
  // Opening the field again must show the same four options without a second request.
  await owner.click()
  await expect.element(options).toHaveLength(4)
  expect(asked()).toEqual([''])
})

// Length is counted without outer spaces: 'ra ' is still too short, and spaces alone count as no
// text, so the first options stay. 'Q&A=1' shows that special characters reach the service whole.
test.each([
  ['ra', 'Type atleast 3 characters...', []],
  ['ra ', 'Type atleast 3 characters...', []],
  ['   ', 'Asha Rao', []],
  ['Rav', 'Ravi Menon', ['Rav']],
  ['Q&A=1', 'No Options', ['Q&A=1']],
])('typing "%s" shows "%s"', async (text, shown, searched) => {
  const asked = await openForm(<Form before={RAVI} />)
  await owner.click()
  // However busy the browser is, a key comes each tenth of a second.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Registered at once, so real timers return even if a later step fails.
  onTestFinished(() => void vi.useRealTimers())
  for (const key of text) {
    await userEvent.keyboard(key)
    vi.advanceTimersByTime(100)
  }
  // Lets the wait after the last key run out. 'Q&A' and 'Q&A=' were long enough to search for as
  // well, but the next key came after 100 ms, so only the full text is asked for.
  vi.advanceTimersByTime(300)
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
  expect(asked()).toEqual(['', ...searched])
})

test('a late answer to an earlier text is dropped', async () => {
  const late = Promise.withResolvers<Response>()
  // The first reply is for the empty text on opening, the second for 'Ash'. After that shift gives
  // undefined, so 'Len' gets the usual reply.
  const answers = [undefined, late.promise]
  const asked = await openForm(<Form />, { [LOOKUP]: () => answers.shift() })
  await owner.fill('Ash')
  // The request for 'Ash' must be on its way before the text changes, or the wait between keys
  // would swallow it.
  await expect.poll(asked).toContain('Ash')
  await owner.fill('Len')
  await expect.element(option('Lena Vogel')).toBeVisible()
  const answer = Response.json({ content: [{ id: 1, name: 'Asha Rao' }] })
  late.resolve(answer)
  // Once the body has been read, the app has received the late answer. Without this the checks
  // below could pass simply by being too early.
  await expect.poll(() => answer.bodyUsed).toBe(true)
  await expect.element(options).toHaveLength(1)
  await expect.element(option('Lena Vogel')).toBeVisible()
})

test('a failed search is tried again', async () => {
  const answers = [refusal(503), undefined]
  await openForm(<Form />, { [LOOKUP]: () => answers.shift() })
  await owner.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Something went wrong!')
  // Tab reaches the button that tries again and Enter presses it, after which the focus must be
  // back in the field.
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(options).toHaveLength(4)
  await expect.element(owner).toHaveFocus()
})

// In each case the typed 'Len' is thrown away and the input shows the name of the earlier choice
// again.
test.each([
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['Back', () => history.back()],
  ['Tab', () => userEvent.keyboard('{Tab}')],
  ['a tap elsewhere', () => page.getByText('Owner 2').click()],
])('%s ends the search and leaves the choice', async (_, leave) => {
  await openForm(<Form before={RAVI} />)
  await owner.click()
  await userEvent.keyboard('Len')
  await expect.element(option('Lena Vogel')).toBeVisible()
  await leave()
  await expect.element(options).toHaveLength(0)
  await expect.element(owner).toHaveValue('Ravi Menon')
  await expect.element(chosen(2)).toBeVisible()
})

test('two people of one name are told apart', async () => {
  // The same name under two ids. The id is then part of the option's name, as in 'Ann Lee (#7)'.
  const content = [1, 7].map((id) => ({ id, name: 'Ann Lee' }))
  await openForm(<Form />, { [LOOKUP]: () => Response.json({ content }) })
  await owner.click()
  await option('Ann Lee (#7)').click()
  await expect.element(chosen(7)).toBeVisible()
})

test('an option is chosen by keyboard, with everything named for a screen reader', async () => {
  await openForm(<Form before={RAVI} />)
  // Focus alone opens the list, without a tap or a key.
  await userEvent.keyboard('{Tab}')
  await expect.element(options).toHaveLength(4)
  // Moves to the option with id 1, although the current choice has id 2. Accessibility is checked
  // in this state, with the list open and an option active.
  await userEvent.keyboard('{ArrowDown}')
  await expectAccessible()
  await userEvent.keyboard('{Enter}')
  await expect.element(options).toHaveLength(0)
  await expect.element(owner).toHaveFocus()
  await expect.element(chosen(1)).toBeVisible()
})

// The last value tells whether the field has the focus afterwards: yes by keyboard, no by tap.
// With keys, Escape first closes the list that Tab opened, and the next Tab goes to the Clear
// button.
test.each([
  ['a tap', () => page.getByRole('button', { name: 'Clear' }).click(), false],
  ['the keyboard', () => userEvent.keyboard('{Tab}{Escape}{Tab}{Enter}'), true],
])('the choice is cleared by %s', async (_, clear, hasFocus) => {
  await openForm(<Form before={RAVI} />)
  await clear()
  await expect.element(chosen('unknown')).toBeVisible()
  await expect.element(owner).toHaveValue('')
  expect(document.activeElement === owner.element()).toBe(hasFocus)
})

test('where there is no room below, the list opens upwards', async () => {
  // The space above pushes the field towards the lower edge of the window, where four options
  // don't fit below it.
  await openForm(
    <div style={{ paddingTop: '80vh' }}>
      <Form />
    </div>,
  )
  await owner.click()
  await expect.element(option('Lena Vogel')).toBeVisible()
  const lowest = option('Lena Vogel').element().getBoundingClientRect().bottom
  // Compares lower edges, which grow downwards on the page, so the smaller number is the higher
  // place.
  expect(lowest).toBeLessThan(owner.element().getBoundingClientRect().bottom)
})

test('a choice that is fixed says why', async () => {
  const info = "'Ravi Menon' is already associated with 'Hush phone booth'"
  await openForm(
    <>
      <Lookup
        label="Company"
        value={RAVI}
        onChanged={() => {}}
        getOptions={async () => []}
        isEnabled={false}
        info={info}
      />
      <button type="button">Save</button>
    </>,
  )
  // The field itself is disabled, but the Info button beside it must still work.
  await expect.element(page.getByLabelText('Company')).toBeDisabled()
  await page.getByRole('button', { name: 'Info' }).click()
  await expect.element(page.getByRole('dialog', { name: 'Info' })).toHaveTextContent(info)
  await expectAccessible()
})

// Covers a disabled field with a choice and one without. The first must also lose its Clear
// button, which would change the value.
test('what is switched off shows its choice or a dash, and can not be changed', async () => {
  await openForm(
    <>
      <Form isEnabled={false} before={RAVI} />
      <Lookup label="Company" onChanged={() => {}} getOptions={async () => []} isEnabled={false} />
    </>,
  )
  await expect.element(owner).toHaveValue('Ravi Menon')
  await expect.element(owner).toBeDisabled()
  await expect.element(page.getByRole('button', { name: 'Clear' })).not.toBeInTheDocument()
  await expect.element(page.getByLabelText('Company')).toHaveAttribute('placeholder', '-')
})
