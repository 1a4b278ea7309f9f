/*
 * Tries out the drop-downs and the field for dates and times on their own, without a record or a
 * repository. show() opens the app and puts the input into an overlay, where Form keeps its value
 * and passes each change on to a mock. The calls of that mock are the history that tests compare,
 * including changes that must not happen. Time zone, screen size and text size are global to the
 * page, so they are put back after each test.
 */
import { type ReactNode, useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { AppDropDown, MultiSelectDropDown } from '../src/common/custom_widgets/fields/app_drop_down'
import { DateTimeField } from '../src/common/custom_widgets/fields/date_time_field'
import { navigator } from '../src/core/navigation/navigator'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'
import { travelTo } from './travel_to'

/**
 * The values are the indexes, from 0 for "New" to 3 for "Lost". As 0 is falsy, the tests that
 * start with "New" also show that it counts as a value.
 */
const stages = ['New', 'Contacted', 'Won', 'Lost'].map((text, value) => ({ value, text }))
const field = page.getByRole('combobox', { name: 'Stage' })
const list = page.getByRole('listbox', { name: 'Stage' })
const option = (name: string) => page.getByRole('option', { name })

afterEach(async () => {
  // Called without a zone, to undo what a test has set.
  await travelTo()
  await page.viewport(390, 844)
  document.documentElement.style.fontSize = ''
})

/**
 * The props that an input needs to be controlled, in the shape in which they are spread into it.
 */
interface Held<Value> {
  value: Value
  onChanged: (value: Value) => void
}

interface FormProps<Value> extends Held<Value> {
  draw: (held: Held<Value>) => ReactNode
}

/** Holds the value of an input, as forms do. */
function Form<Value>({ value, onChanged, draw }: FormProps<Value>) {
  // The input is controlled, so without this state it would go on showing its first value after a
  // change.
  const [held, hold] = useState(value)
  const change = (changed: Value) => {
    onChanged(changed)
    hold(changed)
  }
  return (
    <div style={{ width: '100%', padding: 16, background: 'white' }}>
      {draw({ value: held, onChanged: change })}
    </div>
  )
}

/** Shows an input in a dialog, and gives what is heard of it. */
async function show<Value>(value: Value, draw: FormProps<Value>['draw']) {
  const onChanged = vi.fn()
  // The app has to be open before something can be pushed onto it. With the overlay, the navigator
  // has two entries, which the tests of closing count on.
  await openApp('/')
  navigator.push(<Form value={value} onChanged={onChanged} draw={draw} />, 'overlay')
  return onChanged
}

test('a value is found in the list by typing, and the focus returns to the field', async () => {
  const onChanged = await show(0, (held) => <AppDropDown label="Stage" options={stages} {...held} />)
  await expect.element(field).toHaveTextContent('New')
  await userEvent.keyboard('{Tab}{Enter}')
  // The list opens with the focus on the current value, and typing then moves it: "lo" leads to
  // "Lost", whose value is 3.
  await expect.element(option('New')).toHaveFocus()
  await userEvent.keyboard('lo')
  await expect.element(option('Lost')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(field).toHaveTextContent('Lost')
  await expect.element(field).toHaveFocus()
  expect(onChanged).toHaveBeenCalledExactlyOnceWith(3)
})

// The list lies in an overlay that the same actions could close. The first one must be used up by
// the list, so both entries of the navigator remain.
test.each([
  ['Back', () => history.back()],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['a tap beside the dialog', () => userEvent.click(document.body, { position: { x: 5, y: 5 } })],
])('%s closes the open list, and not the dialog that it is in', async (_, close) => {
  const onChanged = await show(0, (held) => <AppDropDown label="Stage" options={stages} {...held} />)
  await field.click()
  await expect.element(list).toBeVisible()
  await close()
  await expect.element(list).not.toBeInTheDocument()
  expect(navigator.state).toHaveLength(2)
  expect(onChanged).not.toHaveBeenCalled()
})

test('a value that is not offered is like none, and nothing is chosen in its place', async () => {
  // The offered stages depend on the held value: with 2 there are three, after picking "Contacted"
  // there are two, and with -1 there are none.
  const onChanged = await show(2, (held) => (
    <>
      <AppDropDown label="Stage" hint="Select" options={stages.slice(0, held.value + 1)} {...held} />
      <button type="button" onClick={() => held.onChanged(-1)}>
        Take the stages away
      </button>
    </>
  ))
  await field.click()
  await option('Contacted').click()
  await expect.element(field).toHaveTextContent('Contacted')
  await page.getByRole('button', { name: 'Take' }).click()
  await expect.element(field).toHaveTextContent('Select')
  // One call for the pick and one for the button. A third would mean that the drop-down had
  // replaced the missing value by itself.
  expect(onChanged.mock.calls).toEqual([[1], [-1]])
})

test.each(['start', 'end'])(
  'at the %s of a small screen with large texts, the list stays on it',
  async (alignSelf) => {
    // Little room and doubled text, with long names on top of it, make the list as hard to place
    // as can be.
    await page.viewport(320, 568)
    document.documentElement.style.fontSize = '200%'
    const long = stages.map(({ value, text }) => ({
      value,
      text: `${text} in the department for very long names`,
    }))
    // The grid is nearly as high as the screen, so the field sits at its very top or bottom.
    await show(0, (held) => (
      <div style={{ display: 'grid', height: 'calc(100vh - 32px)' }}>
        <div style={{ alignSelf }}>
          <AppDropDown label="Stage" options={long} {...held} />
        </div>
      </div>
    ))
    await field.click()
    await expect.element(option('New')).toHaveFocus()
    const line = field.element().getBoundingClientRect()
    // Polled, because the list may still be moving into place. At the end of the screen it has to
    // open above the field, otherwise below it, without covering the field in either case.
    await expect
      .poll(() => {
        const { top, bottom, left, right } = list.element().getBoundingClientRect()
        const isBeside = alignSelf === 'end' ? bottom <= line.top : top >= line.bottom
        return [isBeside, top >= 0, bottom <= 568, left >= 0, right <= 320]
      })
      .toEqual([true, true, true, true, true])
  },
)

test('some values are collected and removed again', async () => {
  const onChanged = await show<number[]>([1], (held) => (
    <MultiSelectDropDown label="Stage" options={stages} {...held} />
  ))
  // Starting from [1], "Won" gives [1, 2] and "New" gives [1, 2, 0]. The second "Won" is chosen
  // already, so it closes the list without a call.
  for (const name of ['Won', 'New', 'Won']) {
    // A tap on a chip, and not just on the empty part of the field, opens the list too.
    await page.getByRole('listitem').first().click()
    await option(name).click()
    await expect.element(list).not.toBeInTheDocument()
  }
  await expect.element(page.getByRole('listitem').last()).toBeInViewport()
  for (const name of ['Contacted', 'Won']) await page.getByRole('button', { name: `Remove ${name}` }).click()
  // The last value is removed by the keyboard. Its button goes away with it, so the focus has to
  // move to the field instead of getting lost.
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(field).toHaveTextContent('Choose')
  await expect.element(field).toHaveFocus()
  // The values stay in the order in which they were picked, not in that of the options.
  expect(onChanged.mock.calls).toEqual([[[1, 2]], [[1, 2, 0]], [[2, 0]], [[0]], [[]]])
})

/**
 * Completes a minute to the form in which times are sent, in UTC. Undefined stays undefined, for a
 * field without a value.
 */
const utc = (minute?: string) => minute && `${minute}:00.000Z`
const when = page.getByLabelText('When')

// Before and after are in UTC, what is picked and shown is local. Midnight of 2 June in Calcutta,
// 5:30 ahead, is 18:30 on 1 June. Picking a time keeps the local day: in Los Angeles, 06:30 on 2
// June is still 1 June, so 00:15 becomes 07:15 on the 1st.
test.each([
  ['date', 'Asia/Calcutta', undefined, '2021-06-02', '02/06/2021', '2021-06-01T18:30'],
  // Here the day begins at one o'clock.
  ['date', 'Africa/Cairo', undefined, '2026-04-24', '24/04/2026', '2026-04-23T22:00'],
  ['date', 'Asia/Calcutta', '2021-06-01T18:30', '', 'Pick a date', undefined],
  ['time', 'Asia/Calcutta', '2021-06-01T18:30', '23:59', '11:59 PM', '2021-06-02T18:29'],
  ['time', 'America/Los_Angeles', '2021-06-02T06:30', '00:15', '12:15 AM', '2021-06-01T07:15'],
  // The clocks leave this time out.
  ['time', 'Europe/Berlin', '2026-03-28T23:00', '02:30', '03:30 AM', '2026-03-29T01:30'],
  ['dateTime', 'Asia/Calcutta', undefined, '2021-06-02T09:15', '02/06/2021 | 09:15 AM', '2021-06-02T03:45'],
] as const)('a %s in %s that was %s becomes "%s"', async (inputKind, zone, before, picked, shown, sent) => {
  // The zone has to be set before the field is drawn, as the shown text and the sent value are
  // worked out from it.
  await travelTo(zone)
  const onChanged = await show(utc(before), (held) => (
    <DateTimeField label="When" inputKind={inputKind} {...held} />
  ))
  await when.fill(picked)
  await expect.element(page.getByText(shown)).toBeVisible()
  expect(onChanged).toHaveBeenCalledExactlyOnceWith(utc(sent))
})

// One tap near each end, so the whole width of the field has to open the picker, not just an icon.
test.each([
  ['start', { x: 2, y: 2 }],
  ['end', { x: 350, y: 48 }],
])(
  "a tap at the %s of a field opens the browser's picker, and a day is picked there",
  async (_, position) => {
    await show<string | undefined>(utc('2021-06-02T12:00'), (held) => (
      <DateTimeField label="When" inputKind="date" {...held} />
    ))
    await when.click({ position })
    await expect.poll(() => when.element().matches(':open')).toBe(true)
    // The key is pressed again at each try, until the old date is gone from the field. One press
    // could come too early, before the picker listens.
    await expect
      .poll(() => userEvent.keyboard('{ArrowRight}').then(() => page.getByText('02/06/2021').query()))
      .toBeNull()
    await userEvent.keyboard('{Enter}')
    await expect.poll(() => when.element().matches(':open')).toBe(false)
  },
)

test('a day outside the limits is not taken, though some phones offer it', async () => {
  await travelTo('Asia/Calcutta')
  // Midnight in Calcutta of 1 June and of 2 June, so just these two days may be picked.
  const [firstDate, lastDate] = ['2021-05-31T18:30', '2021-06-01T18:30'].map(utc)
  const onChanged = await show<string | undefined>(undefined, (held) => (
    <DateTimeField label="When" inputKind="date" firstDate={firstDate} lastDate={lastDate} {...held} />
  ))
  await when.fill('2021-06-03')
  const input = when.element() as HTMLInputElement
  // Leaving the input and coming back starts the typing at its first part, the month, which the
  // digits below rely on.
  input.blur()
  input.focus()
  // On the way to 2021, the year is 2, 20 and 202.
  await userEvent.keyboard('06022021')
  await expect.element(page.getByText('02/06/2021')).toBeVisible()
  // The 3rd was not reported, and neither were the unfinished years. The 2nd is the limit itself,
  // which is still allowed.
  expect(onChanged).toHaveBeenCalledExactlyOnceWith(lastDate)
})

test("a date is taken back by the field's own button, and by the one of an iPhone's picker", async () => {
  const date = utc('2021-06-02T12:00')
  const onChanged = await show<string | undefined>(date, (held) => (
    <DateTimeField label="When" inputKind="date" isClearable {...held} />
  ))
  await page.getByRole('button', { name: 'Clear' }).click()
  await expect.element(page.getByText('Pick a date')).toBeVisible()
  // An iPhone would enter today's date.
  await expect.element(when).not.toHaveFocus()

  await when.fill('2021-06-02')
  await expect.element(page.getByText('02/06/2021')).toBeVisible()
  resetOnIPhone(when.element() as HTMLInputElement)
  await expect.element(page.getByText('Pick a date')).toBeVisible()
  // Cleared by the button, filled again, and cleared by the reset. The date in between depends on
  // the zone, which is not set here, so any text will do.
  expect(onChanged.mock.calls).toEqual([[undefined], [expect.any(String)], [undefined]])
})

/** There, "Reset" does to one input what a form does to all of its own when it is reset. */
function resetOnIPhone(input: HTMLInputElement) {
  const form = document.body.appendChild(document.createElement('form'))
  form.id = 'reset'
  // The attribute ties the input to a form that it does not lie in, so resetting that form empties
  // the input without moving it on the page.
  input.setAttribute('form', form.id)
  form.reset()
  form.remove()
  // Resetting a form changes its inputs without an input event. It is sent by hand, and has to
  // bubble, as React listens further up.
  input.dispatchEvent(new Event('input', { bubbles: true }))
}

test('a screen reader hears what the fields hold, and axe finds nothing but colours', async () => {
  await show<string | undefined>('2021-06-02T09:15:00.000Z', (held) => (
    <>
      <h1 id={navigator.state.at(-1)?.titleId}>Filter</h1>
      <DateTimeField label="Date" inputKind="date" {...held} error="This is required field" />
      <DateTimeField label="Time" inputKind="time" {...held} isEnabled={false} />
      <MultiSelectDropDown label="Types" options={stages} value={[1, 2]} onChanged={() => {}} />
      <AppDropDown label="Stage" options={stages} value={1} onChanged={() => {}} />
    </>
  ))
  // The list stays open during the check, so its options are examined together with the fields.
  await field.click()
  await expect.element(option('Contacted')).toHaveFocus()
  await expectAccessible()
  // The page's security policy would refuse it.
  expect(document.querySelector('style[data-precedence]')).toBeNull()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByLabelText('Date')).toHaveAccessibleDescription('This is required field')
  await expect.element(page.getByLabelText('Time')).toBeDisabled()
  // The name of the field includes the chosen values, so they are read out along with the label.
  await expect.element(page.getByRole('combobox', { name: 'Types Contacted Won' })).toBeVisible()
})
