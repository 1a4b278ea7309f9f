import { type Context, Hono } from 'hono'
import { type Account, type Entity, userWith } from '../records/account'
import { refuse } from '../refuse'
import type { SharedFiles, StoredFile } from '../shared_files'
import type { Env } from '../sign_in'
import {
  demandReadable,
  findRelated,
  isSame,
  type Related,
  type RelatedByPhone,
  withTextIds,
} from './conversations'

interface Attachment extends StoredFile {
  id: number
}

/** A text or chat message as it is kept. */
export interface Message extends Entity {
  direction: 'incoming' | 'outgoing'
  /** Missing when only files were sent. */
  content?: string
  sentAt: string
  medium: string
  status: string
  senderNumber: string
  recipientNumber: string
  /** The user who sent or received it. Some are sent by the service itself. */
  ownerId?: number
  relatedTo: readonly RelatedByPhone[]
  attachments: readonly Attachment[]
}

/** The requests for text and chat messages and their files. */
export function messages(account: Account, files: SharedFiles) {
  return new Hono<Env>()
    .post('/messages/search', async (request) =>
      request.json(await findRelated('message', write, request, account)),
    )
    .get(`/messages/${ID}`, (request) => {
      const { message, record } = found(request, request.req.query('relatedToType'))
      const written = write(message, record)
      return request.json({ ...written, relatedTo: withTextIds(written.relatedTo) })
    })
    .get(`/messages/${ID}/attachments/:attachmentId`, (request) => {
      const { attachments } = found(request).message
      const attachmentId = Number(request.req.param('attachmentId'))
      const file =
        attachments.find(({ id }) => id === attachmentId) ?? refuse(404, '404', 'There is no such attachment')
      return request.json({ file_name: file.fileName, url: files.share(file, request) })
    })

  /** The message, and the record of this kind from which the user reads it. */
  function found(request: Context<Env>, entity?: string) {
    const message = account.find('message', Number(request.req.param('id'))) as Message | undefined
    const records = message?.relatedTo.filter((one) => !entity || one.entity === entity)
    if (!message || !records?.length) return refuse(404, '404', 'There is no such message')
    return { message, record: demandReadable('message', records, request, account) }
  }

  /** Names the record first from which the message is read. */
  function write({ ownerId, relatedTo, attachments, ...message }: Message, record: Related) {
    const isOther = (one: Related) => Number(!isSame(one, record))
    return {
      ...message,
      owner: ownerId && userWith(ownerId, account),
      relatedTo: relatedTo.toSorted((one, other) => isOther(one) - isOther(other)),
      attachments: attachments.map(({ id, fileName, content }) => ({ id, fileName, size: content.size })),
    }
  }
}

const ID = ':id{[0-9]+}'
