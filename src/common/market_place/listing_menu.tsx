import { type ReactNode, type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { useBloc } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { listenToLongPress, type Point } from '../../core/utils/long_press'
import { ActionsBloc } from '../blocs/actions_bloc'
import type { ActionUse } from './action_address'

interface Props {
  scroller: RefObject<HTMLElement | null>
  /** The record whose row was pressed. */
  findRecord: (target: Element) => ActionUse['record'] | undefined
}

const loadMenu = () => import('./action_menu')

/** Opens a menu with the actions of installed apps on a long press of a row, a right click or the menu key. */
export function ListingMenu({ scroller, findRecord }: Props) {
  const bloc = useBloc(ActionsBloc)
  const [menu, setMenu] = useState<ReactNode>()

  const press = useEffectEvent((target: Element, point: Point) => {
    const record = findRecord(target)
    const actions = record && bloc.getEntityAction(record.kind)?.LISTING_PAGE
    if (!record || !actions?.length) return false
    navigator.load(loadMenu).then((code) => {
      if (!code) return
      const row = target.closest('button')
      const onClosed = () => setMenu(undefined)
      setMenu(<code.ActionMenu {...{ actions, record, point, row, onClosed }} />)
    })
    return true
  })
  useEffect(() => {
    if (scroller.current) return listenToLongPress(scroller.current, press)
  }, [scroller])
  return menu
}
