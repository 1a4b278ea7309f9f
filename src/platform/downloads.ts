import { BuildConfig, isPhone } from '../build_config'
import { launchUrl } from './launcher'
import { PATIENCE, patientFetch, readFile } from './patient_fetch'

/** Brings a file to the place where the user looks for downloads, and tells how far it has come, in percent. */
export async function download(
  url: string,
  fileName: string,
  onProgress: (percent: number) => void,
): Promise<void> {
  if (isPhone) await downloadToPhone(url, fileName, onProgress)
  else if (mayAsk(url)) await downloadInPage(url, fileName, onProgress)
  else await launchUrl(url)
  onProgress(100)
}

/** The page may ask nobody but the service. What lies elsewhere is left to the browser, which saves or shows it. */
function mayAsk(url: string): boolean {
  const { origin } = new URL(url, location.href)
  return [location.origin, new URL(BuildConfig.apiOrigin).origin].includes(origin)
}

async function downloadToPhone(url: string, fileName: string, onProgress: (percent: number) => void) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const listening = await Filesystem.addListener('progress', (progress) => {
    if (progress.url === url) onProgress(percentOf(progress.bytes, progress.contentLength))
  })
  // The name comes from whoever sent the file: it must not lead to another folder.
  const path = fileName.replace(/[\\/:*?"<>|]/g, '_')
  try {
    await Filesystem.downloadFile({
      url,
      path,
      directory: Directory.Documents,
      progress: true,
      // Both end a download for which nothing arrives. Android heeds both, an iPhone the first alone.
      connectTimeout: PATIENCE,
      readTimeout: PATIENCE,
    })
  } finally {
    await listening.remove()
  }
}

async function downloadInPage(url: string, fileName: string, onProgress: (percent: number) => void) {
  const file = await patientFetch(url, { cache: 'no-store' }, (reply, keepWaiting) => {
    if (!reply.ok || !reply.body) throw new Error(`Download error: ${reply.status}`)
    const total = Number(reply.headers.get('content-length'))
    return readFile(reply, (received) => {
      keepWaiting()
      onProgress(percentOf(received, total))
    })
  })
  save(file, fileName)
}

function save(file: Blob, fileName: string): void {
  const anchor = document.createElement('a')
  anchor.href = URL.createObjectURL(file)
  anchor.download = fileName
  anchor.click()
  // The browser needs the address until it has begun to save.
  setTimeout(() => URL.revokeObjectURL(anchor.href), 60_000)
}

/** 0 while the size is unknown. The size of a compressed reply is smaller than the file: no more than 100. */
const percentOf = (part: number, total: number) =>
  total ? Math.min(100, Math.round((100 * part) / total)) : 0
