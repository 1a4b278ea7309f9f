import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { type CommunicationArgs, useCommunication } from '../src/common/communication/use_communication'
import { navigator } from '../src/core/navigation/navigator'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const dialog = page.getByRole('dialog')

const WORK = { type: 'Office', dialCode: '+91', value: '9822012345' }
const HOME = { type: 'HOME', dialCode: '+44', value: '2079460000', primary: true }
/**
 * Without a dial code the number stands alone, both in a row ("5550123") and in a link
 * ("tel:5550123").
 */
const OTHER = { value: '5550123' }
const MAIL = { type: 'WORK', value: 'zoe@example.com' }
const APP = {
  actionType: 'basic',
  name: 'Cloud',
  targetUrl: 'https://apps.test/',
  logoUrl: '',
  appId: 'cloud',
}

function Person(record: CommunicationArgs) {
  const taps = useCommunication(record)
  // The keys of the hook's result become the names of the buttons, so `button('onCallTap')` finds
  // the handler of that name.
  return Object.entries(taps).map(([name, onTap]) => (
    <button key={name} type="button" onClick={onTap}>
      {name}
    </button>
  ))
}

/** Opens a page with the four buttons. Gives the links that the app hands to the phone. */
async function openRecord(record: Partial<CommunicationArgs>, actions: object = {}) {
  // The response is made outside the handler so that `bodyUsed` can be polled below. A body can be
  // read only once, so this object serves a single request for the actions.
  const reply = Response.json({ [record.kind ?? 'lead']: actions })
  await openApp('home', { replies: { 'GET marketplace/apps/actions': () => reply } })
  await expect.element(page.getByRole('article').first()).toBeVisible()
  // Until the app has read them, a tap does something else.
  await expect.poll(() => reply.bodyUsed).toBe(true)
  const links: string[] = []
  // Stops the browser from following the link and leaving the test page. It has to be a plain
  // function, not an arrow, because `this` is the anchor that was clicked.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    links.push(this.href)
  })
  const person = { kind: 'lead', id: 10175, name: 'Zoë', phoneNumbers: [], emails: [] } as const
  // `record` is spread last, so a test can override every default, including `isConverted` and
  // `mayUpdate`.
  navigator.push(<Person {...person} isConverted={false} mayUpdate {...record} />)
  return links
}

const CALL_APP = { CLICK_TO_CALL: [APP] }
const MESSAGE_APP = { MESSAGING_ACTION: [APP] }
const one = { phoneNumbers: [WORK], emails: [MAIL] }
const two = { phoneNumbers: [WORK, HOME], emails: [MAIL, MAIL] }

// A string outcome is a link, a pattern is the text of the dialog or status. `textContent` joins
// neighbouring elements without a space, hence patterns such as "Call ZoëSelect one to call".
test.each<[tap: string, whom: string, Partial<CommunicationArgs>, actions: object, outcome: string | RegExp]>(
  [
    [
      'onCallTap',
      'a lead without numbers',
      {},
      CALL_APP,
      /^No phone number.*selected Lead.*number to call\./,
    ],
    ['onMessageTap', 'a lead without numbers', {}, MESSAGE_APP, /^No phone number.*number to message\./],
    ['onEmailTap', 'a lead without addresses', {}, {}, /^No email address.*selected Lead/],
    ['onWhatsAppTap', 'a lead without numbers', {}, {}, /^No phone number.*valid WhatsApp number/],
    ['onCallTap', 'one number', one, {}, 'tel:+919822012345'],
    [
      'onCallTap',
      'a number without country',
      { phoneNumbers: [OTHER] },
      { CLICK_TO_CALL: [] },
      'tel:5550123',
    ],
    ['onMessageTap', 'one number', one, CALL_APP, 'sms:+919822012345'],
    ['onEmailTap', 'one address', one, {}, 'mailto:zoe@example.com'],
    ['onWhatsAppTap', 'one number', one, {}, 'https://wa.me/919822012345'],
    ['onCallTap', 'one number or an app', one, CALL_APP, /^Call\+91 9822012345Select Medium/],
    ['onMessageTap', 'one number or an app', one, MESSAGE_APP, /^MessageSelect Medium/],
    ['onCallTap', 'two numbers', { ...two, kind: 'contact' }, {}, /^Call ZoëSelect one to call/],
    ['onCallTap', 'two numbers of a nameless lead', { ...two, name: '' }, {}, /^Call LeadSelect one/],
    ['onMessageTap', 'two numbers', two, {}, /^Send sms to ZoëSelect one to sms/],
    [
      'onEmailTap',
      'two addresses',
      { ...two, kind: 'contact' },
      {},
      /^Send email to ContactSelect one to email/,
    ],
    ['onWhatsAppTap', 'two numbers', two, {}, /^Send WhatsApp message to LeadSelect one to whatsapp/],
    ['onMessageTap', 'a deal by an app', { kind: 'deal' }, MESSAGE_APP, /^MessageSelect MediumCloudCompose/],
    ['onMessageTap', 'a deal', { kind: 'deal' }, {}, /^No marketplace apps installed to perform this action/],
  ],
)('%s reaches %s', async (tap, _, record, actions, outcome) => {
  const links = await openRecord(record, actions)
  await button(tap).click()
  const shown = page.getByRole('dialog').or(page.getByRole('status'))
  // A recorded link wins over anything on screen. As long as there is neither, the value is
  // undefined, the match fails and the poll looks again.
  await expect.poll(() => links[0] ?? shown.elements()[0]?.textContent).toMatch(outcome)
  await expectAccessible()
})

