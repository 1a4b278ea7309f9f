import { useId } from 'react'
import { useWatched } from '../../core/bloc/provide'
import type { RecordReference } from '../../data/records/records_repository'
import { S } from '../../texts/l10n'
import { ActionsBloc } from '../blocs/actions_bloc'
import { ActionLogo } from './action_logo'
import styles from './market_place_actions.module.css'
import { useOpenAction } from './open_action'

/** A strip with the actions of installed apps for a record; nothing where there are none. */
export function MarketPlaceActions(record: RecordReference) {
  const bloc = useWatched(ActionsBloc)
  const open = useOpenAction()
  const titleId = useId()
  const actions = bloc.getDetailsPageActions(record.kind)
  if (!actions.length) return
  return (
    <section aria-labelledby={titleId} className={styles.strip}>
      <h3 id={titleId}>{S.marketPlaceActions_label_actions}</h3>
      <ul>
        {actions.map((action) => (
          <li key={JSON.stringify(action)}>
            <button type="button" onClick={() => open(action, { place: 'DETAILS_PAGE', record })}>
              <span className={styles.logo}>
                <ActionLogo action={action} size={50} />
              </span>
              <span className={styles.name}>{action.name}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
