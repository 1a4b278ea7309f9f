import { useState } from 'react'
import { useBloc } from '../../core/bloc/provide'
import { useRoute } from '../../core/navigation/navigator'
import { toActionType } from '../../data/account/actions_api_service'
import { dialledTextOf, spacedTextOf } from '../../data/records/phone_texts'
import type { FieldListValueItem } from '../../data/records/record_values'
import type { RecordReference } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { ActionsBloc } from '../blocs/actions_bloc'
import { Button } from '../custom_widgets/button'
import { AppDropDown } from '../custom_widgets/fields/app_drop_down'
import { TitledDialog } from '../custom_widgets/titled_dialog'
import { MarketPlaceActionsMedium } from '../market_place/market_place_actions_medium'
import { useOpenAction } from '../market_place/open_action'
import styles from './communication.module.css'
import { CONTACT_MODES, findPrimary } from './contact_mode'
import { withStandardAction } from './standard_action'

interface Props {
  record: RecordReference
  phoneNumbers: readonly FieldListValueItem[]
}

/** Lets the user choose which number to call, and whether by an installed app or by the phone itself. */
export function ClickToCallDialog({ record, phoneNumbers }: Props) {
  const route = useRoute()
  const open = useOpenAction()
  const installed = useBloc(ActionsBloc).getEntityAction(record.kind)?.CLICK_TO_CALL
  const [actions] = useState(() => withStandardAction(installed, S.clickToCallDialog_action_standard))
  const [action, setAction] = useState(actions[0])
  const [number, setNumber] = useState(findPrimary(phoneNumbers) ?? phoneNumbers[0])

  function call() {
    route.close()
    if (!action || !number) return
    if (toActionType(action) === 'standard') CONTACT_MODES.Call.launch(number)
    else open(action, { place: 'CLICK_TO_CALL', record, phoneNumber: dialledTextOf(number) })
  }

  return (
    <TitledDialog title={S.clickToCallDialog_title_call}>
      <div className={styles.form}>
        {phoneNumbers.length > 1 ? (
          <div>
            <p>{S.clickToCallDialog_label_selectPhoneNumber}</p>
            <AppDropDown
              label={S.clickToCallDialog_label_phoneNumber}
              options={phoneNumbers.map((entry) => ({ value: entry, text: spacedTextOf(entry) }))}
              value={number}
              onChanged={setNumber}
            />
          </div>
        ) : (
          <p className={styles.number}>{number && spacedTextOf(number)}</p>
        )}
        <MarketPlaceActionsMedium actions={actions} selected={action} onSelected={setAction} />
        <Button label={S.clickToCallDialog_button_makeCall} onPressed={call} />
      </div>
    </TitledDialog>
  )
}
