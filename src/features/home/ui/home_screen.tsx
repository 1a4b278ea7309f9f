import { type ComponentType, memo, type ReactNode, useEffect } from 'react'
import { AuthenticationBloc } from '../../../common/blocs/authentication_bloc'
import { EntityLabelsBloc } from '../../../common/blocs/entity_labels_bloc'
import { PermissionsBloc } from '../../../common/blocs/permissions_bloc'
import { UserBloc } from '../../../common/blocs/user_bloc'
import { useFailureToast } from '../../../common/common_error_handler'
import { InkWellIconButton } from '../../../common/custom_widgets/ink_well_icon_button'
import { LoadAgain } from '../../../common/custom_widgets/load_again'
import { showProgressDialog } from '../../../common/custom_widgets/progress_dialog'
import { ListingLoader } from '../../../common/listing/listing_loader'
import { MenuIcon } from '../../../common/res/icons'
import { CodeBloc } from '../../../core/bloc/code_bloc'
import { Provide, useBloc, useBlocState } from '../../../core/bloc/provide'
import { navigator } from '../../../core/navigation/navigator'
import { S } from '../../../texts/l10n'
import { type ListedKind, NavigationBloc } from '../blocs/navigation_bloc'
import { PlainPage } from './plain_page'

type ListingScreen = ComponentType<{ menu: ReactNode }>

interface ListingModule {
  default: ListingScreen
}

/** The code of a listing, or what loads it. */
type ListingCode = ListingModule | (() => Promise<ListingModule>)

type Listings = Record<ListedKind, ListingCode>

/** The root of the signed-in app: one listing at a time, and the drawer to choose another. */
export default function HomeScreen({ listings }: { listings: Listings }) {
  return (
    <Provide blocs={(find) => [new NavigationBloc(find(PermissionsBloc))]}>
      <Home listings={listings} />
    </Provide>
  )
}

function Home({ listings }: { listings: Listings }) {
  const kind = useBlocState(useBloc(NavigationBloc))
  const permissions = useBloc(PermissionsBloc)
  const labels = useBloc(EntityLabelsBloc)
  const outcomes = [useBlocState(permissions), useBlocState(labels)]
  const failed = outcomes.find((outcome) => outcome.kind === 'Error')
  useFailureToast(useBlocState(useBloc(UserBloc)))
  useSigningOut()

  if (!failed) return <ListingOf key={kind} listing={listings[kind]} />
  return (
    <PlainPage corner={<HamburgerButton />}>
      <LoadAgain
        error={failed.error}
        onPressed={() => {
          permissions.getPermissions()
          labels.getLabels()
        }}
      />
    </PlainPage>
  )
}

/** Covers the screen while the session ends. */
function useSigningOut() {
  const state = useBlocState(useBloc(AuthenticationBloc))
  useEffect(() => {
    if (state === 'CHANGING') return showProgressDialog(S.homeScreen_progress_signOut)
  }, [state])
}

/** Memoized: the home screen draws again with every reply about the account. */
const ListingOf = memo(({ listing }: { listing: ListingCode }) => {
  if (typeof listing === 'object') return <listing.default menu={<HamburgerButton />} />
  return (
    <Provide blocs={() => [new CodeBloc(listing)]}>
      <LoadedListing />
    </Provide>
  )
})

function LoadedListing() {
  const code = useBloc<CodeBloc<ListingScreen>>(CodeBloc)
  const outcome = useBlocState(code)
  if (outcome.kind === 'Success') return <outcome.data menu={<HamburgerButton />} />
  return (
    <PlainPage corner={<HamburgerButton />}>
      {outcome.kind === 'Error' ? (
        <LoadAgain error={outcome.error} onPressed={() => code.load()} />
      ) : (
        <ListingLoader />
      )}
    </PlainPage>
  )
}

const drawerCode = () => import('./navigation_drawer')

function HamburgerButton() {
  const navigation = useBloc(NavigationBloc)
  async function openDrawer() {
    const drawer = await navigator.load(drawerCode)
    if (drawer) navigator.push(<drawer.NavigationDrawer navigation={navigation} />, 'drawer')
  }
  return <InkWellIconButton icon={MenuIcon} label={S.homeScreen_button_menu} onTap={openDrawer} />
}
