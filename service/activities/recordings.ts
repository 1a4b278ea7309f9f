import type { Context } from 'hono'
import * as v from 'valibot'
import { refuse } from '../refuse'
import type { SharedFiles, StoredFile } from '../shared_files'

/** The sound of a call. Another upload brings a new one, with a new id. */
export interface Recording extends StoredFile {
  id: number
}

const Upload = v.object({
  'callRecording[fileName]': v.pipe(v.string(), v.nonEmpty()),
  'callRecording[data]': v.pipe(v.instance(Blob), v.mimeType(['application/octet-stream'])),
})

export async function uploadedFile(request: Context): Promise<StoredFile> {
  const { success, output } = v.safeParse(Upload, await request.req.parseBody().catch(() => undefined))
  if (!success)
    return refuse(400, '000001', 'The recording is missing, or its name, or it is not sent as bytes')
  const fileName = output['callRecording[fileName]']
  const data = output['callRecording[data]']
  return { fileName, content: data.slice(0, data.size, typeOf(fileName)) }
}

export const writeRecording = (recording: Recording, files: SharedFiles, request: Context) => ({
  id: recording.id,
  fileName: recording.fileName,
  url: files.share(recording, request),
  fileSize: recording.content.size,
})

/** Recordings come as mere bytes. Whatever is no sound by its name is served as bytes, too. */
const typeOf = (fileName: string) => TYPES.get(fileName.split('.').at(-1)?.toLowerCase())

const TYPES = new Map<string | undefined, string>([
  ['3gp', 'audio/3gpp'],
  ['aac', 'audio/aac'],
  ['amr', 'audio/amr'],
  ['flac', 'audio/flac'],
  ['m4a', 'audio/mp4'],
  ['mp3', 'audio/mpeg'],
  ['mp4', 'audio/mp4'],
  ['ogg', 'audio/ogg'],
  ['opus', 'audio/ogg'],
  ['wav', 'audio/wav'],
  ['webm', 'audio/webm'],
])
