/*
 * Checks how the service answers requests for messages, their files and e-mail threads, without a
 * page. signIn gets a token for a user and returns helpers that send it along: search keeps the
 * whole answer for tests that look at the status, while found goes on to the records in it. Each
 * call starts a service of its own unless one is passed in, which is how several users come to
 * share the same data.
 */
import { expect, test } from 'vitest'
import { relatedToRule } from '../src/data/activities/related_to_rule'
import type { RecordKind } from '../src/data/records/records_repository'
import { getRecords, startService } from './start_service'

// biome-ignore lint/suspicious/noExplicitAny: replies are read as they come
type Json = Record<string, any>
type Paths = 'messages' | 'email-threads'

/** Asks as one of the account's users. */
async function signIn(name = 'asha', service = startService()) {
  const { accessToken: token } = await service.signIn(`${name}@example.com`)
  const ask = (request: string, body?: object) => service.ask(request, { token, body })
  // The default size is meant to bring a whole conversation in one page; tests of paging pass
  // their own query.
  const search = (path: Paths, kind: RecordKind, id: number, query = 'size=1000&page=1') =>
    ask(`POST ${path}/search?${query}`, {
      jsonRule: { condition: 'AND', rules: [relatedToRule(kind, id)] },
    })
  const list = (kind: RecordKind): Promise<Json[]> => getRecords(ask, kind, 10)
  const found = async (path: Paths, kind: RecordKind, id: number): Promise<Json[]> =>
    (await search(path, kind, id)).reply.content
  return { ask, search, list, found, service }
}

test.each(['messages', 'email-threads'] as const)('%s come page by page, the newest first', async (path) => {
  const { search, list, found } = await signIn()
  const [lead] = await list('lead')
  const all = await found(path, 'lead', lead?.id)
  // More than ten, so that the pages of ten below are at least two.
  expect(all.length).toBeGreaterThan(10)
  const times = all.map(({ sentAt }) => Date.parse(sentAt))
  expect(times).toEqual(times.toSorted((one, other) => other - one))
  const pages: Json[] = []
  // Before the first request there is no page to ask, so the loop always runs once; after that the
  // flag of the latest page ends it.
  for (let no = 1; !pages.at(-1)?.last; no++)
    pages.push((await search(path, 'lead', lead?.id, `size=10&page=${no}`)).reply)
  // Equal to the full list in order, so no message is lost or repeated where two pages meet.
  expect(pages.flatMap(({ content }) => content)).toEqual(all)
  expect(pages.map(({ page }) => page)).toEqual(pages.map((_, index) => ({ no: index + 1, size: 10 })))
})

test('a message names the record first from which it is read, and its sender among the others', async () => {
  const { ask, list, found } = await signIn()
  const [deal] = await list('deal')
  const messages = await found('messages', 'deal', deal?.id)
  const incoming = messages.find(({ direction }) => direction === 'incoming') as Json
  const [first, ...others] = incoming.relatedTo
  expect(first).toMatchObject({ id: deal?.id, entity: 'deal', name: deal?.name })
  const contact = others.find(({ entity }: Json) => entity === 'contact')
  // The sender is recognised by the number, and must also be one of the contacts of the deal.
  expect(contact.phoneNumber).toBe(incoming.senderNumber)
  expect(deal?.associatedContacts).toContainEqual({ id: contact.id, name: contact.name })

  const read = (kind: string) => ask(`GET messages/${incoming.id}?relatedToType=${kind}`)
  // Ids are numbers in the list but texts when a single message is read; all else has to be equal.
  const withTextIds = (relatedTo: Json[]) => relatedTo.map((one) => ({ ...one, id: `${one.id}` }))
  expect((await read('deal')).reply).toEqual({ ...incoming, relatedTo: withTextIds(incoming.relatedTo) })
  // The message belongs to the deal, so asking for it by way of a lead finds nothing.
  expect((await read('lead')).status).toBe(404)
  const row = (await found('messages', 'contact', contact.id)).find(({ id }) => id === incoming.id) as Json
  // The same message, read from the contact's side, now puts the contact first.
  expect(row.relatedTo[0]).toEqual(contact)
  expect((await read('contact')).reply.relatedTo).toEqual(withTextIds(row.relatedTo))
})

