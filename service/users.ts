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
    rights: rightsFor(() => RIGHTS),
  },
  {
    id: 2,
    firstName: 'Ravi',
    lastName: 'Menon',
    email: 'ravi@example.com',
    rights: rightsFor(() => [...OWN, ...ACTIVITIES, 'readAll']),
  },
  {
    id: 3,
    firstName: 'Lena',
    lastName: 'Vogel',
    email: 'lena@example.com',
    rights: rightsFor((kind) => {
      if (kind === 'deal') return []
      if (kind === 'company') return ['read', 'readAll']
      return ['read', 'write', 'update', 'email', 'note', 'task']
    }),
  },
]

function rightsFor(granted: (kind: Kind) => readonly Right[]): User['rights'] {
  const rights = (kind: Kind) => RIGHTS.map((right) => [right, granted(kind).includes(right)])
  return Object.fromEntries(KINDS.map((kind) => [kind, Object.fromEntries(rights(kind))])) as User['rights']
}
