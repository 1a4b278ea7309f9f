import { type SyntheticEvent, useEffect, useRef, useState } from 'react'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Late } from '../../../common/custom_widgets/late'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { NoConnectionException } from '../../../data/network/exceptions'
import { launchBrowser, launchMailApp } from '../../../platform/launcher'
import { PATIENCE } from '../../../platform/patient_fetch'
import { showEmail } from '../data/clean_email'
import styles from './email_body.module.css'
import emptyPage from './empty_page.htm?url&no-inline'

interface Props {
  html: string
  subject: string
}

/**
 * Shows HTML from outside, as nothing else in the app does. It is cleaned, and stands in a frame in which no script runs:
 * each holds if the other has a hole. Pictures are loaded as soon as this is drawn.
 */
export function EmailBody({ html, subject }: Props) {
  const [height, setHeight] = useState(0)
  const [hasFailed, setFailed] = useState(false)
  const isLoading = !height && !hasFailed
  const watch = useRef<ResizeObserver>(null)
  useEffect(() => () => watch.current?.disconnect(), [])
  useEffect(() => {
    if (!isLoading) return
    const patience = setTimeout(() => setFailed(true), PATIENCE)
    return () => clearTimeout(patience)
  }, [isLoading])

  function show({ currentTarget: frame }: SyntheticEvent<HTMLIFrameElement>) {
    const { contentWindow, contentDocument: page } = frame
    // Another page, such as that of an error, has another policy.
    if (!contentWindow || page?.documentElement.dataset.page !== 'email') return setFailed(true)
    showEmail(html, contentWindow as Window & typeof globalThis)
    page.addEventListener('click', openLink)
    // Pictures come late, and may reach out of what stands around them. Safari calls no listener in such a frame, but this.
    watch.current = new ResizeObserver(() => setHeight(measure(frame, page.documentElement)))
    for (const part of [page.documentElement, ...page.images]) watch.current.observe(part)
  }

  if (hasFailed) return <LoadAgain error={new NoConnectionException()} onPressed={() => setFailed(false)} />
  return (
    <>
      {isLoading && (
        <Late>
          <CircularProgress />
        </Late>
      )}
      <div className={styles.body} style={{ height }}>
        <iframe
          title={subject}
          // In Safari, where `openLink` isn't called, a link opens a tab of its own, outside this sandbox.
          sandbox="allow-same-origin allow-popups allow-popups-to-escape-sandbox"
          referrerPolicy="no-referrer"
          src={emptyPage}
          onLoad={show}
        />
      </div>
    </>
  )
}

function openLink(event: MouseEvent): void {
  const link = (event.target as Element).closest<HTMLAnchorElement>('[href]')
  if (!link) return
  event.preventDefault()
  if (link.protocol === 'mailto:') launchMailApp(decodeURIComponent(link.pathname))
  else launchBrowser(link.href)
}

/** How high the frame must be for its content, with the bar for scrolling sideways. */
function measure(frame: HTMLIFrameElement, content: HTMLElement): number {
  // Content is never lower than its frame. The place of the frame keeps its height, and the page its position.
  frame.style.height = '50px'
  const height = content.scrollHeight + frame.offsetHeight - content.clientHeight
  frame.style.height = ''
  return height
}
