import { Combobox } from '@base-ui/react/combobox'
import type { ReactNode, RefObject } from 'react'
import styles from './option_list.module.css'

interface Props {
  /** Stands in the line whose text is searched for. */
  field: RefObject<HTMLElement | null>
  children: ReactNode
}

/** The options found for a typed text, in a list below the line, or above it where there is more room. */
export function OptionList({ field, children }: Props) {
  return (
    <Combobox.Portal container={field}>
      <Combobox.Positioner
        anchor={() => field.current?.parentElement ?? null}
        positionMethod="fixed"
        sideOffset={5}
        className={styles.place}
      >
        <Combobox.Popup className={styles.list}>{children}</Combobox.Popup>
      </Combobox.Positioner>
    </Combobox.Portal>
  )
}
