import { type ReactNode, useId } from 'react'
import { useWatched } from '../../core/bloc/provide'
import type { CONVERSION_KINDS } from '../../data/records/leads_repository'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { Icon } from '../custom_widgets/icon'
import { CompanyIcon, ContactsIcon, DealsIcon } from '../res/icons'
import styles from './entity_preview_layout.module.css'

/** A kind of records that a lead can become. */
export type PreviewKind = (typeof CONVERSION_KINDS)[number]

export interface PreviewInfoItem {
  header: string
  /** A list has a line for each entry. Without a value, the card leaves the item out. */
  value: ReactNode
}

interface Props {
  kind: PreviewKind
  isLarge?: boolean
  hasDivider?: boolean
  /** Stands beside the title. */
  end?: ReactNode
  items?: readonly PreviewInfoItem[]
  /** Stands in place of the items while there are none. */
  children?: ReactNode
}

/** The card of one record, which may not exist yet. */
export function EntityPreviewLayout({
  kind,
  isLarge = false,
  hasDivider = false,
  end,
  items = [],
  children,
}: Props) {
  const titleId = useId()
  const labels = useWatched(EntityLabelsBloc)
  const shown = items
    .map(({ header, value }) => ({ header, lines: toLines(value) }))
    .filter(({ lines }) => lines.length > 0)
  return (
    <section aria-labelledby={titleId} className={styles.card} data-large={isLarge} data-divider={hasDivider}>
      <header className={styles.header}>
        <KindIcon kind={kind} size={isLarge ? 22 : 16} />
        <h2 id={titleId}>{labels.getLabel(kind)}</h2>
        {end}
      </header>
      {children}
      {shown.length > 0 && (
        <dl className={styles.items}>
          {shown.map(({ header, lines }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: several may have no header yet
            <div key={index}>
              <dt>{header}</dt>
              {lines.map((line, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: lines have no state
                <dd key={index}>{line}</dd>
              ))}
            </div>
          ))}
        </dl>
      )}
    </section>
  )
}

export function KindIcon({ kind, size = 16 }: { kind: PreviewKind; size?: number }) {
  return (
    <span className={styles.icon}>
      <Icon shape={ICONS[kind]} size={size} color="var(--primary)" />
    </span>
  )
}

const ICONS = { deal: DealsIcon, contact: ContactsIcon, company: CompanyIcon }

const toLines = (value: ReactNode): ReactNode[] =>
  [value].flat().filter((line) => (typeof line === 'string' ? line.trim() : line))