test('files are served whole to other pages, without a token, until their address runs out', async () => {
  let time = Date.now()
  // The service reads the clock through this function, so raising time later makes it pass without
  // waiting.
  const { ask, list, found, service } = await signIn('asha', startService({ now: () => time }))
  const [lead] = await list('lead')
  const withFiles = (await found('messages', 'lead', lead?.id)).filter(
    ({ attachments }) => attachments.length,
  )
  const endings = new Set<string>()
  for (const { id, attachments } of withFiles)
    for (const { id: attachmentId, fileName, size } of attachments) {
      const { reply } = await ask(`GET messages/${id}/attachments/${attachmentId}`)
      expect(reply).toEqual({ file_name: fileName, url: expect.stringContaining('https://crm.test/') })
      // Goes through the service itself instead of the user's ask, so no token is sent: the
      // address alone must be enough.
      const { headers, ...response } = await service.ask(`GET ${reply.url}`)
      expect([response.status, headers.get('access-control-allow-origin')]).toEqual([200, '*'])
      const file = await (await service.fetch(reply.url)).blob()
      expect([Number(headers.get('content-length')), file.size], fileName).toEqual([size, size])
      // Rejects if the bytes are no real image, which fails the test; decoding does the same for
      // sound below.
      if (file.type.startsWith('image/')) await createImageBitmap(file)
      if (file.type.startsWith('audio/'))
        await new OfflineAudioContext(1, 1, 8000).decodeAudioData(await file.arrayBuffer())
      // A name without a dot comes out whole, which is how README gets into the list.
      endings.add(fileName.split('.').at(-1))
    }
  expect([...endings].toSorted()).toEqual(
    ['README', 'gif', 'jpeg', 'jpg', 'mp3', 'mp4', 'pdf', 'png', 'txt'].toSorted(),
  )

  const [one, other] = withFiles as [Json, Json]
  const { url } = (await ask(`GET messages/${one.id}/attachments/${one.attachments[0].id}`)).reply
  time += 11 * 60_000
  expect((await service.fetch(url)).status).toBe(404)
  // A file is found only under its own message: the first path pairs one message with the file of
  // another. The other two use ids that do not exist.
  for (const path of [`${one.id}/attachments/${other.attachments[0].id}`, `1/attachments/1`, '1'])
    expect((await ask(`GET messages/${path}`)).status, path).toBe(404)
})

test('messages are for those who may text, threads for those who may write e-mails', async () => {
  const asha = await signIn()
  // All three sign in to one service, so an id that Asha finds means the same record for the
  // others.
  const users = { asha, lena: await signIn('lena', asha.service), mina: await signIn('mina', asha.service) }
  const [[lead], [deal], [lenas]] = [
    await asha.list('lead'),
    await asha.list('deal'),
    await users.lena.list('lead'),
  ]
  // Lena may write e-mails but not text, so her own lead gives 403 for messages and 200 for
  // threads, while Asha's lead is closed to her. Mina may do neither. A lead that does not exist
  // gives 404.
  const cases = [
    ['asha', 'messages', 'lead', lead, 200],
    ['asha', 'messages', 'lead', { id: 1 }, 404],
    ['lena', 'messages', 'lead', lenas, 403],
    ['lena', 'email-threads', 'lead', lenas, 200],
    ['lena', 'email-threads', 'lead', lead, 403],
    ['mina', 'messages', 'deal', deal, 403],
    ['mina', 'email-threads', 'deal', deal, 403],
  ] as const
  for (const [user, path, kind, record, status] of cases) {
    const reply = await users[user].search(path, kind, record?.id)
    // A soft check goes on after a failure, so one run reports each row that is wrong.
    expect.soft(reply.status, `${user}: ${path} of a ${kind}`).toBe(status)
  }
  const [message] = await asha.found('messages', 'deal', deal?.id)
  const { attachments, id } = message as Json
  expect(await users.mina.ask(`GET messages/${id}?relatedToType=deal`)).toMatchObject({
    status: 403,
    reply: { message: 'You may not read the messages of this deal' },
  })
  // The files of a message need the same right as the message.
  expect((await users.mina.ask(`GET messages/${id}/attachments/${attachments[0].id}`)).status).toBe(403)
  // A search has to name a record; without a rule it is refused as malformed rather than answered
  // with all messages.
  expect((await asha.ask('POST messages/search', { jsonRule: null })).status).toBe(400)
})

test('the lists open with records that have conversations in both directions', async () => {
  const { list, found } = await signIn()
  for (const kind of ['lead', 'contact', 'deal'] as const)
    for (const { id, name, lastName } of await list(kind)) {
      const messages = await found('messages', kind, id)
      const directions = new Set(messages.map(({ direction }) => direction))
      expect(directions, name ?? lastName).toEqual(new Set(['incoming', 'outgoing']))
      // The length gets through only if there is content, so the newest message must have both a
      // text and a file.
      expect(messages[0]?.content && messages[0].attachments.length, name ?? lastName).toBeGreaterThan(0)
      const threads = await found('email-threads', kind, id)
      expect(new Set(threads.map(({ read }) => read)), name ?? lastName).toEqual(new Set([true, false]))
    }
})

test('a conversation can be as long as needed', async () => {
  const { list, found } = await signIn('asha', startService({ messages: 1000 }))
  const [lead] = await list('lead')
  // found asks for one page of 1000, which is just large enough to show this.
  expect((await found('messages', 'lead', lead?.id)).length).toBeGreaterThanOrEqual(1000)
})
