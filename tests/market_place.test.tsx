/*
 * Runs the app in a real browser with stubbed marketplace actions and checks which of them a
 * record offers, the address an action opens in an iframe, and how the row's menu answers to
 * finger and keyboard. Tests begin with openList, which returns once the app has read the actions.
 * They then work on the row itself or call openPage, which puts a small page for one record on top
 * of the list. What was opened is read from the live document through frame.
 */
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { useCommunication } from '../src/common/communication/use_communication'
import { MarketPlaceActions } from '../src/common/market_place/market_place_actions'
import { navigator } from '../src/core/navigation/navigator'
import type { RecordReference } from '../src/data/records/records_repository'
import { expectAccessible } from './expect_accessible'
import { openApp } from './open_app'

/**
 * Exact, since 'Call' would otherwise match 'Make call' too, and 'Message' would match 'Compose
 * Message'.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const row = page.getByRole('article').first()
/**
 * A function, so that each poll looks at the document anew; it gives null while no app is open.
 */
const frame = () => document.querySelector('iframe')

/**
 * Holds characters with a meaning in a query. Left as they are, '&userId=9' would become a second
 * userId and '#' would end the query.
 */
const NAME = 'A&userId=9# 50% Zoë'
/**
 * The address already has a query and a fragment. What the app adds must go between them, with the
 * '%20' left as it is.
 */
const PLANNER = {
  actionType: 'Embedded',
  name: 'Plan a visit',
  targetUrl: 'https://apps.test/plan?from=a%20b#top',
  logoUrl: '',
  appId: 'planner',
}

function Page(record: RecordReference) {
  // Expected in the query as 'phoneNumber=4420+79': the plus of the dial code is dropped, and the
  // blank is written as '+'.
  const numbers = [{ dialCode: '+44', value: '20 79' }]
  const args = { ...record, phoneNumbers: numbers, emails: [], isConverted: false, mayUpdate: true }
  const { onCallTap, onMessageTap } = useCommunication(args)
  return (
    <>
      <button type="button" onClick={onCallTap}>
        Call
      </button>
      <button type="button" onClick={onMessageTap}>
        Message
      </button>
      <MarketPlaceActions {...record} />
    </>
  )
}

/** Opens a list with one lead, and with these actions for records of every kind. */
async function openList(actions: object) {
  // Made once, outside the handler, so that openList can watch bodyUsed on the very object the app
  // reads.
  const reply = Response.json({ lead: actions, contact: actions, deal: actions, company: actions })
  await openApp('home', {
    replies: {
      'GET marketplace/apps/actions': () => reply,
      'POST search/lead': () => Response.json({ content: [{ id: 7, lastName: NAME }] }),
    },
  })
  await expect.element(row).toBeVisible()
  // Until the app has read them, a tap does something else.
  await expect.poll(() => reply.bodyUsed).toBe(true)
}

/**
 * The default name has blanks around it while RECORD has none, so the contact's case also checks
 * that they are trimmed.
 */
const openPage = (kind: RecordReference['kind'], name = ` ${NAME} `) =>
  navigator.push(<Page kind={kind} id={7} name={name} />)

const USER = 'tenantName=Marigold+Supplies&tenantId=1&userName=Asha+Rao&userId=1'
const PHONE = 'userPhoneNumber=919000000001'
/**
 * NAME in form encoding: '&' is %26, '=' is %3D, '#' is %23, '%' is %25, a blank is '+', and 'ë'
 * is its two UTF-8 bytes.
 */
const RECORD = 'entityName=A%26userId%3D9%23+50%25+Zo%C3%AB'

test.each([
  [
    'on a row of a listing',
    `${USER}&entityId=7&entityType=leads&actionName=Plan+a+visit&location=LISTING_PAGE&${PHONE}`,
    async () => {
      await row.click({ button: 'right' })
      await page.getByRole('menuitem', { name: 'Plan a visit' }).click()
    },
  ],
  [
    "in a nameless company's sheet",
    `${USER}&entityId=7&entityType=companys&actionName=Plan+a+visit&location=Embedded&${PHONE}&entityName`,
    async () => {
      openPage('company', '')
      await button('Plan a visit').click()
    },
  ],
  [
    'for a call',
    `${USER}&entityId=7&entityType=contacts&actionName=Plan+a+visit&location=CLICK_TO_CALL&${PHONE}&${RECORD}&phoneNumber=4420+79`,
    async () => {
      openPage('contact')
      await button('Call').click()
      await button('Make call').click()
    },
  ],
  [
    'for a message',
    'entityId=7&entityType=deal',
    async () => {
      openPage('deal')
      await button('Message').click()
      await button('Compose Message').click()
    },
  ],
])('an installed app is told the right record %s', async (_, query, open) => {
  // The same action is in all four lists, so it is the location in the query that tells them
  // apart.
  const actions = [PLANNER]
  await openList({
    LISTING_PAGE: actions,
    DETAILS_PAGE: actions,
    CLICK_TO_CALL: actions,
    MESSAGING_ACTION: actions,
  })
  await open()
  // The whole address is compared, so the order of the parameters counts as well.
  await expect.poll(() => frame()?.src).toBe(`https://apps.test/plan?from=a%20b&${query}#top`)
})

