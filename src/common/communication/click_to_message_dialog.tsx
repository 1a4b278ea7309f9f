import { useState } from 'react'
import { useBloc } from '../../core/bloc/provide'
import { useRoute } from '../../core/navigation/navigator'
import { toActionType } from '../../data/account/actions_api_service'
import type { RecordReference } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { ActionsBloc } from '../blocs/actions_bloc'
import { Button } from '../custom_widgets/button'
import { TitledDialog } from '../custom_widgets/titled_dialog'
import { MarketPlaceActionsMedium } from '../market_place/market_place_actions_medium'
import { useOpenAction } from '../market_place/open_action'
import styles from './communication.module.css'
import { withStandardAction } from './standard_action'

interface Props {
  record: RecordReference
  /** Called when the user chooses the phone's own way of writing. */
  onStandardChosen: () => void
}

/** Lets the user choose whether to write by an installed app or by the phone itself, which can't write to a deal. */
export function ClickToMessageDialog({ record, onStandardChosen }: Props) {
  const route = useRoute()
  const open = useOpenAction()
  const installed = useBloc(ActionsBloc).getEntityAction(record.kind)?.MESSAGING_ACTION ?? []
  const [actions] = useState(() =>
    record.kind === 'deal'
      ? installed
      : withStandardAction(installed, S.clickToMessageDialog_action_standard),
  )
  const [action, setAction] = useState(actions[0])

  function compose() {
    route.close()
    if (!action) return
    if (toActionType(action) === 'standard') onStandardChosen()
    else open(action, { place: 'MESSAGING_ACTION', record })
  }

  return (
    <TitledDialog title={S.clickToMessageDialog_title_message}>
      <div className={styles.form}>
        <MarketPlaceActionsMedium actions={actions} selected={action} onSelected={setAction} />
        <Button label={S.clickToMessageDialog_button_composeMessage} onPressed={compose} />
      </div>
    </TitledDialog>
  )
}
