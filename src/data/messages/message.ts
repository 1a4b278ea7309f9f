import * as v from 'valibot'
import { int, intOrZero, listOf, maybe, text } from '../../core/utils/models'
import { type EntityType, toEntityType } from '../records/entity_type'
import { IdStore } from '../records/record_values'

/** A file that was sent with a message. */
export type Attachment = v.InferOutput<typeof Attachment>
const Attachment = v.object({
  id: int,
  /** In bytes. */
  size: intOrZero,
  fileName: maybe(v.string()),
})

/** A text or chat message as the service sends it, in lists and alone. */
export type Message = v.InferOutput<typeof Message>
export const Message = v.object({
  id: int,
  direction: text,
  content: text,
  sentAt: maybe(v.string()),
  /** The way that it went, such as SMS. */
  medium: text,
  status: text,
  senderNumber: text,
  recipientNumber: text,
  /** The user who sent or received it. */
  owner: maybe(IdStore),
  relatedTo: listOf(v.object({ id: maybe(int), name: text, entity: text, phoneNumber: maybe(v.string()) })),
  attachments: listOf(Attachment),
})

/**
 * The name of who sent a message that is shown on the page of a record of this kind. A lead or contact has sent it itself, a
 * deal has several contacts.
 */
export function getSender(message: Message, kind: EntityType): string {
  const { direction, owner, relatedTo, senderNumber } = message
  if (direction === 'outgoing') return owner?.name ?? ''
  const isSender =
    kind === 'deal'
      ? (one: Message['relatedTo'][number]) =>
          toEntityType(one.entity) === 'contact' && one.phoneNumber === senderNumber
      : () => true
  return relatedTo.find(isSender)?.name ?? ''
}
