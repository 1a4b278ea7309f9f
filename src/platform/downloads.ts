import { isPhone } from './is_phone'

/** Brings a file to the place where the user looks for downloads, and tells how far it has come, in percent. */
export async function download(
  url: string,
  fileName: string,
  onProgress: (percent: number) => void,
): Promise<void> {
  await (isPhone ? downloadToPhone : downloadInBrowser)(url, fileName, onProgress)
  onProgress(100)
}

async function downloadToPhone(url: string, path: string, onProgress: (percent: number) => void) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const listening = await Filesystem.addListener('progress', (progress) => {
    if (progress.url === url) onProgress(percentOf(progress.bytes, progress.contentLength))
  })
  try {
    await Filesystem.downloadFile({ url, path, directory: Directory.Documents, progress: true })
  } finally {
    await listening.remove()
  }
}

async function downloadInBrowser(url: string, fileName: string, onProgress: (percent: number) => void) {
  const reply = await fetch(url, { referrerPolicy: 'no-referrer' })
  if (!reply.ok || !reply.body) throw new Error(`Download error: ${reply.status}`)
  const total = Number(reply.headers.get('content-length'))
  let received = 0
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, stream) {
      received += chunk.length
      onProgress(percentOf(received, total))
      stream.enqueue(chunk)
    },
  })
  save(await new Response(reply.body.pipeThrough(counter)).blob(), fileName)
}

function save(file: Blob, fileName: string): void {
  const anchor = document.createElement('a')
  anchor.href = URL.createObjectURL(file)
  anchor.download = fileName
  anchor.click()
  // The browser needs the address until it has begun to save.
  setTimeout(() => URL.revokeObjectURL(anchor.href), 60_000)
}

const percentOf = (part: number, total: number) => (total ? Math.round((100 * part) / total) : 0)
