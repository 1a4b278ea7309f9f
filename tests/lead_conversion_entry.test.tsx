/*
 * Drives the conversion of one lead in a browser, from its page through the choice of records and
 * the confirmation to the success screen. Most tests begin with openLead and then tapConvert, so
 * the conversion starts from a page that is already visible. What reached the service is judged by
 * the bodies of the recorded conversion requests, and what is left on screen by the navigator's
 * entries: two of them mean that just the home screen and the lead remain. The last two tests skip
 * the form and convert through the repository, because they are about what the success screen
 * shows and where it leads.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { createService } from '../service/service'
import { navigator } from '../src/core/navigation/navigator'
import { LeadsRepository } from '../src/data/records/leads_repository'
import { showSuccess } from '../src/features/leads_conversion/ui/lead_converted_success_screen'
import { expectAccessible } from './expect_accessible'
import { openApp, refusal } from './open_app'

const LEAD = 10175
/**
 * The same "METHOD path" text serves twice: to pick the conversions out of the recorded requests,
 * and as the key under which a test puts its own reply.
 */
const CONVERT = `POST leads/${LEAD}/convert`
const leads = new LeadsRepository()

const button = (name: string) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })
const checkbox = (name: string) => page.getByRole('checkbox', { name, exact: true })
const alert = page.getByRole('dialog', { name: 'Lead conversion confirmation' })
const toast = page.getByRole('status')
const converted = page.getByText('Lead Converted Successfully')

type Options = Parameters<typeof openApp>[1]

/**
 * Home is opened first and the lead on top of it, so a finished or cancelled conversion should
 * leave two entries in the navigator.
 */
async function openLead(options?: Options) {
  const sent = await openApp('home', options)
  navigator.open('home/lead_details', { id: LEAD })
  await expect.element(heading('Meera Krishnaswamy')).toBeVisible()
  // A function rather than a list, because requests are still being recorded after this returns.
  // Each call filters the record as it stands at that moment.
  return { getConversions: () => sent.filter(({ request }) => request === CONVERT).map(({ body }) => body) }
}

async function tapConvert() {
  await button('Actions').click()
  await button('Convert').click()
}

/** Replies for a user with these rights besides those on leads. */
function allowing(rights: Record<string, object>): Options {
  // The lead rights come first, so a test that passed its own "lead" entry would replace them.
  // Kinds that aren't named get no entry at all, which is how a test takes a right away.
  const all = { lead: { read: true, update: true, updateAll: true }, ...rights }
  const permissions = Object.entries(all).map(([name, action]) => ({ name, action }))
  return { replies: { 'GET users/me/permissions': () => Response.json(permissions) } }
}

test('the user chooses what the lead becomes, and is told so', async () => {
  await openLead()
  await tapConvert()
  await expect.element(heading('Converting Lead')).toBeVisible()
  await expect.element(page.getByText('Lead : Meera Krishnaswamy #(10175)')).toBeVisible()
  await expect.element(page.getByText('Pipeline Stage : Visit planned')).toBeVisible()
  await expect
    .element(page.getByText('Lead will get converted without creating a Deal/Contact/Company'))
    .toBeVisible()
  await checkbox('Company').click()
  await checkbox('Deal').click()
  await expect.element(page.getByText('Lead will get converted into a Deal/Company')).toBeVisible()
  await expectAccessible()
  await button('CANCEL').click()
  await expect.element(heading('Meera Krishnaswamy')).toBeVisible()
  // Home and the lead are left, so CANCEL has removed the conversion screen and not just covered
  // it.
  expect(navigator.state).toHaveLength(2)
})

test('only kinds that the user may add or change are offered', async () => {
  // Either write or update is enough for a kind to be offered. Deal has read alone, and so its
  // checkbox must be missing.
  await openLead(allowing({ deal: { read: true }, contact: { write: true }, company: { update: true } }))
  await tapConvert()
  await expect.element(checkbox('Contact')).toBeVisible()
  await expect.element(checkbox('Company')).toBeVisible()
  await expect.element(checkbox('Deal')).not.toBeInTheDocument()
})

test('a lead that becomes nothing is converted once the user has confirmed it', async () => {
  const { getConversions } = await openLead()
  await tapConvert()
  await button('CONVERT').click()
  await expect
    .element(alert)
    .toHaveTextContent('convert a Lead "Meera Krishnaswamy" without creating a Deal, Contact or Company')
  await alert.getByRole('button', { name: "I didn't understand?" }).click()
  await expect.element(alert.getByText('marked as Closed won')).toBeVisible()
  await expectAccessible()
  await alert.getByRole('button', { name: 'CANCEL' }).click()
  await expect.element(alert).not.toBeInTheDocument()
  // Cancelling the confirmation has sent nothing. The screen below it is still open, since the
  // next step presses its CONVERT again.
  expect(getConversions()).toEqual([])

  await button('CONVERT').click()
  await button('YES, I CONFIRM').click()
  await expect.element(toast).toHaveTextContent('Lead converted successfully.')
  await expect.element(converted).toBeVisible()
  // No checkbox was ticked, so the body is an empty object: no kind is mentioned, not even as
  // null. The single item also shows that one confirmation makes one request.
  expect(getConversions()).toEqual([{}])
  expect(navigator.state).toHaveLength(2)
  await button('Actions').click()
  await expect.element(button('Notes').last()).toBeVisible()
  // A converted lead can't be converted again, so the action must be gone. The check for Notes
  // before it makes sure that the actions are on screen, as otherwise the absence would prove
  // nothing.
  await expect.element(button('Convert')).not.toBeInTheDocument()
  await expect.element(button('Meeting')).not.toBeInTheDocument()
})

