import { isPhone } from '../../build_config'
import { useBloc } from '../../core/bloc/provide'
import { navigator } from '../../core/navigation/navigator'
import { ToastUtils } from '../../core/utils/toasts'
import { type Action, toActionType } from '../../data/account/actions_api_service'
import { launchBrowser, readWebAddress } from '../../platform/launcher'
import { S } from '../../texts/l10n'
import { TenantBloc } from '../blocs/tenant_bloc'
import { UserBloc } from '../blocs/user_bloc'
import { type ActionUse, getActionAddress } from './action_address'
import { EmbeddedActionView } from './embedded_action_view'

/** Returns a function that opens an action of an installed app for a record. */
export function useOpenAction(): (action: Action, use: ActionUse) => void {
  const [tenant, user] = [useBloc(TenantBloc), useBloc(UserBloc)]
  return async (action, use) => {
    // They may have failed at the start.
    await Promise.all([tenant.getTenantDetails(), user.getUserData()])
    openAction(action, getActionAddress(action, use, { tenant, user }))
  }
}

function openAction(action: Action, address: string): void {
  const url = readWebAddress(address)
  const isEmbedded = toActionType(action) === 'embedded'
  if (url && isEmbedded && mayBeEmbedded(url))
    navigator.push(<EmbeddedActionView url={url} title={action.name} />, 'overlay')
  else if (url && (!isEmbedded || (isPhone && isOfOwnOrigin(url)))) launchBrowser(url)
  else ToastUtils.showCustomToast({ message: S.app_error_unknown, toastStatus: 'INVALID' })
}

const mayBeEmbedded = (url: string) => url.startsWith('https:') && !isOfOwnOrigin(url)

/** A page of this app's own origin could read the tokens. On phones, that is the origin of the service, too. */
const isOfOwnOrigin = (url: string) => new URL(url).origin === location.origin
