/** The deals of the contact or company whose page this is part of. */
export default function AssociatedDeals() {
  return null
}
