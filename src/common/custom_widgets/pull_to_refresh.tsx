import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { showFailure } from '../common_error_handler'
import { CircularProgress } from './circular_progress'
import styles from './pull_to_refresh.module.css'

interface Props {
  /** What is pulled down, from its very top. */
  scroller: RefObject<HTMLElement | null>
  refresh: () => Promise<unknown>
}

const MIN_PX = 64

/** Lets the user refresh a list by pulling it down, and tells when that fails. */
export function PullToRefresh({ scroller, refresh }: Props) {
  const [distance, setDistance] = useState(0)
  const [isRefreshing, setRefreshing] = useState(false)
  const release = useEffectEvent(async (pulled: number) => {
    setDistance(0)
    if (pulled < MIN_PX || isRefreshing) return
    setRefreshing(true)
    await refresh().catch(showFailure)
    setRefreshing(false)
  })

  useEffect(() => {
    const list = scroller.current
    const watch = new AbortController()
    const options = { signal: watch.signal, passive: true }
    let start: number | undefined
    let pulled = 0
    list?.addEventListener(
      'touchstart',
      ({ touches }) => {
        start = list.scrollTop <= 0 ? touches[0]?.clientY : undefined
      },
      options,
    )
    list?.addEventListener(
      'touchmove',
      ({ touches }) => {
        if (start === undefined) return
        // The list follows the finger half as far, as if it were heavy.
        pulled = Math.min(MIN_PX + 16, Math.max(0, ((touches[0]?.clientY ?? start) - start) / 2))
        setDistance(pulled)
      },
      options,
    )
    for (const end of ['touchend', 'touchcancel'])
      list?.addEventListener(
        end,
        () => {
          if (pulled) release(end === 'touchend' ? pulled : 0)
          pulled = 0
        },
        options,
      )
    return () => watch.abort()
  }, [scroller])

  const isShown = isRefreshing || distance > 0
  return (
    <div
      className={styles.sign}
      data-shown={isShown}
      style={{ translate: `0 ${isRefreshing ? MIN_PX : distance}px` }}
    >
      {isShown && <CircularProgress size={24} />}
    </div>
  )
}
