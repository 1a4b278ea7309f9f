export function PasswordToggleIcon({
  isPasswordVisible,
  onToggle,
}: {
  isPasswordVisible: boolean
  onToggle: (v: boolean) => void
}) {
  return (
    <button type="button" onClick={() => onToggle(!isPasswordVisible)}>
      {isPasswordVisible ? 'hide password' : 'show password'}
    </button>
  )
}
