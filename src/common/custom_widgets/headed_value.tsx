import type { ReactNode } from 'react'

interface Props {
  /** Empty for a value that can stand alone. */
  header: string
  children: ReactNode
}

/** A value after the name of its column. */
export function HeadedValue({ header, children }: Props) {
  return (
    <>
      {header.trim() && `${header} : `}
      {children}
    </>
  )
}
