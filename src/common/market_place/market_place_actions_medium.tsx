import { useId } from 'react'
import type { Action } from '../../data/account/actions_api_service'
import { S } from '../../texts/l10n'
import { ActionLogo } from './action_logo'
import styles from './market_place_actions_medium.module.css'

interface Props {
  actions: readonly Action[]
  selected?: Action
  onSelected: (action: Action) => void
}

/** Chooses how to call or to write: with an installed app, or as the phone does it. */
export function MarketPlaceActionsMedium({ actions, selected, onSelected }: Props) {
  const name = useId()
  return (
    <fieldset className={styles.choice}>
      <legend>{S.marketPlaceActions_label_selectMedium}</legend>
      {actions.map((action, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the list stays as it is
        <label key={index}>
          <input type="radio" name={name} checked={action === selected} onChange={() => onSelected(action)} />
          <ActionLogo action={action} size={24} />
          {action.name}
        </label>
      ))}
    </fieldset>
  )
}
