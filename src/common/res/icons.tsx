export function Icon({ name }: { name: string }) {
  return <span>{name}</span>
}
