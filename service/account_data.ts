import { Hono } from 'hono'
import { standardPicklists } from './currencies'
import { marketplaceActions } from './marketplace'
import { refuse } from './refuse'
import type { Env } from './sign_in'
import { fullName, users } from './users'
import { wholeList } from './whole_list'

/** The user's profile and rights, and the account without its records. */
export function accountData() {
  return new Hono<Env>()
    .get('/users/me.json', (request) => {
      const { rights, ...profile } = request.get('user')
      return request.json(profile)
    })
    .get('/users/me/permissions', (request) => {
      const rights = Object.entries(request.get('user').rights)
      return request.json(rights.map(([name, action], index) => ({ id: index + 1, name, action })))
    })
    .get('/users/lookup', (request) => {
      const typed = request.req.query('q')?.replace('firstName:', '').trim().toLowerCase() ?? ''
      const found = users.filter(({ firstName }) => firstName.toLowerCase().includes(typed))
      return request.json(wholeList(found.map((user) => ({ id: user.id, name: fullName(user) }))))
    })
    .get('/users/:id', (request) => {
      const user = users.find(({ id }) => id === Number(request.req.param('id')))
      if (!user) refuse(404, '404', 'No such user')
      const { id, firstName, lastName, email } = user
      return request.json({ id, firstName, lastName, email })
    })
    .get('/tenants', (request) => request.json(TENANT))
    .get('/picklists/standard', (request) => request.json(standardPicklists))
    .get('/marketplace/apps/actions', (request) => request.json(marketplaceActions))
    .get('/entities/label', (request) => request.json(LABELS))
}

export const TENANT = { id: 1, accountName: 'Marigold Supplies', currency: 'INR' }

export const LABELS = {
  LEAD: { displayName: 'Lead', displayNamePlural: 'Leads' },
  CONTACT: { displayName: 'Contact', displayNamePlural: 'Contacts' },
  DEAL: { displayName: 'Deal', displayNamePlural: 'Deals' },
  COMPANY: { displayName: 'Company', displayNamePlural: 'Companies' },
  TASK: { displayName: 'Task', displayNamePlural: 'Tasks' },
  USER: { displayName: 'User', displayNamePlural: 'Users' },
}
