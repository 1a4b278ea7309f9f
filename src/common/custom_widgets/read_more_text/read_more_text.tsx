import { useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { S } from '../../../texts/l10n'
import styles from './read_more_text.module.css'

interface Props {
  text: string
  /** For lists, which draw only the rows near the view: how the user has left this text there. */
  wasUnfolded?: boolean
  onFolded?: (isUnfolded: boolean) => void
}

/** A text that is folded to its first lines. The rest is one tap away. */
export function ReadMoreText({ text, wasUnfolded = false, onFolded }: Props) {
  const [isUnfolded, setUnfolded] = useState(wasUnfolded)
  const place = useRef<HTMLParagraphElement>(null)
  const folded = useRef<HTMLSpanElement>(null)
  const [isCut, setCut] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text may be cut, too
  useLayoutEffect(() => {
    const { current } = folded
    if (isUnfolded || !current) return
    // Browsers round both heights.
    const measure = () => setCut(current.scrollHeight > current.clientHeight + 2)
    measure()
    // The phone may be turned.
    const watch = new ResizeObserver(measure)
    watch.observe(current)
    return () => watch.disconnect()
  }, [isUnfolded, text])

  function toggle() {
    onFolded?.(!isUnfolded)
    flushSync(() => setUnfolded(!isUnfolded))
    // The beginning of a long text is far above its end, where the user was.
    if (isUnfolded) place.current?.scrollIntoView({ block: 'nearest' })
  }

  return (
    <p ref={place} className={styles.place}>
      <span ref={folded} className={isUnfolded ? styles.whole : styles.folded}>
        {text}
      </span>
      {(isUnfolded || isCut) && (
        <button type="button" className={styles.link} onClick={toggle}>
          {isUnfolded ? S.readMoreWidget_label_seeLess : S.readMoreWidget_label_readMore}
        </button>
      )}
    </p>
  )
}
