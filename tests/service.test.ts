import { expect, test } from 'vitest'
import type { AccountOptions, Mail } from '../service/sign_in'
import { getJwtPayload } from '../src/data/session/token_parser'
import { startService } from './start_service'

const HOUR = 3_600_000

test('requests need an access token, and a refusal can be read from other origins', async () => {
  const { ask, signIn } = startService()
  const { accessToken, refreshToken } = await signIn()
  for (const token of [undefined, '', 'made-up', refreshToken]) {
    const { status, code, headers } = await ask('GET users/me.json', { token })
    expect([status, code]).toEqual([401, '001002'])
    expect(headers.get('access-control-allow-origin')).toBe('*')
  }
  expect((await ask('GET users/me.json/', { token: accessToken })).reply).toMatchObject({ firstName: 'Asha' })
})

test('other origins may send a DELETE with a token and a body', async () => {
  const { headers } = await startService().ask('OPTIONS tokens/logout')
  expect(headers.get('access-control-allow-methods')).toContain('DELETE')
  expect(headers.get('access-control-allow-headers')).toBe('authorization,content-type')
})

test.each([
  ['a wrong password', 'example#1', undefined],
  ['an unknown address', 'Example#1', 'nobody@example.com'],
])('%s is refused', async (_, password, email) => {
  const { status, code } = await startService().logIn(password, email)
  expect([status, code]).toEqual([401, '001006'])
})

test('an access token expires; its refresh token brings a new one, again when the answer was lost', async () => {
  const options: AccountOptions = { tokenLife: HOUR }
  const { ask, signIn, refresh } = startService(options)
  const old = await signIn()
  options.now = () => Date.now() + HOUR
  expect((await ask('GET tenants', { token: old.accessToken })).code).toBe('001003')
  await refresh(old.refreshToken)
  const { accessToken } = getJwtPayload((await refresh(old.refreshToken)).reply.token)
  expect((await ask('GET tenants', { token: accessToken })).status).toBe(200)
})

test('signing out ends the session with all its tokens, and no other', async () => {
  const { ask, signIn, refresh } = startService()
  const first = await signIn()
  const other = await signIn()
  const renewed = getJwtPayload((await refresh(first.refreshToken)).reply.token)
  const token = renewed.accessToken
  expect((await ask('DELETE tokens/logout', { token, body: { token } })).status).toBe(204)
  for (const { accessToken, refreshToken } of [first, renewed]) {
    expect((await ask('GET tenants', { token: accessToken })).code).toBe('001002')
    expect((await refresh(refreshToken)).code).toBe('001002')
  }
  expect((await ask('GET tenants', { token: other.accessToken })).status).toBe(200)
})

test('a reset link sets one strong password within a day and ends every session of the user', async () => {
  const mails: Mail[] = []
  const options: AccountOptions = { sendMail: (mail) => mails.push(mail) }
  const { ask, logIn, signIn } = startService(options)
  const asked = (email: string) => ask('PUT users/forgot-password.json', { body: { email } })
  expect(await asked('nobody@example.com')).toEqual(await asked('asha@example.com'))
  expect(mails.map(({ to }) => to)).toEqual(['asha@example.com'])

  const token = mails[0]?.link.replace('https://crm.test/users/setPassword/', '')
  const reset = async (password: string) =>
    (await ask('PUT users/reset-password.json', { body: { token, password } })).code
  const { accessToken } = await signIn()
  const ravi = await signIn('ravi@example.com')
  expect(await reset('abc#12')).toBe('001012')
  options.now = () => Date.now() + 24 * HOUR
  expect(await reset('Changed#2')).toBe('001003')
  options.now = undefined
  expect(await reset('Changed#2')).toBeUndefined()
  expect(await reset('Changed#3')).toBe('001002')

  expect((await logIn('Changed#2')).status).toBe(200)
  expect((await logIn('Example#1')).code).toBe('001006')
  expect((await ask('GET tenants', { token: accessToken })).code).toBe('001002')
  expect((await ask('GET tenants', { token: ravi.accessToken })).status).toBe(200)
})

test('users have different rights', async () => {
  const { ask, signIn } = startService()
  const dealRights = async (email: string) => {
    const { reply } = await ask('GET users/me/permissions', { token: (await signIn(email)).accessToken })
    return reply.find(({ name }: { name: string }) => name === 'deal').action
  }
  expect(await dealRights('asha@example.com')).toMatchObject({ readAll: true, updateAll: true })
  expect(await dealRights('ravi@example.com')).toMatchObject({
    readAll: true,
    update: true,
    updateAll: false,
  })
  expect(await dealRights('lena@example.com')).toMatchObject({ read: false, readAll: false })
})

test('users are found by their first name and by id', async () => {
  const { ask, signIn } = startService()
  const token = (await signIn()).accessToken
  const names = async (typed: string) =>
    (await ask(`GET users/lookup?q=firstName:${typed}`, { token })).reply.content.map(
      ({ name }: { name: string }) => name,
    )
  expect(await names('ra')).toEqual(['Ravi Menon'])
  expect(await names('')).toHaveLength(4)
  expect((await ask('GET users/2', { token })).reply).toMatchObject({ firstName: 'Ravi', lastName: 'Menon' })
  expect((await ask('GET users/5', { token })).status).toBe(404)
})
