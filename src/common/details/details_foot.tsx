import { useEffect } from 'react'
import { useBloc, useWatched } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { S } from '../../texts/l10n'
import { ActionsBloc } from '../blocs/actions_bloc'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { PermissionsBloc } from '../blocs/permissions_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { loadChoice, useCommunication } from '../communication/use_communication'
import { CalledPeopleBloc } from '../conversations/called_people_bloc'
import { AddButton } from '../custom_widgets/add_button'
import styles from '../custom_widgets/foot.module.css'
import { Icon } from '../custom_widgets/icon'
import { EntityDetailsNavigationBloc } from '../record/entity_details_navigation_bloc'
import { RecordDetailsBloc } from '../record/record_details_bloc'
import { MoreIcon } from '../res/icons'
import { BAR, getOfferedSections, isOffered } from './commands'
import type { RecordPage } from './record_page'

const activitySheet = () => import('./activity_sheet')

/** The ways to reach the person, and the round button with all that can be done with the record. */
export function DetailsFoot({ page }: { page: RecordPage }) {
  const record = useWatched(RecordDetailsBloc)
  const people = useBloc(CalledPeopleBloc)
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const permissions = useWatched(PermissionsBloc)
  useWatched(UserBloc)
  const actions = useWatched(ActionsBloc)
  useEffect(() => {
    actions.getActions()
    navigator.loadAhead([activitySheet, loadChoice])
  }, [actions])
  const offered = [...getOfferedSections(record), ...actions.getDetailsPageActions(page.kind)]
  const hasActions = page.mayAct(record, permissions) && offered.length > 0

  async function openSheet() {
    const code = await navigator.load(activitySheet)
    if (code) navigator.push(<code.ActivitySheet {...{ record, people, navigation }} />, 'overlay')
  }

  return (
    <footer className={styles.foot}>
      {page.hasBottomBar ? <BottomBar record={record} /> : <div />}
      {hasActions && (
        <AddButton
          icon={MoreIcon}
          label={S.activitySheet_label_actions}
          hasBar={page.hasBottomBar}
          onPressed={openSheet}
        />
      )}
    </footer>
  )
}

function BottomBar({ record }: { record: RecordDetailsBloc }) {
  const navigation = useBloc(EntityDetailsNavigationBloc)
  const permissions = useBloc(PermissionsBloc)
  const communications = useCommunication(record.getCommunicationArgs())
  const people = useBloc(CalledPeopleBloc)
  const labels = useBloc(EntityLabelsBloc)
  const tools = { record, people, permissions, labels, navigation, communications, closeSheet() {} }
  return (
    <div className={styles.bar}>
      {BAR.map((command) => (
        <button
          key={command.label}
          type="button"
          aria-label={command.label}
          disabled={!isOffered(command, record)}
          onClick={() => command.start(tools)}
        >
          <Icon shape={command.icon} size={20} color={command.color ?? 'var(--secondary)'} />
        </button>
      ))}
    </div>
  )
}
