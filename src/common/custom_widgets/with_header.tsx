import type { ReactNode } from 'react'

/** A value after the name of its column, if that has one. No component: a list would have thousands. */
export function withHeader(header: string, value: ReactNode): ReactNode {
  if (!header.trim()) return value
  return typeof value === 'string' ? (
    `${header} : ${value}`
  ) : (
    <>
      {`${header} : `}
      {value}
    </>
  )
}
