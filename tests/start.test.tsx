/*
 * Makes each request of the start fail once, in four ways, and checks that the app still ends up
 * complete, which gives 9 times 4, so 36 cases. Account brings up the data of three blocs that the
 * other screens do not show. Meanwhile a timer presses every Try again button it finds, so the
 * test need not know where a failure appears.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { ActionsBloc } from '../src/common/blocs/actions_bloc'
import { StandardPicklistsBloc } from '../src/common/blocs/standard_picklists_bloc'
import { TenantBloc } from '../src/common/blocs/tenant_bloc'
import { useBloc, useBlocState } from '../src/core/bloc/provide'
import { navigator } from '../src/core/navigation/navigator'
import { openApp, refusal } from './open_app'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const leads = page.getByRole('feed', { name: 'Leads' }).getByRole('article')

/** Shows what no screen of the app needs yet, and asks for it when tapped. */
function Account() {
  const tenant = useBloc(TenantBloc)
  const actions = useBloc(ActionsBloc)
  const picklists = useBloc(StandardPicklistsBloc)
  const outcomes = [useBlocState(tenant), useBlocState(actions), useBlocState(picklists)]
  function ask() {
    tenant.getTenantDetails()
    actions.getActions()
    picklists.getStandardPicklists()
  }
  // The text needs all three outcomes; until then the button asks for all three again, also for
  // those already there.
  if (outcomes.every(({ kind }) => kind === 'Success'))
    return `${tenant.data?.accountName} counts in ${picklists.data?.CURRENCY[0]?.name}`
  return (
    <button type="button" onClick={ask}>
      Try again
    </button>
  )
}

const REQUESTS = [
  'GET users/me.json',
  'GET users/me/permissions',
  'GET entities/label',
  'GET tenants',
  'GET marketplace/apps/actions',
  'GET picklists/standard',
  'GET search-lists/preferred',
  'GET leads/layout/list',
  'POST search/lead',
]
/**
 * Each case makes its own answer, since the body of a Response can be read only once.
 */
const FAILURES = {
  'is not found': () => refusal(404),
  'meets a fault of the service': () => refusal(500),
  'finds the service busy': () => refusal(503),
  'loses the connection': () => Promise.reject(new TypeError('Failed to fetch')),
}

test.each(
  REQUESTS.flatMap((request) => Object.entries(FAILURES).map(([how, fail]) => [request, how, fail] as const)),
)('when %s %s once, everything is there in the end', async (request, _, fail) => {
  // After the first call the mock returns undefined, which leaves later calls to the service.
  const reply = vi.fn<() => Promise<Response> | Response | undefined>().mockImplementationOnce(fail)
  await openApp('home', { replies: { [request]: reply } })
  const tapping = setInterval(() => {
    for (const again of button('Try again').elements()) (again as HTMLElement).click()
  }, 50)
  // Runs also when an expectation fails, so the tapping does not go on into the next case.
  onTestFinished(() => clearInterval(tapping))
  await expect.element(leads.first()).toBeVisible()
  await button('Filter').click()
  await expect.element(page.getByLabelText('Search filter')).toBeVisible()
  navigator.back()
  navigator.push(<Account />)
  await expect.element(page.getByText('Marigold Supplies counts in INR')).toBeVisible()
  navigator.back()
  await button('open drawer').click()
  await expect.element(page.getByRole('dialog', { name: 'Asha Rao' })).toBeVisible()
  await expect.element(page.getByRole('navigation').getByRole('button')).toHaveLength(6)
  // A request that the app never sends could not fail, and its cases would pass without testing
  // anything.
  expect(reply.mock.calls.length).toBeGreaterThan(0)
})
