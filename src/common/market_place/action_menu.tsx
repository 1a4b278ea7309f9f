import { Menu } from '@base-ui/react/menu'
import { useState } from 'react'
import { useBack } from '../../core/navigation/back_button'
import type { Point } from '../../core/utils/long_press'
import type { Action } from '../../data/account/actions_api_service'
import { clearOfBars } from '../custom_widgets/clear_of_bars'
import list from '../custom_widgets/option_list.module.css'
import type { ActionUse } from './action_address'
import { ActionLogo } from './action_logo'
import styles from './action_menu.module.css'
import { useOpenAction } from './open_action'

interface Props {
  actions: readonly Action[]
  record: ActionUse['record']
  point: Point
  /** Has the focus when the menu is closed. */
  row: HTMLElement | null
  onClosed: () => void
}

/** Opens at the pressed point of a row, with the actions of installed apps for its record. */
export function ActionMenu({ actions, record, point, row, onClosed }: Props) {
  const [isOpen, setOpen] = useState(true)
  useBack(isOpen, () => setOpen(false))
  const [container, setContainer] = useState<HTMLElement | null>(null)
  const open = useOpenAction()

  function choose(action: Action) {
    // The clicked item takes the focus once more. The view that opens must find it on the row, to give it back there.
    queueMicrotask(() => {
      row?.focus({ preventScroll: true })
      open(action, { place: 'LISTING_PAGE', record })
    })
  }

  return (
    <div ref={setContainer}>
      <Menu.Root
        open={isOpen}
        onOpenChange={setOpen}
        onOpenChangeComplete={(isStillOpen) => isStillOpen || onClosed()}
      >
        <Menu.Portal container={container}>
          <Menu.Positioner
            anchor={{ getBoundingClientRect: () => new DOMRect(point.x, point.y) }}
            align="start"
            positionMethod="fixed"
            collisionBoundary={clearOfBars()}
            className={styles.menu}
          >
            <Menu.Popup aria-label={record.name} finalFocus={() => row} className={list.list}>
              {actions.map((action) => (
                <Menu.Item
                  key={JSON.stringify(action)}
                  className={`${list.option} ${styles.action}`}
                  onClick={() => choose(action)}
                >
                  <span className={styles.logo}>
                    <ActionLogo action={action} size={30} />
                  </span>
                  {action.name}
                </Menu.Item>
              ))}
            </Menu.Popup>
          </Menu.Positioner>
        </Menu.Portal>
      </Menu.Root>
    </div>
  )
}
