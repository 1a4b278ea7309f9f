import { Menu } from '@base-ui/react/menu'
import type { IconNode } from 'lucide'
import { type RefObject, useRef, useState } from 'react'
import { useBack } from '../../core/navigation/back_button'
import { ChosenIcon, OptionsIcon } from '../res/icons'
import { clearOfBars } from './clear_of_bars'
import { Icon } from './icon'
import button from './ink_well_icon_button.module.css'
import list from './option_list.module.css'
import styles from './options_menu.module.css'

interface MenuOption {
  text: string
  onChosen: () => void
  /** Given where the options exclude one another: a mark stands at the chosen one. */
  isChosen?: boolean
  /** False where the user may not do this, or not now. */
  isOffered?: boolean
}

interface Props {
  /** Says what the options are for. */
  label: string
  icon?: IconNode
  options: readonly MenuOption[]
}

/** A button with three dots, and the menu that it opens. Without any option to offer, there is no button. */
export function OptionsMenu({ options, ...props }: Props) {
  const offered = options.filter(({ isOffered = true }) => isOffered)
  return offered.length > 0 && <MenuButton {...props} options={offered} />
}

/** A list may have hundreds of these buttons: a menu is made only when its button is tapped. */
function MenuButton({ label, icon = OptionsIcon, options }: Props) {
  const [isThere, setThere] = useState(false)
  const opener = useRef<HTMLButtonElement>(null)
  return (
    <>
      <button
        ref={opener}
        type="button"
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={isThere}
        className={button.button}
        onClick={() => setThere(true)}
      >
        <Icon shape={icon} size={20} />
      </button>
      {isThere && <OpenMenu opener={opener} options={options} onClosed={() => setThere(false)} />}
    </>
  )
}

interface OpenProps {
  opener: RefObject<HTMLButtonElement | null>
  options: readonly MenuOption[]
  onClosed: () => void
}

function OpenMenu({ opener, options, onClosed }: OpenProps) {
  const [isOpen, setOpen] = useState(true)
  useBack(isOpen, () => setOpen(false))
  return (
    <Menu.Root
      open={isOpen}
      onOpenChange={setOpen}
      onOpenChangeComplete={(isStillOpen) => isStillOpen || onClosed()}
    >
      {/* Outside of lists, whose next rows would lie over the menu. */}
      <Menu.Portal container={opener.current?.closest<HTMLElement>('main, [role="dialog"]')}>
        <Menu.Positioner
          anchor={opener}
          align="end"
          positionMethod="fixed"
          collisionBoundary={clearOfBars()}
          className={styles.menu}
        >
          <Menu.Popup finalFocus={opener} className={list.list}>
            {options.map(({ text, onChosen, isChosen }) => (
              <Menu.Item
                key={text}
                {...(isChosen !== undefined && { role: 'menuitemradio', 'aria-checked': isChosen })}
                className={`${list.option} ${styles.option}`}
                onClick={onChosen}
              >
                {isChosen !== undefined && (
                  <span className={styles.mark}>{isChosen && <Icon shape={ChosenIcon} size={20} />}</span>
                )}
                {text}
              </Menu.Item>
            ))}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  )
}