test('a user who may make none of the records is asked at once', async () => {
  await openLead(allowing({ deal: { read: true } }))
  await tapConvert()
  // CONVERT isn't pressed here: with no kind to choose from, the confirmation comes straight after
  // the tap on Convert, and in other words than after the form.
  await expect.element(alert).toHaveTextContent('convert a Lead "Meera Krishnaswamy", Please confirm')
  await button('YES, I CONFIRM').click()
  await expect.element(converted).toBeVisible()
})

test('a refused conversion is told, and can be tried again', async () => {
  // One refusal for two attempts. The first takes it with pop(), the second gets undefined, which
  // leaves the request to the ordinary service.
  const answers = [refusal(400, '1', 'The stage has a rule against that')]
  const { getConversions } = await openLead({ replies: { [CONVERT]: () => answers.pop() } })
  await tapConvert()
  await button('CONVERT').click()
  await button('YES, I CONFIRM').click()
  await expect.element(toast).toHaveTextContent('The stage has a rule against that')
  // Pressed again without another CONVERT, which works only if the refusal left the confirmation
  // open.
  await button('YES, I CONFIRM').click()
  await expect.element(converted).toBeVisible()
  expect(getConversions()).toHaveLength(2)
})

test('a conversion whose reply is lost is no failure', async () => {
  const service = createService()
  const replies = {
    async [CONVERT](message: Request) {
      // The service carries out the conversion before the 504 takes the place of its reply. The
      // app must be given this same service below, or it would find the lead unconverted when it
      // looks.
      await service.fetch(message)
      return refusal(504)
    },
  }
  const { getConversions } = await openLead({ service, replies })
  await tapConvert()
  await button('CONVERT').click()
  await button('YES, I CONFIRM').click()
  await expect.element(toast).toHaveTextContent('Lead converted successfully.')
  await expect.element(converted).toBeVisible()
  // The app must find out what happened in some other way than by sending the conversion a second
  // time.
  expect(getConversions()).toHaveLength(1)
})

/** Converts the lead while its screens are open, as the end of the flow does. */
async function succeed(options?: Options) {
  await openLead(options)
  // Fetched before the conversion, so the screens get the lead as it was when the user began.
  const entity = await leads.getDetails(LEAD)
  const lead = { id: LEAD, name: 'Meera Krishnaswamy', stage: 'New', owner: '', entity }
  navigator.open('home/lead_conversion', { lead })
  await expect.element(heading('Converting Lead')).toBeVisible()
  navigator.open('home/lead_conversion_alert', { lead })
  await expect.element(alert).toBeVisible()
  // Sent through the repository and not by the open screens, which makes the outcome the same
  // whatever rights a test gives the user: a deal and a contact, but no company.
  const details = await leads.convertLead(LEAD, {
    deal: { mode: 'CREATE', details: { name: 'North wing' } },
    contact: {
      mode: 'CREATE',
      details: { lastName: 'Lopes', emails: [{ type: 'OFFICE', value: 'ana@lopes.example', primary: true }] },
    },
  })
  showSuccess(lead, details)
  await expect.element(heading('Lead successfully converted')).toBeVisible()
}

test('the records that the lead became take the place of the whole conversion', async () => {
  await succeed()
  await expect.element(page.getByText('ana@lopes.example(OFFICE)')).toBeVisible()
  await expect.element(page.getByRole('region', { name: 'Company' })).not.toBeInTheDocument()
  await expectAccessible()
  await button('Go to Deal').click()
  await expect.element(heading('North wing')).toBeVisible()
  // Back from the deal must return to the success screen, where DONE is then pressed. After that
  // neither the form nor the confirmation may turn up again, hence two entries.
  history.back()
  await button('DONE').click()
  await expect.element(heading('Meera Krishnaswamy')).toBeVisible()
  expect(navigator.state).toHaveLength(2)
})

test('a record that the user may not see is explained', async () => {
  // The deal may be written but not read, so a count stands in for its name. The contact may be
  // read and shows "Lopes".
  await succeed(allowing({ deal: { write: true }, contact: { read: true } }))
  await expect.element(page.getByRole('region', { name: 'Deal' })).toHaveTextContent('1 Deal inside')
  await expect.element(page.getByRole('region', { name: 'Contact' })).toHaveTextContent('Lopes')
})
