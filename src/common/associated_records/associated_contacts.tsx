/** The contacts of the deal or company whose page this is part of. */
export default function AssociatedContacts() {
  return null
}
