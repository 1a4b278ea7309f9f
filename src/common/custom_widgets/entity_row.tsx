import type { ReactNode } from 'react'
import type { EntityColumnsBloc } from '../blocs/entity_columns_bloc'
import styles from './entity_row.module.css'
import { withHeader } from './with_header'

export interface Line {
  /** The id of the value's column, whose header stands before it, if there is such a column. */
  column: string
  /** A line without a value is left out. */
  value?: ReactNode
  look?: 'strong' | 'faint'
}

interface Props {
  /** The initials of a person, or the logo of a company. */
  mark: ReactNode
  /** A few words below the mark. */
  caption?: string
  /** What kind of record it is, where several are mixed. */
  kind?: string
  /** Stands before the name. */
  badge?: ReactNode
  name: string
  /** Stands below the name. */
  id?: number
  lines: readonly Line[]
  columns: EntityColumnsBloc
}

/** What a list shows of one record, whatever its kind. */
export function EntityRow({ mark, caption, kind, badge, name, id, lines, columns }: Props) {
  return (
    <>
      <span className={styles.lines}>
        {kind && <span className={styles.kind}>{kind}</span>}
        <strong data-long={isLong(name)}>
          {badge}
          {name}
        </strong>
        {id !== undefined && <small>{`#${id}`}</small>}
        {lines.map(
          ({ column, value, look }) =>
            value && (
              <small key={column} data-look={look} data-long={isLong(value)}>
                {withHeader(
                  columns.getColumnHeader(column),
                  look === 'strong' ? <strong>{value}</strong> : value,
                )}
              </small>
            ),
        )}
      </span>
      <span className={styles.mark}>
        {mark}
        {caption && (
          <span className={styles.caption} data-long={isLong(caption)}>
            {caption}
          </span>
        )}
      </span>
    </>
  )
}

/** Only what may take more than two lines is cut off: to cut off every text would cost a tenth of all scrolling. */
const isLong = (text: ReactNode) => (typeof text === 'string' && text.length > 30) || undefined
