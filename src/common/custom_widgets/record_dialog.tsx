import type { ReactNode } from 'react'
import { useWatched } from '../../core/bloc/provide'
import { useBack } from '../../core/navigation/back_button'
import { useRoute } from '../../core/navigation/navigator'
import type { EntityType } from '../../data/records/entity_type'
import { S } from '../../texts/l10n'
import { EntityLabelsBloc } from '../blocs/entity_labels_bloc'
import { CloseIcon } from '../res/icons'
import dialog from './dialog.module.css'
import { InkWellIconButton } from './ink_well_icon_button'
import styles from './record_dialog.module.css'

interface Props {
  /** Stands above the title, unless it has no name. */
  record: { kind: EntityType; id: number; name?: string }
  title: string
  /** Can't be closed before something is done. */
  isBusy?: boolean
  /** Called by the close button. */
  onClosed?: () => void
  children: ReactNode
}

/** A dialog in which the user types or chooses something for a record. A tap beside it doesn't close it. */
export function RecordDialog({ record, title, isBusy = false, onClosed, children }: Props) {
  const route = useRoute()
  const labels = useWatched(EntityLabelsBloc)
  useBack(isBusy, () => {})
  const { kind, id, name } = record
  return (
    <div className={styles.place}>
      <div className={`${dialog.dialog} ${styles.dialog}`}>
        {name !== undefined && (
          <div className={styles.record}>
            <p>{labels.getLabel(kind)}</p>
            <p>{`${name} (#${id})`}</p>
          </div>
        )}
        <header className={styles.header}>
          <h2 id={route.titleId}>{title}</h2>
          <InkWellIconButton
            icon={CloseIcon}
            label={S.app_button_close}
            onTap={isBusy ? undefined : (onClosed ?? (() => route.close()))}
          />
        </header>
        {children}
      </div>
    </div>
  )
}
