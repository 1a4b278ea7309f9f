import { expect, test } from 'vitest'
import { createService } from '../service/service'
import { getJwtPayload } from '../src/data/session/token_parser'

const EDITED = [
  ['lead', 'leads'],
  ['contact', 'contacts'],
  ['deal', 'deals'],
  ['company', 'companies'],
]

/** Asks a service of its own, as one of the account's users. */
async function signIn(name = 'asha', service = createService()) {
  let token: string | undefined
  async function ask(request: string, body?: object) {
    const [method, path] = request.split(' ')
    const headers: HeadersInit = token ? { authorization: `Bearer ${token}` } : {}
    const url = `https://crm.test/v1/${path}`
    const response = await service.fetch(new Request(url, { method, headers, body: JSON.stringify(body) }))
    const text = await response.text()
    const reply = text.startsWith('<') ? text : JSON.parse(text || 'null')
    return { status: response.status, reply }
  }
  const { reply } = await ask('PUT users/login', { email: `${name}@example.com`, password: 'Example#1' })
  token = getJwtPayload(reply.token).accessToken
  return { ask, service }
}

test.each(EDITED)('every %s comes back as it was sent, whole and in parts', async (kind, plural) => {
  const { ask } = await signIn()
  const { reply: found } = await ask(`POST search/${kind}?size=100`, { fields: [], jsonRule: null })
  expect(found.content).toHaveLength(found.totalElements)
  for (const { id } of found.content) {
    const { updatedAt, updatedBy, metaData, ...record } = (await ask(`GET ${plural}/${id}`)).reply
    for (const body of [record, { dnd: record.dnd, customFieldValues: {} }, {}]) {
      expect((await ask(`PUT ${plural}/${id}`, body)).status).toBe(204)
      expect((await ask(`GET ${plural}/${id}`)).reply).toMatchObject(record)
    }
  }
})
