import * as v from 'valibot'
import { flagOrTrue, int, intOrZero, listOf, maybe, text } from '../../core/utils/models'
import { ConversationsRepository } from '../activities/conversations_repository'
import { isSameReference } from '../records/entity_type'

/** Who has sent or received an e-mail. */
export type Correspondent = v.InferOutput<typeof Correspondent>
const Correspondent = v.object({ id: maybe(int), entity: text, name: text, email: text })

/** A thread of e-mails, by its newest one. */
export type EmailThread = v.InferOutput<typeof EmailThread>
const EmailThread = v.object({
  id: int,
  subject: text,
  /** HTML as it was received: `EmailBody` can show it. */
  body: maybe(v.string()),
  sentAt: maybe(v.string()),
  read: flagOrTrue,
  /** How many e-mails the thread has. */
  count: intOrZero,
  attachmentCount: intOrZero,
  from: v.optional(Correspondent, {}),
  to: listOf(Correspondent),
})

export class EmailRepository extends ConversationsRepository<EmailThread> {
  constructor() {
    super('email-threads', EmailThread)
  }
}

export const isUser = (person: Correspondent, userId?: number): boolean =>
  isSameReference(person, { entity: 'user', id: userId })
