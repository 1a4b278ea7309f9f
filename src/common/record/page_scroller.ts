import { createContext, type RefObject } from 'react'

/** The element that scrolls a record's page as a whole: a long list in a pane needs to know it. */
export const PageScroller = createContext<RefObject<HTMLDivElement | null>>({ current: null })
