export const KINDS = ['lead', 'contact', 'deal', 'company', 'task', 'note', 'meeting', 'call'] as const
export type Kind = (typeof KINDS)[number]

const OWN = ['read', 'write', 'update', 'delete'] as const
const ACTIVITIES = ['email', 'call', 'sms', 'task', 'note', 'meeting'] as const
const RIGHTS = [...OWN, ...ACTIVITIES, 'readAll', 'updateAll', 'deleteAll'] as const
type Right = (typeof RIGHTS)[number]

/** `read`, `update` and `delete` cover the user's own records, the rights with `All` everybody's; `write` creates. */
export type Rights = Record<Right, boolean>

export interface User {
  id: number
  firstName: string
  lastName: string
  email: string
  currency: string
  phoneNumbers: { type: string; value: string; primary: boolean; code: string; dialCode: string }[]
  /** Missing until the user connects a mailbox. */
  emailProvider?: string
  /** What the user may do with the records of each kind. */
  rights: Record<Kind, Rights>
}

/** The people of the example account. Each signs in with the password `Example#1`. */
export const users: readonly User[] = [
  {
    id: 1,
    firstName: 'Asha',
    lastName: 'Rao',
    email: 'asha@example.com',
    currency: 'INR',
    phoneNumbers: [{ type: 'MOBILE', value: '9000000001', primary: true, code: 'IN', dialCode: '+91' }],
    emailProvider: 'GOOGLE',
    rights: rightsFor(() => RIGHTS),
  },
  {
    // Sells: sees everything, and changes what is his. Somebody else adds the companies.
    id: 2,
    firstName: 'Ravi',
    lastName: 'Menon',
    email: 'ravi@example.com',
    currency: 'INR',
    phoneNumbers: [{ type: 'MOBILE', value: '9000000002', primary: true, code: 'IN', dialCode: '+91' }],
    emailProvider: 'GOOGLE',
    rights: rightsFor((kind) => {
      const rights = [...OWN, ...ACTIVITIES, 'readAll'] as const
      return kind === 'company' ? rights.filter((right) => right !== 'write') : rights
    }),
  },
  {
    // Finds new customers: knows no deals, looks companies up, writes but doesn't call.
    id: 3,
    firstName: 'Lena',
    lastName: 'Vogel',
    email: 'lena@example.com',
    currency: 'EUR',
    phoneNumbers: [],
    rights: rightsFor((kind) => {
      if (kind === 'deal') return []
      if (kind === 'company') return ['read', 'readAll']
      return ['read', 'write', 'update', 'email', 'note', 'task']
    }),
  },
  {
    // Plans the deliveries: follows every deal, but knows no people, and of the companies only hers.
    id: 4,
    firstName: 'Mina',
    lastName: 'Okoye',
    email: 'mina@example.com',
    currency: 'GBP',
    phoneNumbers: [{ type: 'MOBILE', value: '7700900004', primary: true, code: 'GB', dialCode: '+44' }],
    rights: rightsFor((kind) => {
      if (kind === 'lead' || kind === 'contact') return []
      if (kind === 'deal') return ['read', 'readAll']
      return kind === 'company' ? ['read', 'update'] : OWN
    }),
  },
]

export const fullName = ({ firstName, lastName }: User) => `${firstName} ${lastName}`

function rightsFor(granted: (kind: Kind) => readonly Right[]): User['rights'] {
  const rights = (kind: Kind) => RIGHTS.map((right) => [right, granted(kind).includes(right)])
  return Object.fromEntries(KINDS.map((kind) => [kind, Object.fromEntries(rights(kind))])) as User['rights']
}
