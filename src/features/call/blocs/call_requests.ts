import type { UserBloc } from '../../../common/blocs/user_bloc'
import { FormerRecords, getUserId } from '../../../common/form/record_requests'
import { isUnanswered, lookPatiently } from '../../../common/form/save_entity_bloc'
import { getJsonRule } from '../../../common/listing/json_rules'
import { FIRST_PAUSE } from '../../../core/bloc/request_bloc'
import { toDateTime } from '../../../core/utils/dates'
import { relatedToRule } from '../../../data/activities/related_to_rule'
import type { Call, CallRequest } from '../../../data/calls/call'
import { CallRepository } from '../../../data/calls/call_repository'
import { NoConnectionException } from '../../../data/network/exceptions'
import { type CallDraft, writeCall } from './call_draft'
import type { CallFormBloc } from './call_form_bloc'

export interface SavedCall {
  id: number
  /** The call is there, but its recording could not be sent. */
  isWithoutRecording?: boolean
}

/** Saves a call, then its recording, and finds a new call again when its save got no answer. */
export function requestsOf(form: CallFormBloc, user: UserBloc) {
  const repository = new CallRepository()
  const { people, record } = form
  const write = (draft: CallDraft) => writeCall(draft, people.record.getReference(), form.call)

  async function edit(id: number, draft: CallDraft): Promise<SavedCall> {
    await repository.edit(id, { ...write(draft), id })
    return { id }
  }

  /** A second upload only replaces the first: one that got no answer is tried again. */
  async function follow({ id }: SavedCall, { recording }: CallDraft): Promise<SavedCall> {
    if (!recording?.file) return { id }
    const { file, fileName } = recording
    for (let triesLeft = 2; ; triesLeft--) {
      try {
        await repository.uploadRecording(id, fileName, file)
        return { id }
      } catch (error) {
        if (!triesLeft || !isLost(error)) return { id, isWithoutRecording: true }
        await new Promise((resolve) => setTimeout(resolve, FIRST_PAUSE))
      }
    }
  }

  const { id } = record
  if (id !== undefined) return { save: (draft: CallDraft) => edit(id, draft), follow }

  const jsonRule = getJsonRule([relatedToRule(people.record.kind, people.record.id)], '')
  const getCalls = (page = 1) => repository.search({ jsonRule, page, size: 100 })
  const former = new FormerRecords(async () => (await getCalls()).content)

  async function find(draft: CallDraft): Promise<number | undefined> {
    const sent = write(draft)
    const userId = await getUserId(user)
    for (let page = 1; ; page++) {
      const { content, last } = await getCalls(page)
      const found = content.find(
        (call) =>
          !former.has(call.id) && [undefined, userId].includes(call.createdBy?.id) && isSame(call, sent),
      )
      // The latest calls come first: behind earlier ones, there is none that began with this one.
      const isPast = content.some((call) => secondOf(call) < secondOf(sent))
      if (found || last || isPast) return found?.id
    }
  }

  async function save(draft: CallDraft): Promise<SavedCall> {
    await former.know()
    const saved = await repository.save(write(draft))
    const id = saved?.id ?? (await lookPatiently(() => find(draft)))
    if (id === undefined) throw new NoConnectionException()
    return { id }
  }

  return { save, follow, recovery: { prepare: () => former.ask(), find, edit } }
}

/** The connection broke, whether the request had left or not. */
const isLost = (error: unknown) => error instanceof NoConnectionException || isUnanswered(error)

const isSame = (call: Call, sent: CallRequest) =>
  call.outcome === sent.outcome &&
  call.callType === sent.callType &&
  call.phoneNumber === sent.phoneNumber &&
  secondOf(call) === secondOf(sent) &&
  (call.duration ?? 0) === Number(sent.duration ?? 0)

const secondOf = ({ startTime }: Pick<Call, 'startTime'>) =>
  Math.floor((toDateTime(startTime)?.epochMilliseconds ?? Number.NaN) / 1000)
