export function AddButton({ onPressed }: { onPressed: () => void }) {
  return (
    <button type="button" onClick={onPressed}>
      +
    </button>
  )
}
