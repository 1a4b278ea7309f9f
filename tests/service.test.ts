import { expect, test } from 'vitest'
import { createService } from '../service/service'

test('every request but the sign-in demands an access token', async () => {
  const search = new Request('https://crm.test/v1/search/lead/', { method: 'POST' })
  const reply = await createService().fetch(search)
  expect(reply.status).toBe(401)
  expect(await reply.json()).toEqual({ code: '001002', message: 'Invalid token' })
  expect(reply.headers.get('access-control-allow-origin')).toBe('*')
})
