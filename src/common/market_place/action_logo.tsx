import { useState } from 'react'
import type { Action } from '../../data/account/actions_api_service'

interface Props {
  action: Action
  /** In pixels at the usual text size. */
  size: number
}

/** Adorns the name of an action. Not every one has a logo. */
export function ActionLogo({ action: { logoUrl }, size }: Props) {
  const [isMissing, setMissing] = useState(!logoUrl.trim())
  const side = `${size / 16}rem`
  if (isMissing) return
  return <img src={logoUrl} alt="" onError={() => setMissing(true)} style={{ width: side, height: side }} />
}
