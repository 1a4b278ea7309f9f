import type { ReactNode } from 'react'
export function InkWellIconButton({
  icon,
  label,
  onTap,
}: {
  icon: ReactNode
  label: string
  onTap: () => void
}) {
  return (
    <button type="button" aria-label={label} onClick={onTap}>
      {icon}
    </button>
  )
}
