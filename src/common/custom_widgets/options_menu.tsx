import { Menu } from '@base-ui/react/menu'
import type { IconNode } from 'lucide'
import { useRef, useState } from 'react'
import { useBack } from '../../core/navigation/back_button'
import { ChosenIcon, OptionsIcon } from '../res/icons'
import { Icon } from './icon'
import button from './ink_well_icon_button.module.css'
import list from './option_list.module.css'
import styles from './options_menu.module.css'

export interface MenuOption {
  text: string
  onChosen: () => void
  /** Given where the options exclude one another: a mark stands at the chosen one. */
  isChosen?: boolean
}

interface Props {
  /** Says what the options are for. */
  label: string
  icon?: IconNode
  options: readonly MenuOption[]
}

/** A button with three dots, and the menu that it opens. */
export function OptionsMenu({ label, icon = OptionsIcon, options }: Props) {
  const [isOpen, setOpen] = useState(false)
  useBack(isOpen, () => setOpen(false))
  const trigger = useRef<HTMLButtonElement>(null)
  return (
    <Menu.Root open={isOpen} onOpenChange={setOpen} modal={false}>
      <Menu.Trigger ref={trigger} aria-label={label} className={button.button}>
        <Icon shape={icon} size={20} />
      </Menu.Trigger>
      {/* Outside of lists, whose next rows would lie over the menu. */}
      <Menu.Portal container={trigger.current?.closest<HTMLElement>('main, [role="dialog"]')}>
        <Menu.Positioner align="end" positionMethod="fixed" className={styles.menu}>
          <Menu.Popup className={list.list}>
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
