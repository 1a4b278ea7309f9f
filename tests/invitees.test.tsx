/*
 * Drives the invitees field in a browser: looking people up, inviting and removing them, and
 * adding a contact for an address that nobody has. Form owns both lists that the field reports
 * through onChanged and prints the related records, so the tests can see both results. openForm
 * prepares the look-up's reply, opens the app and pushes the form; openSheet goes on from there to
 * the sheet for a new contact. Requests are recorded by openApp, and the save tests read them
 * back.
 */
import { useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { type Invitee, toInvitee } from '../src/data/activities/meeting'
import type { EntityLookupResponse } from '../src/data/records/record_values'
import { InviteesField } from '../src/features/meetings_form/ui/invitees_field'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const LOOKUP = 'GET search/meeting-invitee/lookup'
const lookup = page.getByRole('combobox', { name: 'Invitees' })
const option = (name: string) => page.getByRole('option', { name })
const invited = page.getByRole('list', { name: 'Invitees' }).getByRole('listitem')
/**
 * This list is drawn by Form below, not by the field, so it shows what onChanged has handed over.
 */
const related = page.getByRole('list', { name: 'Related to' }).getByRole('listitem')
const button = (name: string) => page.getByRole('button', { name, exact: true })

/**
 * The raw emails are set again after the spread, so the object carries them whatever toInvitee
 * makes of them. It serves both as an entry of the look-up's reply and as someone already invited.
 */
const person = (entity: Invitee['entity'], id = 7, emails: Invitee['emails'] = []) => ({
  ...toInvitee({ id, entity, name: 'Ann Lee', emails }),
  emails,
})
const ADDRESSES = [{ value: 'home@lee.test' }, { value: 'ann@lee.test', primary: true }]

function Form({ before = [] }: { before?: readonly Invitee[] }) {
  const [people, setPeople] = useState(before)
  const [records, setRecords] = useState<readonly EntityLookupResponse[]>([])
  return (
    <main>
      <InviteesField
        invitees={people}
        relatedTo={records}
        onChanged={(invitees, relatedTo) => {
          setPeople(invitees)
          setRecords(relatedTo)
        }}
      />
      <ul aria-label="Related to">
        {records.map(({ targetEntityId, targetEntityType }) => (
          <li key={targetEntityType}>{`${targetEntityType} ${targetEntityId}`}</li>
        ))}
      </ul>
    </main>
  )
}

async function openForm(found?: readonly object[], { before, ...options }: FormOptions = {}) {
  // The caller's replies are spread last, so a handler under the same LOOKUP key replaces this
  // one. The test of the failed look-up relies on that.
  const replies = { [LOOKUP]: () => found && Response.json(found), ...options.replies }
  const sent = await openApp('home', { ...options, replies })
  navigator.push(<Form before={before} />)
  await expect.element(lookup).toBeVisible()
  return sent
}
type FormOptions = Parameters<typeof openApp>[1] & { before?: readonly Invitee[] }

test('a lead and a user with the same name and id are invited one beside the other', async () => {
  // Four records are found but three groups are expected, as a deal can not be invited. Lead and
  // user share id 7, so the id alone can not tell them apart.
  const found = [person('contact', 8, ADDRESSES), person('lead'), person('deal'), person('user')]
  await openForm(found)
  await lookup.click()
  const groups = page.getByRole('group')
  await expect.element(groups).toHaveLength(3)
  const [users, leads, contacts] = ['User', 'Lead', 'Contact'].map((name) =>
    page.getByRole('group', { name }).getByRole('option'),
  )
  // The second of the two addresses is the primary one, and it is the one shown.
  await expect.element(contacts as never).toHaveTextContent('ann@lee.testPrimary')
  await expectAccessible()
  await leads?.click()
  await expect.element(lookup).toHaveValue('')
  // The lead was picked once above and is clicked again here. It must still count once, which
  // leaves two invitees, the lead first.
  for (const one of [leads, users]) {
    await lookup.click()
    await one?.click()
  }
  await expect.element(invited).toHaveLength(2)
  // The text of an entry runs together without spaces: initials, name, address or its substitute,
  // and kind.
  expect(invited.elements().map(({ textContent }) => textContent)).toEqual([
    'ALAnn LeeNo Email foundLead',
    'ALAnn LeeNo Email foundUser',
  ])
  // Only records that meetings can be about are related ones.
  await expect.element(related).toHaveTextContent('LEAD 7')
})

// The numbers are the invitees and the related records that remain. Escape calls off the removal
// itself, so both stay, while 'No' gives up the invitee and keeps the record.
test.each([
  ['Yes', () => button('Yes').click(), 0, 0],
  ['No', () => button('No').click(), 0, 1],
  ['Escape', () => userEvent.keyboard('{Escape}'), 1, 1],
])(
  '"%s" tells what becomes of a related record that is no longer invited',
  async (_, answer, people, records) => {
    await openForm([person('lead')])
    await lookup.click()
    await option('Ann Lee').click()
    await button('Remove Ann Lee').click()
    await expect
      .element(page.getByRole('dialog'))
      .toHaveTextContent("Do you want to remove entity from the 'Related to' section as well?")
    await answer()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    await expect.element(invited).toHaveLength(people)
    await expect.element(related).toHaveLength(records)
  },
)

test('the organiser stays, and who is no related record goes without a question', async () => {
  // Users are not among the related records, so removing the second one opens no dialog that would
  // have to be answered first.
  const organiser = { ...person('user', 1), name: 'Asha Rao', isOrganiser: true }
  await openForm([], { before: [organiser, person('user')] })
  await button('Remove Ann Lee').click()
  await expect.element(invited).toHaveTextContent('Asha Rao')
  await expect.element(button('Remove Asha Rao')).not.toBeInTheDocument()
})

test('a failed look-up leaves who is invited, and is tried again', async () => {
  // A response body can be read once, so the handler hands out one prepared answer per request:
  // first the refusal, then the user.
  const answers = [refusal(503), Response.json([person('user')])]
  await openForm(undefined, { before: [person('lead')], replies: { [LOOKUP]: () => answers.shift() } })
  await lookup.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Something went wrong!')
  await button('Try again').click()
  await option('Ann Lee').click()
  await expect.element(invited).toHaveLength(2)
})

const CONTACTS = 'POST contacts/'

/** Looks for an address that nobody has, and opens the sheet that adds its owner. */
async function openSheet(options?: FormOptions) {
  const sent = await openForm(undefined, options)
  await lookup.fill('ann@lee.test')
  await expect.element(page.getByText('Sorry no result found for ann@lee.test')).toBeVisible()
  await button('Add to Contacts').click()
  await expect.element(page.getByLabelText('Email*')).toHaveValue('ann@lee.test')
  // The list is filtered when the returned function is called, so saves made after the sheet was
  // opened are included.
  return () => sent.filter(({ request }) => request === CONTACTS).map(({ body }) => body)
}

test('whom nobody finds becomes a contact and is invited', async () => {
  const saved = await openSheet()
  await expectAccessible()
  await button('ADD CONTACT').click()
  // The address was carried over from the search, so just the two names are missing.
  await expect.element(page.getByText('This is required field')).toHaveLength(2)
  await page.getByLabelText('First name*').fill('Ann')
  await page.getByLabelText('Last Name*').fill('Lee')
  // Without a dot in its domain the address is refused in the form, and no request may go out for
  // it.
  await page.getByLabelText('Email*').fill('ann@lee')
  await expect.element(page.getByText('This field requires a valid email address.')).toBeVisible()
  await button('ADD CONTACT').click()
  expect(saved()).toEqual([])
  await page.getByLabelText('Email*').fill('ann@lee.test')
  await button('ADD CONTACT').click()
  await expect.element(invited).toHaveTextContent('Ann Leeann@lee.testContact')
  await expect.element(related).toHaveTextContent(/CONTACT \d+/)
  const emails = [{ type: 'OFFICE', value: 'ann@lee.test', primary: true }]
  // Comparing the whole list also proves that the attempts with errors sent nothing and that the
  // contact was saved once.
  expect(saved()).toEqual([{ lastName: 'Lee', firstName: 'Ann', emails }])
})

test.each([
  ['is refused', async () => refusal(400, '1', 'Too many contacts'), 'Too many contacts'],
  ['is done without an answer', loseReply, /There was no answer/],
])('a contact whose save %s is saved again, with all that was typed', async (_, fail, message) => {
  // The app and the failing handler must share one service, so that what loseReply stores is there
  // for the app as well.
  const service = createService()
  // The one failure is used up by the first save; after that shift() gives undefined and the
  // handler has no answer of its own.
  const failures = [fail]
  await openSheet({ service, replies: { [CONTACTS]: (sent) => failures.shift()?.(service, sent) } })
  await page.getByLabelText('First name*').fill('Ann')
  await page.getByLabelText('Last Name*').fill('Lee')
  await button('ADD CONTACT').click()
  await expect.element(page.getByText(message)).toBeVisible()
  await expect.element(page.getByLabelText('First name*')).toHaveValue('Ann')
  await button('ADD CONTACT').click()
  await expect.element(invited).toHaveTextContent('Ann Lee')
})

/**
 * Lets the service carry out the save and then fails as a browser's fetch does without a
 * connection. The contact is stored, but the form can not know it.
 */
async function loseReply(service: ReturnType<typeof createService>, sent: Request): Promise<never> {
  await service.fetch(sent)
  throw new TypeError('Failed to fetch')
}

test('who may not add contacts is just told that there are none', async () => {
  // Another user is signed in here. The look-up is just as empty as in openSheet, but the offer to
  // add a contact must be absent.
  await openForm([], { email: 'mina@example.com' })
  await lookup.fill('ann@lee.test')
  await expect.element(page.getByText('No Options')).toBeVisible()
  await expect.element(button('Add to Contacts')).not.toBeInTheDocument()
})