test('an embedded app may not reach into this one, and opens in the browser, too', async () => {
  const links: HTMLAnchorElement[] = []
  await openList({ DETAILS_PAGE: [PLANNER] })
  openPage('lead')
  await button('Plan a visit').click()
  await expect.element(page.getByRole('dialog', { name: 'Plan a visit' })).toBeVisible()
  // Compares the full list of tokens, so one more permission for the frame fails the test just as
  // a missing one does.
  expect([...(frame()?.sandbox ?? [])]).toEqual([
    'allow-scripts',
    'allow-forms',
    'allow-popups',
    'allow-same-origin',
  ])
  expect(frame()?.referrerPolicy).toBe('no-referrer')
  // Keeps the link instead of following it, so no tab opens during the test. It has to be a
  // function and not an arrow, because the link is its 'this'.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    links.push(this)
  })
  await button('Open in browser').click()
  await expect
    .poll(() => links)
    .toMatchObject([{ href: frame()?.src, target: '_blank', rel: 'noopener noreferrer' }])
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await expect.poll(frame).toBeNull()
})

test.each([
  ['embedded', 'http://apps.test/'],
  ['embedded', `${location.origin}/`],
  ['embedded', 'javascript:parent.stolen=1//'],
  ['basic', 'javascript:parent.stolen=1//'],
  ['standard', ''],
])('an app of type %s does not open from "%s"', async (actionType, targetUrl) => {
  // Without a mock implementation the real click would still run; the spy merely counts.
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click')
  await openList({ DETAILS_PAGE: [{ ...PLANNER, actionType, targetUrl }] })
  openPage('lead')
  await button('Plan a visit').click()
  // The message comes first: once it is there the app has decided, and the two checks for absence
  // below mean something.
  await expect.element(page.getByRole('status')).toHaveTextContent('Something went wrong!')
  expect(frame()).toBeNull()
  expect(click).not.toHaveBeenCalled()
})

test.each([
  ['those for productivity follow, each once', ['A', 'B'], ['B', 'C'], ['A', 'B', 'C']],
  ['an empty list still brings those for productivity', [], ['C'], ['C']],
  ['without a list there is no strip', undefined, ['C'], undefined],
  ['without actions there is no strip', [], undefined, undefined],
])('the actions for a record: %s', async (_, details, productivity, shown) => {
  // An undefined list vanishes from the JSON, which is how "no list" differs from an empty one.
  const named = (names?: string[]) => names?.map((name) => ({ ...PLANNER, name }))
  await openList({ DETAILS_PAGE: named(details), PRODUCTIVITY: named(productivity) })
  openPage('lead')
  // This button belongs to Page itself, so it shows that the page is drawn before a missing strip
  // is looked for.
  await expect.element(button('Call')).toBeVisible()
  const strip = page.getByRole('region', { name: 'Marketplace Actions' })
  await expect.element(strip).toHaveLength(shown ? 1 : 0)
  const items = strip.getByRole('button').elements()
  expect(items.map(({ textContent }) => textContent)).toEqual(shown ?? [])
  await expectAccessible()
})

/**
 * Holds a finger on the row, as on an iPhone, which tells of no long press and clicks when the finger is lifted. Gives
 * whether it did.
 */
async function press(milliseconds: number, { moves = 0 } = {}): Promise<boolean> {
  const target = row.getByRole('button').element()
  const touch = (type: string, clientY?: number) => {
    const touches = clientY === undefined ? [] : [new Touch({ identifier: 1, target, clientX: 90, clientY })]
    // Gives false if a listener prevented the default, which is how the app can hold back the
    // click that would follow.
    return target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
  }
  touch('touchstart', 90)
  if (moves) touch('touchmove', 90 + moves)
  await new Promise((resolve) => setTimeout(resolve, milliseconds))
  // The event stands before '&&' so that it is sent after a move, too.
  const isTap = touch('touchend') && !moves
  if (isTap) (target as HTMLElement).click()
  return isTap
}

const lead = page.getByRole('button', { name: 'Back', exact: true })
const menu = page.getByRole('menu', { name: NAME })

test('a long press opens the menu and not the lead, and Back closes it', async () => {
  await openList({ LISTING_PAGE: [PLANNER] })
  expect(await press(600)).toBe(false)
  await expect.element(menu).toBeVisible()
  await expectAccessible()
  history.back()
  await expect.element(menu).not.toBeInTheDocument()
  // After a move press gives false in any case, so the menu is what tells whether the press
  // counted.
  await press(600, { moves: 40 })
  expect(menu.elements()).toHaveLength(0)
  expect(await press(50)).toBe(true)
  await expect.element(lead).toBeVisible()
})

test('without actions, a long press is a tap', async () => {
  await openList({ LISTING_PAGE: [] })
  // With nothing to show, the lifted finger isn't held back, and the click opens the lead even
  // after 600 ms.
  expect(await press(600)).toBe(true)
  await expect.element(lead).toBeVisible()
})

test('the menu opens by keyboard, and the row has the focus again in the end', async () => {
  await openList({ LISTING_PAGE: [PLANNER] })
  const opener = row.getByRole('button')
  ;(opener.element() as HTMLElement).focus()
  await userEvent.keyboard('{Shift>}{F10}{/Shift}')
  await expect.element(menu).toHaveFocus()
  // The focus is on the menu itself at first; the arrow takes it to the action.
  await userEvent.keyboard('{ArrowDown}{Enter}')
  await expect.poll(frame).not.toBeNull()
  await userEvent.keyboard('{Escape}')
  // The menu that opened the app is gone by now, so the focus has to return to the row's button.
  await expect.element(opener).toHaveFocus()
})
