import type { IconNode } from 'lucide'
import { createElement } from 'react'

interface Props {
  /** One of those in `res/icons`. */
  shape: IconNode
  /** In pixels at the usual text size: icons grow with the user's texts. */
  size?: number
  color?: string
  className?: string
  /** Read out by screen readers; left out where the icon only adorns a text or a button. */
  label?: string
}

export function Icon({ shape, size = 24, color = 'currentColor', className, label }: Props) {
  const meaning = label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true }
  const side = `${size / 16}rem`
  // Safari logs an error for each attribute in rem.
  const style = { width: side, height: side }
  const look = { ...LOOK, style, stroke: color, className }
  const parts = shape.map(([name, attributes]) => createElement(name, attributes))
  return createElement('svg', { ...look, ...meaning }, ...parts)
}

const LOOK = {
  viewBox: '0 0 24 24',
  fill: 'none',
  strokeWidth: 2,
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
} as const
