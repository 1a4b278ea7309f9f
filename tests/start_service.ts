/*
 * Creates a service and talks to it directly through its fetch, without the app. The helpers that
 * startService returns share one service, and getRecords reads whole records through an ask that
 * takes no token, so the caller has to supply it beforehand.
 */
import { createService } from '../service/service'
import { getJwtPayload } from '../src/data/session/token_parser'

interface Sent {
  token?: string
  /** Sent as JSON, unless it is a form. */
  body?: object
  headers?: Record<string, string>
}

/** Asks a service of its own, past the app. */
export function startService(options: Parameters<typeof createService>[0] = {}) {
  const service = createService(options)

  async function ask(request: string, { token, body, headers: more }: Sent = {}) {
    const [method, path] = request.split(' ')
    const headers = new Headers(more)
    if (token !== undefined) headers.set('authorization', `Bearer ${token}`)
    // The base ends in a slash, so tenants becomes /v1/tenants; a path with a leading slash would
    // lose the v1.
    const url = new URL(path ?? '', 'https://crm.test/v1/')
    // A form stays as it is, so that Request can set the multipart boundary. Without a body,
    // stringify gives undefined, which a GET needs.
    const content = body instanceof FormData ? body : JSON.stringify(body)
    const response = await service.fetch(new Request(url, { method, headers, body: content }))
    const text = await response.text()
    const isJson = response.headers.get('content-type')?.includes('json')
    const reply = isJson ? JSON.parse(text) : text
    return { status: response.status, headers: response.headers, reply, code: reply?.code }
  }

  const logIn = (password = 'Example#1', email = 'asha@example.com') =>
    ask('PUT users/login', { body: { email, password } })
  return {
    ask,
    fetch: (url: string) => service.fetch(new Request(url)),
    logIn,
    // The undefined keeps the default password while the email may vary.
    signIn: async (email?: string) => getJwtPayload((await logIn(undefined, email)).reply.token),
    refresh: (token: string) => ask(`GET tokens/refresh?refresh-token=${token}&remember-me=true`),
  }
}

type Ask = (request: string, body?: object) => Promise<{ reply: { content: { id: number }[] } }>

/** The records that a list opens with, whole: its rows hold little of them. */
export async function getRecords(ask: Ask, kind: string, size = 1000) {
  // The search takes the singular and the record the plural: search/company, then companies/7.
  const plural = kind === 'company' ? 'companies' : `${kind}s`
  const { content } = (await ask(`POST search/${kind}?size=${size}`, {})).reply
  // biome-ignore lint/suspicious/noExplicitAny: records of every kind
  return Promise.all(content.map(async ({ id }): Promise<any> => (await ask(`GET ${plural}/${id}`)).reply))
}
