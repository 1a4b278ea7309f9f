import { type ReactNode, type TouchEvent, useState } from 'react'
import { useRoute } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { CloseIcon } from '../res/icons'
import styles from './bottom_sheet.module.css'
import { InkWellIconButton } from './ink_well_icon_button'

interface Props {
  title: ReactNode
  /** Takes no more height than its content needs. */
  isLow?: boolean
  children: ReactNode
}

/** The look of a route that comes up as a sheet: its title with a close button, and the content below. */
export function BottomSheet({ title, isLow, children }: Props) {
  const route = useRoute()
  const { distance, handle } = useDragDown(() => route.close())
  return (
    <div
      className={styles.sheet}
      data-fitting={isLow}
      style={distance ? { translate: `0 ${distance}px`, transition: 'none' } : undefined}
    >
      <header {...handle}>
        <h2 id={route.titleId}>{title}</h2>
        <InkWellIconButton icon={CloseIcon} label={S.app_button_close} onTap={() => route.close()} />
      </header>
      {children}
    </div>
  )
}

const MIN_PX = 100

/** Follows a finger that pulls the handle down; let go soon, it comes back. */
function useDragDown(onDraggedAway: () => void) {
  const [start, setStart] = useState(0)
  const [distance, setDistance] = useState(0)
  const heightOf = ({ touches }: TouchEvent) => touches[0]?.clientY ?? 0
  const handle = {
    onTouchStart: (event: TouchEvent) => setStart(heightOf(event)),
    onTouchMove: (event: TouchEvent) => setDistance(Math.max(0, heightOf(event) - start)),
    onTouchEnd() {
      setDistance(0)
      if (distance > MIN_PX) onDraggedAway()
    },
    onTouchCancel: () => setDistance(0),
  }
  return { distance, handle }
}
