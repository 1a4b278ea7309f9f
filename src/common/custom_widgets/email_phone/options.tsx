import { Menu } from '@base-ui/react/menu'
import { useRef, useState } from 'react'
import { useBack } from '../../../core/navigation/back_button'
import { S } from '../../../texts/l10n'
import { OptionsIcon } from '../../res/icons'
import { Icon } from '../icon'
import button from '../ink_well_icon_button.module.css'
import list from '../option_list.module.css'
import styles from './options.module.css'

interface Props {
  onDelete: () => void
  /** Left out where the entry is the primary one. */
  onMarkPrimary?: () => void
}

/** The menu of one entry. */
export function Options({ onDelete, onMarkPrimary }: Props) {
  const [isOpen, setOpen] = useState(false)
  useBack(isOpen, () => setOpen(false))
  const place = useRef<HTMLDivElement>(null)
  return (
    <div ref={place}>
      <Menu.Root open={isOpen} onOpenChange={setOpen} modal={false}>
        <Menu.Trigger aria-label={S.formField_button_options} className={button.button}>
          <Icon shape={OptionsIcon} size={20} />
        </Menu.Trigger>
        <Menu.Portal container={place}>
          <Menu.Positioner align="end" positionMethod="fixed" className={styles.menu}>
            <Menu.Popup className={list.list}>
              <Menu.Item className={list.option} onClick={onDelete}>
                {S.formField_menuItem_delete}
              </Menu.Item>
              {onMarkPrimary && (
                <Menu.Item className={list.option} onClick={onMarkPrimary}>
                  {S.formField_menuItem_markPrimary}
                </Menu.Item>
              )}
            </Menu.Popup>
          </Menu.Positioner>
        </Menu.Portal>
      </Menu.Root>
    </div>
  )
}
