import type { Action } from '../../data/account/actions_api_service'

interface Props {
  action: Action
  /** In pixels at the usual text size. */
  size: number
}

/** Adorns the name of an action. Not every one has a logo. */
export function ActionLogo({ action: { logoUrl }, size }: Props) {
  const side = `${size / 16}rem`
  return logoUrl.trim() && <img src={logoUrl} alt="" style={{ width: side, height: side }} />
}