// The primary number moves to the front and the rest keep their order. If several are primary the
// last one counts: with WORK and HOME both marked, HOME comes first and WORK loses its "Primary"
// label.
test.each([
  ['the last primary one first', [WORK, HOME, OTHER], ['+44 2079460000Primary', '+91 9822012345', '5550123']],
  ['without a primary one', [WORK, OTHER], ['+91 9822012345', '5550123']],
  [
    'with several primary ones',
    [{ ...WORK, primary: true }, HOME],
    ['+44 2079460000Primary', '+91 9822012345'],
  ],
])('every number can be called: %s', async (_, phoneNumbers, rows) => {
  const links = await openRecord({ phoneNumbers })
  await button('onCallTap').click()
  const entries = dialog.getByRole('listitem')
  await expect.poll(() => entries.elements().map(({ textContent }) => textContent)).toEqual(rows)
  // These are direct DOM clicks on every row of the same open dialog. The links are compared right
  // after without polling, so each click must record its link synchronously.
  for (const entry of entries.elements()) entry.querySelector('button')?.click()
  // Builds the link from the row: "+44 2079460000Primary" loses its space and its label and
  // becomes "tel:+442079460000".
  expect(links).toEqual(rows.map((row) => `tel:${row.replace(/ |Primary/g, '')}`))
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect.element(dialog).not.toBeInTheDocument()
})

test('the primary number is called by the phone, or another one', async () => {
  const links = await openRecord({ phoneNumbers: [WORK, HOME] }, CALL_APP)
  // Chooses the phone instead of the app and waits until the dialog is gone, so that the next tap
  // on `onCallTap` does not meet the old one.
  const call = async () => {
    await dialog.getByRole('radio', { name: 'Standard call' }).click()
    await button('Make call').click()
    await expect.element(dialog).not.toBeInTheDocument()
  }
  await button('onCallTap').click()
  // With an app installed, the app is preselected, which is why `call` has to pick the standard
  // call each time.
  await expect.element(dialog.getByRole('radio', { name: 'Cloud' })).toBeChecked()
  await call()
  await button('onCallTap').click()
  // The first call left the number field alone and so went to the primary HOME number. This one
  // picks WORK, giving "tel:+919822012345" as the second link.
  await dialog.getByLabelText('Phone Number*').click()
  await dialog.getByRole('option', { name: '+91 9822012345' }).click()
  await call()
  expect(links).toEqual(['tel:+442079460000', 'tel:+919822012345'])
})

test('a text message by phone asks for one of several numbers', async () => {
  const links = await openRecord({ phoneNumbers: [WORK, HOME] }, MESSAGE_APP)
  await button('onMessageTap').click()
  await dialog.getByRole('radio', { name: 'Standard SMS' }).click()
  await button('Compose Message').click()
  // Unlike a call, a message has its number chosen in a second dialog, which follows once the
  // standard SMS is confirmed.
  await page.getByRole('dialog', { name: 'Send sms to Zoë' }).getByText('+91 9822012345').click()
  await expect.poll(() => links).toEqual(['sms:+919822012345'])
})

test('who may update the lead can add what is missing', async () => {
  await openRecord({})
  await button('onEmailTap').click()
  // Putting it off must only close the dialog; the same tap has to offer the choice again
  // afterwards.
  await button('I’ll do it later').click()
  await expect.element(dialog).not.toBeInTheDocument()
  await button('onEmailTap').click()
  await button('Add email address').click()
  await expect.element(page.getByRole('heading', { name: 'Edit Lead' })).toBeVisible()
  // Being in the viewport, not merely visible, shows that the edit form opens at the email part.
  await expect.element(page.getByText('Add new email').first()).toBeInViewport()
  await expect.element(dialog).not.toBeInTheDocument()
})

test.each([{ isConverted: true }, { mayUpdate: false }])('nothing can be added with %j', async (record) => {
  await openRecord(record)
  await button('onCallTap').click()
  await expect.element(button('OK')).toBeVisible()
  // OK is the sole button, so no way to add a number is offered. The count is taken once, which is
  // why the line above first waits for the dialog.
  expect(dialog.getByRole('button').elements()).toHaveLength(1)
})
