import { useEffect } from 'react'
import logo from '../../../../assets/images/logo_with_text.svg'
import { AuthenticationBloc } from '../../../common/blocs/authentication_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { CircularBoxedText } from '../../../common/custom_widgets/circular_boxed_text'
import { CircularProgress } from '../../../common/custom_widgets/circular_progress'
import { Icon } from '../../../common/custom_widgets/icon'
import { InkWellIconButton } from '../../../common/custom_widgets/ink_well_icon_button'
import {
  CloseIcon,
  CompanyIcon,
  ContactsIcon,
  DealsIcon,
  LeadsIcon,
  MeetingsIcon,
  SignOutIcon,
  TasksIcon,
} from '../../../common/res/icons'
import { useBloc, useBlocState, useWatched } from '../../../core/bloc/provide'
import { useRoute } from '../../../core/navigation/navigator'
import { getInitials } from '../../../core/utils/strings'
import { S } from '../../../texts/l10n'
import type { ListedKind, NavigationBloc } from '../blocs/navigation_bloc'
import styles from './navigation_drawer.module.css'

const ICONS: Record<ListedKind, typeof LeadsIcon> = {
  lead: LeadsIcon,
  contact: ContactsIcon,
  deal: DealsIcon,
  company: CompanyIcon,
  task: TasksIcon,
  meeting: MeetingsIcon,
}

/** Who is signed in, the record kinds that may be read, and the way out. */
export function NavigationDrawer({ navigation }: { navigation: NavigationBloc }) {
  const route = useRoute()
  const authentication = useBloc(AuthenticationBloc)
  return (
    <div className={styles.drawer}>
      <header>
        <InkWellIconButton icon={CloseIcon} label={S.navDrawer_button_close} onTap={() => route.close()} />
        <UserName />
      </header>
      <NavigationList navigation={navigation} />
      <footer>
        <img src={logo} alt="Marnu" />
        <button type="button" onClick={() => authentication.logout()}>
          <Icon shape={SignOutIcon} size={16} />
          {S.homeScreen_navDrawer_button_signOut}
        </button>
      </footer>
    </div>
  )
}

function UserName() {
  const user = useWatched(UserBloc)
  // Asks again if the profile has failed to load.
  useEffect(() => {
    user.getUserData()
  }, [user])
  const name = user.getFullName()
  return (
    <h2 id={useRoute().titleId} className={styles.user}>
      {name && <CircularBoxedText text={getInitials(name)} isLarge />}
      <span>{name}</span>
    </h2>
  )
}

function NavigationList({ navigation }: { navigation: NavigationBloc }) {
  const route = useRoute()
  const selected = useBlocState(navigation)
  const labels = useBloc(EntityLabelsBloc)
  const outcomes = [useBlocState(useBloc(PermissionsBloc)), useBlocState(labels)]
  // The page below offers to try again.
  if (outcomes.some(({ kind }) => kind === 'Error')) return <nav />
  if (outcomes.some(({ kind }) => kind !== 'Success'))
    return (
      <nav>
        <CircularProgress />
      </nav>
    )

  function choose(kind: ListedKind) {
    navigation.navigate(kind)
    route.close()
  }

  return (
    <nav>
      {navigation.drawerEntries.map((kind) => (
        <button
          key={kind}
          type="button"
          aria-current={kind === selected ? 'page' : undefined}
          onClick={() => choose(kind)}
        >
          <Icon shape={ICONS[kind]} size={18} color="var(--secondary)" />
          {labels.getLabelPlural(kind)}
        </button>
      ))}
    </nav>
  )
}
