import { useEffect } from 'react'
import { useBloc, useBlocState } from '../../core/bloc/provide'
import { useRoute } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { useCommunication } from '../communication/use_communication'
import type { CalledPeopleBloc } from '../conversations/called_people_bloc'
import { Icon } from '../custom_widgets/icon'
import { MarketPlaceActions } from '../market_place/market_place_actions'
import type { EntityDetailsNavigationBloc } from '../record/entity_details_navigation_bloc'
import type { RecordDetailsBloc } from '../record/record_details_bloc'
import { CloseIcon } from '../res/icons'
import styles from './activity_sheet.module.css'
import { getOfferedSections } from './commands'

interface Props {
  record: RecordDetailsBloc
  people: CalledPeopleBloc
  navigation: EntityDetailsNavigationBloc
}

/** All that the user can do with a record. Its close button stands where the button was that has opened it. */
export function ActivitySheet({ record, people, navigation }: Props) {
  const route = useRoute()
  const isGone = useBlocState(record).kind === 'Error'
  useEffect(() => {
    if (isGone) route.close()
  }, [isGone, route])
  const closeSheet = () => route.close()
  const communications = useCommunication(record.getCommunicationArgs(), closeSheet)
  const tools = {
    record,
    people,
    permissions: useBloc(PermissionsBloc),
    labels: useBloc(EntityLabelsBloc),
    navigation,
    communications,
    closeSheet,
  }
  return (
    <div className={styles.place}>
      <div className={styles.sheet}>
        <p id={route.titleId} hidden>
          {S.activitySheet_label_actions}
        </p>
        {getOfferedSections(record).map(({ title, commands }) => (
          <section key={title} className={styles.section}>
            <h2>{title}</h2>
            <div>
              {commands.map((command) => (
                <button key={command.label} type="button" onClick={() => command.start(tools)}>
                  <Icon shape={command.icon} size={20} color={command.color ?? 'var(--secondary)'} />
                  {command.label}
                </button>
              ))}
            </div>
          </section>
        ))}
        <MarketPlaceActions {...record.getReference()} />
      </div>
      <button type="button" aria-label={S.app_button_close} className={styles.close} onClick={closeSheet}>
        <Icon shape={CloseIcon} />
      </button>
    </div>
  )
}
