import * as v from 'valibot'
import { int } from '../../core/utils/models'
import { patientUpload } from '../../platform/patient_upload'
import { ConversationsRepository } from '../activities/conversations_repository'
import { encoded } from '../network/base_api_service'
import { SharedFile } from '../network/shared_file'
import type { RecordKind } from '../records/records_repository'
import { Call, type CallRequest } from './call'

export class CallRepository extends ConversationsRepository<Call> {
  constructor() {
    super('call-logs', Call)
  }

  getDetails(id: number, relatedToType: RecordKind): Promise<Call> {
    return this.send('GET', encoded`call-logs/${id}`, { query: { relatedToType }, reply: Call })
  }

  /** Gives the id of the new call, if the reply can be read. */
  save(call: CallRequest): Promise<{ id: number } | undefined> {
    return this.send('POST', 'call-logs', {
      body: call,
      reply: v.object({ id: int }),
      isReplyOptional: true,
    })
  }

  async edit(id: number, call: CallRequest): Promise<void> {
    await this.send('PUT', encoded`call-logs/${id}`, { body: call })
  }

  async delete(id: number): Promise<void> {
    await this.send('DELETE', encoded`call-logs/${id}`)
  }

  async deleteNote(callId: number, noteId: number): Promise<void> {
    await this.send('DELETE', encoded`call-logs/${callId}/notes/${noteId}`)
  }

  /** Takes the place of the call's recording, if it has one. */
  async uploadRecording(callId: number, fileName: string, file: Blob): Promise<void> {
    const body = new FormData()
    body.set('callRecording[fileName]', fileName)
    // From memory: phones don't send some files of online folders from where they lie.
    const data = new Blob([await file.arrayBuffer()], { type: 'application/octet-stream' })
    body.set('callRecording[data]', data, fileName)
    await this.send('PATCH', encoded`call-logs/${callId}`, { body, transport: patientUpload })
  }

  getRecording(callId: number, recordingId: number): Promise<SharedFile> {
    return this.send('GET', encoded`call-logs/${callId}/call-recordings/${recordingId}`, {
      reply: SharedFile,
    })
  }
}
