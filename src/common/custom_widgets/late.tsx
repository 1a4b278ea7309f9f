import { type ReactNode, useEffect, useState } from 'react'

/** For placeholders: a quick reply needs none, and they would only flash up. */
export function Late({ children }: { children: ReactNode }) {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const soon = setTimeout(() => setLate(true), 100)
    return () => clearTimeout(soon)
  }, [])
  return isLate && children
}
